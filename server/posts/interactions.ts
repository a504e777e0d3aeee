/*
 * Tells a role what others did to it and its posts, scripts and comments. No notices are stored:
 * one SQL statement collects them from the tables of likes, comments, marks, gifts, posts and
 * follows, and serves both the unread count and the list. For a page of the list, all roles,
 * posts, scripts, comments, gifts and planets that it names are then fetched in bulk into maps by
 * id, and each notice is put together from those. A notice thus shows the present state of things,
 * not that of the time it arose.
 */
import type { PlanetMessage } from '@/api/records/planet'
import { flag } from '../arguments'
import type { Database } from '../database'
import { dateText } from '../date-text'
import { isStrangerToTeen } from '../friends/teens'
import { planetFaces } from '../planets/planets'
import { IS_PLAYED, selectUserRoles, userRoleRecordsById } from '../roles/user-roles'

/**
 * These numbers are written into the SQL and reach the app as the type of a notice, so a change
 * must fit the app and the tabs below.
 */
const LIKE = 1
const COMMENT = 2
const COMMENT_LIKE = 3
const GIFT = 4
const MENTION = 5
const FOLLOW = 6

/** By the tab that asks, a `msgType`; all of them otherwise. */
const kinds: Record<number, number[]> = { 1: [LIKE, COMMENT_LIKE], 2: [COMMENT, MENTION], 4: [GIFT], 6: [FOLLOW] }

/**
 * What others have done to the posts, scripts and comments of the role ?1 since ?2. It is read from what they did, so
 * nothing is told of what was taken back. Mentions are told among friends alone: those by another role of a friend's would
 * tell who plays it.
 */
const INTERACTIONS = `
  with mine as (select id from posts where userRoleId = ?1),
  myScripts as (select id from scripts where userRoleId = ?1),
  friendsOfMine as (
    select friendRoleId from friends where userRoleId = ?1 and endedAt is null),
  told as (
    select ${LIKE} as type, userRoleId, postId, '' as replyId, '' as giftLogId, createdAt
      from postLikes where postId in mine and createdAt > ?2
    union all select ${COMMENT}, userRoleId, postId, id, '', createdAt
      from replies where (toUserRoleId = ?1 or postId in mine) and createdAt > ?2
    union all select ${COMMENT_LIKE}, replyMarks.userRoleId, postId, replyId, '', replyMarks.createdAt
      from replies join replyMarks on replyId = replies.id
      where replies.userRoleId = ?1 and type = 1 and replyMarks.createdAt > ?2
    union all select ${GIFT}, userRoleIdFrom, postId, '', id, createdAt
      from giftLogs where userRoleIdTo = ?1 and postId != '' and createdAt > ?2
    union all select ${MENTION}, userRoleId, id, '', '', createdAt
      from posts where userRoleId in friendsOfMine and createdAt > ?2 and not isPrivate
        and instr(atUserRoleIdList, '"' || ?1 || '"')
        and not exists (select 1 from addedMentions where userRoleId = ?1 and postId = posts.id)
    union all select ${MENTION}, posts.userRoleId, postId, '', '', added.createdAt
      from addedMentions as added join posts on posts.id = postId
      where added.userRoleId = ?1 and added.createdAt > ?2 and posts.userRoleId in friendsOfMine and not isPrivate
    union all select ${MENTION}, userRoleId, postId, id, '', createdAt
      from replies where userRoleId in friendsOfMine and createdAt > ?2 and instr(atUserRoleIdList, '"' || ?1 || '"')
        and toUserRoleId is not ?1 and postId not in mine
    union all select ${FOLLOW}, fromUserRoleId, '', '', '', createdAt
      from follows where toUserRoleId = ?1 and createdAt > ?2),
  toldOfScripts as (
    select ${LIKE} as type, userRoleId, scriptId, '' as replyId, createdAt
      from scriptLikes where scriptId in myScripts and createdAt > ?2
    union all select ${COMMENT}, userRoleId, scriptId, id, createdAt
      from scriptReplies where (toUserRoleId = ?1 or scriptId in myScripts) and createdAt > ?2
    union all select ${COMMENT_LIKE}, scriptReplyMarks.userRoleId, scriptId, replyId, scriptReplyMarks.createdAt
      from scriptReplies join scriptReplyMarks on replyId = scriptReplies.id
      where scriptReplies.userRoleId = ?1 and type = 1 and scriptReplyMarks.createdAt > ?2
    union all select ${MENTION}, userRoleId, scriptId, id, createdAt
      from scriptReplies where userRoleId in friendsOfMine and createdAt > ?2
        and instr(atUserRoleIdList, '"' || ?1 || '"') and toUserRoleId is not ?1 and scriptId not in myScripts),
  allTold as (
    select type, userRoleId, postId, '' as scriptId, replyId, giftLogId, createdAt from told
    union all select type, userRoleId, '', scriptId, replyId, '', createdAt from toldOfScripts)
  select * from allTold where userRoleId != ?1
    and not exists (select 1 from blocks where blocks.userRoleId = ?1 and targetUserRoleId = allTold.userRoleId)
    and not ${isStrangerToTeen('?1', 'allTold.userRoleId')}`

/**
 * One row of what INTERACTIONS finds. A notice is about a post or a script and leaves the other id
 * empty, and a follow leaves both empty. Whoever adds a branch to the union must keep the number
 * and order of its columns, since SQL matches them by place.
 */
interface Told {
  type: number
  userRoleId: string
  postId: string
  scriptId: string
  /**
   * Filled for comments, marks on comments, and mentions within a comment. A comment that answers
   * the role or stands under its own post is told as a comment alone, even if it mentions the role
   * too.
   */
  replyId: string
  giftLogId: string
  /**
   * For a mention with a row in addedMentions this is the time in that row, not that of the post.
   * The plain branch skips such posts, so that the mention isn't told twice.
   */
  createdAt: number
}

/** The source under which it is kept when a role's notices were last read. */
export const readingOf = (roleId: string) => `posts ${roleId}`

/**
 * The comparison is strict: what happened exactly at `since` counts as read. Blocked and self-made
 * deeds are left out just as in the list, so the number and the list agree.
 */
export const countInteractions = (database: Database, roleId: string, since: number) =>
  database.one<{ count: number }>(`select count(*) as count from (${INTERACTIONS})`, roleId, since)!.count

type Row<Key extends keyof PlanetMessage> = Pick<PlanetMessage, Key> & { id: string }

function byId<Found extends { id: string }>(rows: Found[]) {
  return new Map(rows.map(row => [row.id, row]))
}

/**
 * As one JSON array the ids take a single placeholder, however many there are. The Set drops
 * repetitions, as when ten likes concern one post.
 */
const ids = (told: Told[], key: keyof Told) => JSON.stringify([...new Set(told.map(row => row[key]))])

/**
 * Private posts of others are left out, while the role's own stay. Whatever is absent from this
 * map is shown as deleted further down.
 */
const postsOf = (database: Database, roleId: string, told: Told[]) =>
  byId(
    database.all<{
      id: string
      userRoleId: string
      planetId: string
      content: string
      imgs: string
      video: string
      videoImg: string
    }>(
      `select id, userRoleId, planetId, content, imgs, video, videoImg from posts
       where id in (select value from json_each(?)) and (not isPrivate or userRoleId = ?)`,
      ids(told, 'postId'),
      roleId,
    ),
  )

/** A comment as a line of text. */
const SAID = `iif(imgs = '[]', '', '[图片]') || content`

/**
 * The names go straight into the SQL of repliesOf, so they must come from here and never from a
 * request. Both pairs of tables need the columns that it reads.
 */
const tables = {
  posts: { replies: 'replies', marks: 'replyMarks' },
  scripts: { replies: 'scriptReplies', marks: 'scriptReplyMarks' },
}

/** With what they answer: the last that the other one had said in the thread. */
const repliesOf = (database: Database, roleId: string, told: Told[], { replies, marks }: typeof tables.posts) =>
  byId(
    database.all<Row<'replyContent' | 'roleType' | 'isLike' | 'quoteContent' | 'replyUserRoleIdTo'>>(
      `select id, ${SAID} as replyContent, roleType, ifnull(toUserRoleId, '') as replyUserRoleIdTo,
         exists (select 1 from ${marks} where replyId = replies.id and userRoleId = ?2 and type = 1) as isLike,
         ifnull((select ${SAID} from ${replies} as earlier
           where replies.threadId in (earlier.id, earlier.threadId) and earlier.userRoleId = replies.toUserRoleId
             and earlier.createdAt <= replies.createdAt and earlier.id != replies.id
             and not ${isStrangerToTeen('?2', 'earlier.userRoleId')}
           order by earlier.createdAt desc limit 1), '') as quoteContent
       from ${replies} as replies where id in (select value from json_each(?1))`,
      ids(told, 'replyId'),
      roleId,
    ),
  )

/**
 * Keyed by the log entry, not by the gift, because the number given belongs to the entry.
 */
const giftsOf = (database: Database, told: Told[]) =>
  byId(
    database.all<Row<'giftIcon' | 'giftName' | 'giftNum'>>(
      `select giftLogs.id, icon as giftIcon, giftName, giftCount as giftNum
       from giftLogs join gifts on gifts.id = giftId where giftLogs.id in (select value from json_each(?))`,
      ids(told, 'giftLogId'),
    ),
  )

const scriptsOf = (database: Database, told: Told[]) =>
  byId(
    database.all<{ id: string; name: string; cover: string }>(
      'select id, name, cover from scripts where id in (select value from json_each(?))',
      ids(told, 'scriptId'),
    ),
  )

/** The newest first. */
export function interactions(
  database: Database,
  roleId: string,
  { msgType, limit, offset }: { msgType: number; limit: number; offset: number },
) {
  // The shared statement ends within its where, so a further condition can simply be appended. The
  // time 0 lets through everything, read or not. Tab 2 binds "[2,5]", and a msgType without an
  // entry binds an empty text, which switches the filter off. The keys after createdAt put notices
  // of the same moment in order.
  const told = database.all<Told>(
    `${INTERACTIONS} and (?3 = '' or type in (select value from json_each(?3)))
     order by createdAt desc, type, userRoleId, postId, scriptId, replyId limit ?4 offset ?5`,
    roleId,
    0,
    kinds[msgType] ? JSON.stringify(kinds[msgType]) : '',
    limit,
    offset,
  )
  // The role itself is looked up too, since every notice names it as the receiver.
  const actors = [roleId, ...told.map(({ userRoleId }) => userRoleId)]
  const roles = userRoleRecordsById(database, actors)
  const arePlayed = `where userRoles.id in (select value from json_each(?)) and ${IS_PLAYED}`
  // Holds only those for whom IS_PLAYED is true. An actor missing here is reported as a robot.
  const players = byId(selectUserRoles(database, arePlayed, JSON.stringify(actors)))
  const posts = postsOf(database, roleId, told)
  const scripts = scriptsOf(database, told)
  // Comments on posts and on scripts share one map, as a notice has a single replyId. This relies
  // on ids that don't coincide between the two tables.
  const replies = new Map([
    ...repliesOf(database, roleId, told, tables.posts),
    ...repliesOf(database, roleId, told, tables.scripts),
  ])
  const gifts = giftsOf(database, told)
  const planets = planetFaces(
    database,
    [...posts.values()].map(({ planetId }) => planetId),
  )
  const userRoleTo = roles.get(roleId)!

  // Keeps the order of the query. Lookups with an empty id find nothing, so the fields of other
  // kinds fall back to empty values.
  return told.map(({ type, userRoleId, postId, scriptId, replyId, giftLogId, createdAt }) => {
    const userRoleFrom = roles.get(userRoleId)!
    // May be absent although the notice stands: a like on the role's comment is still told after
    // the post above it was deleted or made private by its author. The notice then says that the
    // post is deleted and shows none of its content.
    const post = posts.get(postId)
    const script = scripts.get(scriptId)
    // The id must stay last, because the spread comments and gifts bring an id of their own that
    // would replace it. It is made of type, actor and the most specific thing: a like by r1 on p1
    // gives "1-r1-p1", a comment c1 gives "2-r1-c1" and a follow "6-r1-". Gifts use their log
    // entry, so two from one role on the same post stay apart.
    return {
      type,
      subType: 1,
      userRoleFrom,
      userRoleTo,
      itemMap: userRoleFrom.itemMap,
      userId: userRoleTo.userId,
      isRobot: flag(!players.has(userRoleId)),
      createdAt: dateText(createdAt),
      postId,
      postIsDeleted: flag(Boolean(postId) && !post),
      postUserRoleId: post?.userRoleId ?? '',
      storyId: scriptId,
      content: post?.content ?? script?.name ?? '',
      imgs: script ? [script.cover] : post ? (JSON.parse(post.imgs) as string[]) : [],
      video: post?.video ?? '',
      videoImg: post?.videoImg ?? '',
      planet: planets.get(post?.planetId ?? '') ?? null,
      replyId,
      ...replies.get(replyId),
      ...gifts.get(giftLogId),
      id: [type, userRoleId, giftLogId || replyId || postId || scriptId].join('-'),
    }
  })
}
