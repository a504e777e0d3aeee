/*
 * Answers the operations on scripts: listing them, showing one, liking it, and keeping an
 * account's place in it. Likes belong to the acting role, but progress belongs to the account, so
 * all of its roles go on from the same step. Opening, liking and playing pass through
 * `scriptToPlay`, which turns away a script that is offline; undoing a like or deleting a record
 * doesn't, so both still work then.
 */
import { scriptRows } from '@/api/operations/scripts'
import { pageRange, text, texts, whole } from '../arguments'
import { dateText } from '../date-text'
import { checkNotShielded } from '../friends/shields'
import { answer } from '../handler'
import { viewerOf } from '../posts/detail'
import { saveUsageEvent } from '../reports/usage-events'
import { linesOf, scripts, scriptToPlay } from './scripts'

/**
 * Markup that the app gets as it stands, through `getStoryDescription`.
 */
const DESCRIPTION = `<p>话本是可以一个人玩的戏：你扮演其中一位，点一点屏幕，别人就接着往下说。</p>
<p>遇到选项时，挑一句最像你会说的话发出去。<b>没有标准答案</b>，也没有人会笑你。</p>
<p>中途离开没关系，演到哪里，下次就从哪里继续，换一台手机也一样。</p>
<p>演完了，记得去评论区和作者说句话。</p>`

export const scriptHandlers = answer(scriptRows, {
  // The conditions count from `?2` because `scripts` binds the viewer as the first value. The `id`
  // in the order settles equal times, so that pages neither repeat nor skip a script. The total
  // uses the same `isOnline` condition as the list.
  queryStoryList(args, call) {
    const { pageSize, offset } = pageRange(args)
    const { database } = call
    return {
      dataList: scripts(
        database,
        viewerOf(call),
        'where isOnline order by createdAt desc, id limit ?2 offset ?3',
        pageSize,
        offset,
      ),
      totalNum: database.one<{ count: number }>('select count(*) as count from scripts where isOnline')!.count,
    }
  },

  getStoryDetail({ storyId }, call) {
    const { database, caller } = call
    const row = scriptToPlay(database, storyId)
    // No row means that the account hasn't begun, which is told as step 0 and no answers.
    const play = database.one<{ stepNum: number; answerPositions: string }>(
      'select stepNum, answerPositions from scriptPlays where userId = ? and scriptId = ?',
      caller?.id,
      row.id,
    )
    // The viewer's form of the script comes first and the columns that only the detail shows are
    // added from `row`.
    return {
      ...scripts(database, viewerOf(call), 'where id = ?2', row.id)[0]!,
      totalReplyNum: row.replyCount,
      storyType: row.type,
      linkUrl: row.linkUrl,
      playRole: row.playRole,
      background: row.background,
      characterAvatar: row.characterAvatar,
      dialogueOptions: linesOf(row),
      stepNum: play?.stepNum ?? 0,
      answerPositions: JSON.parse(play?.answerPositions ?? '[]') as number[],
    }
  },

  // Liking twice isn't an error: `or ignore` leaves the first like and its time in place. The
  // shield is checked against the role that wrote the script.
  thumblikeStory({ storyId }, { database, roleId }) {
    const script = scriptToPlay(database, storyId)
    checkNotShielded(database, roleId, script.userRoleId, '点赞')
    database.run(
      'insert or ignore into scriptLikes (scriptId, userRoleId, createdAt) values (?, ?, ?)',
      script.id,
      roleId,
      Date.now(),
    )
  },

  cancelThumblikeStory: ({ storyId }, { database, roleId }) =>
    void database.run('delete from scriptLikes where scriptId = ? and userRoleId = ?', text(storyId), roleId),

  /** Without a step for a story on a web page, which keeps its own place. */
  startStoryPlay({ storyId, stepNum, answerPositions }, { database, account }) {
    // The script is read first because its number of lines limits what may be saved.
    const row = scriptToPlay(database, storyId)
    const { length } = linesOf(row)
    // One row per account and script: playing again overwrites the step, the answers and the time,
    // which also moves the script to the front of the played list. A step past the end is held at
    // the end, so 9999 in a script of 40 lines is saved as 40.
    database.run(
      `insert into scriptPlays (userId, scriptId, stepNum, answerPositions, playedAt) values (?, ?, ?, ?, ?)
       on conflict do update set stepNum = excluded.stepNum, answerPositions = excluded.answerPositions, playedAt = excluded.playedAt`,
      account.id,
      row.id,
      whole(stepNum, 0, 0, length),
      JSON.stringify(texts(answerPositions, length).map(place => whole(place))),
      Date.now(),
    )
  },

  getStoryPlayedList(args, { database, account }) {
    const { pageSize, offset } = pageRange(args)
    const { count } = database.one<{ count: number }>(
      'select count(*) as count from scriptPlays where userId = ?',
      account.id,
    )!
    // Offline scripts stay in the list, unlike in `queryStoryList`; `status` tells them apart, 2
    // for online and 1 for offline.
    const plays = database.all<{ id: string; cover: string; name: string; playedAt: number; isOnline: 0 | 1 }>(
      `select id, cover, name, playedAt, isOnline from scriptPlays join scripts on id = scriptId
       where userId = ? order by playedAt desc, id limit ? offset ?`,
      account.id,
      pageSize,
      offset,
    )
    return {
      dataList: plays.map(({ id, cover, name, playedAt, isOnline }) => ({
        storyId: id,
        scriptCover: cover,
        scriptName: name,
        lastPlayTime: dateText(playedAt),
        status: isOnline ? 2 : 1,
      })),
      totalNum: count,
    }
  },

  // Removes the place along with the entry in the list, so the script starts from step 0 again.
  deleteStoryPlayRecord: ({ storyId }, { database, account }) =>
    void database.run('delete from scriptPlays where userId = ? and scriptId = ?', account.id, text(storyId)),

  getStoryDescription: () => DESCRIPTION,

  saveStoryEvent: ({ eventKey }, call) => saveUsageEvent(call, text(eventKey)),
})
