/*
 * Fills the planets with posts, likes, comments, marks and gifts out of the text files. `readPost`
 * turns one entry into plain data; `seedPosts` gives it an id, an age and an audience, gathers
 * rows for six tables in memory and writes them in bulk at the end. What looks random is derived
 * from the record ids through `dice`, so the same texts and roles give the same picture. The roles
 * have to be in the database before, because likers and givers are drawn from them.
 */
import { HOUR, MINUTE } from '@/base/durations'
import { FromRoleType, GiveType } from '@/base/enums'
import type { Database, SqlValue } from '../database'
import { recordId } from '../ids'
import { postTypes } from '../planets/planets'
import { BEST } from '../posts/replies'
import { planetId } from './catalogue'
import { collectionId } from './collections'
import { gifts } from './goods'
import { dice, insertAll } from './rows'

/**
 * What the inhabitants of a planet write, newest first:
 *
 *     @author area #topic +picture ~video:seconds !精 (one of the best) or !告示 (stands first on the planet) =collection
 *     The text, where @character mentions somebody.
 *     > commenter a comment
 *     >> answerer an answer in its thread; an asterisk behind a name: out of character
 */
const files = import.meta.glob<string>('./posts/*.txt', { query: '?raw', import: 'default', eager: true })

/** When the nth comment was written. */
const lastWord = (createdAt: number, comments: number) => createdAt + comments * 9 * MINUTE

interface Line {
  author: string
  roleType: number
  isAnswer: boolean
  text: string
}

/**
 * Takes an entry whose leading @ has been cut off by the split in `seedPosts`. From the first line
 * that starts with > everything counts as comments, so the text cannot go on below them. An area
 * that no post type is named after gives type 0, and `~rain:12` gives the clip `rain` with a
 * duration of 12000 milliseconds.
 */
function readPost(entry: string) {
  const [head = '', ...lines] = entry.trimEnd().split('\n')
  const [author = '', area = '', ...marks] = head.split(' ')
  const marked = (mark: string) => marks.filter(word => word.startsWith(mark)).map(word => word.slice(1))
  const [video, seconds] = marked('~')[0]?.split(':') ?? []
  const firstComment = lines.findIndex(line => line.startsWith('>'))
  const end = firstComment < 0 ? lines.length : firstComment
  return {
    author,
    type: postTypes.find(({ name }) => name === area)?.code ?? 0,
    topics: marked('#'),
    pictures: marked('+').map(name => `/content/${name}.webp`),
    video: video && { address: `/content/clips/${video}`, duration: Number(seconds) * 1000 },
    isGood: marks.includes('!精'),
    isNotice: marks.includes('!告示'),
    collection: marked('=')[0],
    text: lines.slice(0, end).join('\n').trim(),
    comments: lines.slice(end).map((line): Line => {
      // `>> zhang-fei* Hello` gives an answer by `zhang-fei`, out of character. A line that does
      // not fit, such as one without a space after the name, yields an empty author and empty
      // text.
      const [, arrows = '', name = '', out, text = ''] = /^(>+) ([\w/-]+)(\*?) (.*)$/.exec(line) ?? []
      const roleType = out ? FromRoleType.SKIN_OFF : FromRoleType.SKIN_ON
      return { author: name, roleType, isAnswer: arrows.length > 1, text }
    }),
  }
}

export function seedPosts(database: Database, roleOf: (character: string) => { id: string; name: string }) {
  const now = Date.now()
  const everybody = database.all<{ id: string }>('select id from userRoles order by pid').map(({ id }) => id)
  /** Some of the inhabitants, `start` tells where to begin. */
  const some = (count: number, start: number, except: string) =>
    Array.from({ length: count }, (_, index) => everybody[(start + index * 7) % everybody.length]!).filter(
      id => id !== except,
    )
  /** Mentions as the app writes them, with the roles that they mean. */
  const withMentions = (text: string) => {
    const ids: string[] = []
    const written = text.replace(/@([a-z-]+) ?/g, (_, character: string) => {
      const { id, name } = roleOf(character)
      ids.push(id)
      return `@${name} `
    })
    return { content: written, atUserRoleIdList: JSON.stringify(ids) }
  }

  // `insertAll` takes the columns from the first row of a table and the values by position. So the
  // rows of one table need the same keys in the same order, with null or an empty string where
  // there is nothing, and no list may stay empty.
  const rows = {
    posts: [] as Record<string, SqlValue>[],
    postTopics: [] as Record<string, SqlValue>[],
    postLikes: [] as Record<string, SqlValue>[],
    replies: [] as Record<string, SqlValue>[],
    replyMarks: [] as Record<string, SqlValue>[],
    giftLogs: [] as Record<string, SqlValue>[],
  }

  for (const [order, [file, text]] of Object.entries(files).entries()) {
    const planet = /(\S+)\.txt/.exec(file.slice('./posts/'.length))![1]!
    // A post begins at an @ that opens a line and is followed by a word, a space and more. A line
    // of text must therefore not open with a mention, a space and further words, or it would be
    // cut off as a new post. Whatever stands before the first post is dropped.
    const entries = text.split(/^@(?=\S+ \S)/m).slice(1)
    for (const [index, post] of entries.map(readPost).entries()) {
      // Two posts by one author on one planet need different first 20 characters, or their ids
      // collide. Changing the opening of a text gives it a new id, and with it other likes and
      // another age.
      const id = recordId(`post ${planet} ${post.author} ${post.text.slice(0, 20)}`)
      const chance = dice(id, 1000)
      // In hours. The fourth post (index 3) of the third file (order 2) with chance 457 is 0.3 +
      // 0.42 + 4.66 + 0.64, about 6 hours old. The chance adds at most 9/11 of an hour while
      // neighbours are at least one hour apart, so posts that are not notices keep the order of
      // their file.
      const age = post.isNotice ? 400 : 0.3 + order * 0.21 + index ** 1.4 + (chance % 10) / 11
      const createdAt = Math.round(now - age * HOUR)
      const author = roleOf(post.author).id
      const likes = 3 + (chance % 17) + 2 * post.comments.length + (post.isGood ? 20 : 0)
      // `some` leaves out the author, so there can be fewer likers than `likes`; the stored count
      // is therefore taken from the list.
      const likers = some(likes, chance, author)
      rows.posts.push({
        id,
        userRoleId: author,
        planetId: planetId(planet),
        type: post.type,
        ...withMentions(post.text),
        imgs: JSON.stringify(post.pictures),
        video: post.video ? `${post.video.address}.mp4` : '',
        videoImg: post.video ? `${post.video.address}.webp` : '',
        duration: post.video ? post.video.duration : 0,
        isGood: Number(post.isGood),
        isNotice: Number(post.isNotice),
        createdAt,
        postListId: post.collection ? collectionId(post.collection) : null,
        listPlace: now - createdAt, // read as it was written
        repliedAt: lastWord(createdAt, post.comments.length),
        likeCount: likers.length,
        replyCount: post.comments.length,
      })
      for (const [position, topic] of post.topics.entries()) rows.postTopics.push({ postId: id, position, topic })
      for (const [place, userRoleId] of likers.entries()) {
        rows.postLikes.push({ postId: id, userRoleId, createdAt: Math.min(now, createdAt + (place + 1) * 4 * MINUTE) })
      }

      // The comment that opened the current thread and who has spoken in it. Answers attach to the
      // latest comment with a single >, so the first comment of a post has to be one of those.
      let thread = { id: '', speakers: [] as string[] }
      for (const [place, { author: name, roleType, isAnswer, text: words }] of post.comments.entries()) {
        const replyId = recordId(`reply ${id} ${place}`)
        const speaker = roleOf(name).id
        // An answer goes to the last speaker who is somebody else: if A opens and B answers, A's
        // next words go to B. Whoever has only spoken to themselves so far answers themselves.
        const answered = thread.speakers.findLast(other => other !== speaker) ?? speaker
        const fans = isAnswer ? [] : some(dice(replyId, place ? 6 : 14), chance + place, speaker)
        // Comments come nine minutes apart. Under a young post that would reach into the future,
        // so the late ones are packed a second apart just before now: the last of three at now - 1
        // s, the one before at now - 2 s. Their order holds either way.
        rows.replies.push({
          id: replyId,
          postId: id,
          threadId: isAnswer ? thread.id : null,
          userRoleId: speaker,
          toUserRoleId: isAnswer ? answered : null,
          ...withMentions(words),
          roleType,
          // The first word under a post is read by most.
          labelType: place === 0 && fans.length >= BEST ? 3 : 0,
          likeCount: fans.length,
          createdAt: Math.min(now - 1000 * (post.comments.length - place), lastWord(createdAt, place + 1)),
        })
        if (isAnswer) thread.speakers.push(speaker)
        else thread = { id: replyId, speakers: [speaker] }
        for (const userRoleId of fans) rows.replyMarks.push({ replyId, userRoleId, type: 1 })
      }

      if (chance % 3) continue
      for (const [place, userRoleIdFrom] of some(1 + (chance % 4), chance + 3, author).entries()) {
        // Draws on the first 16 gifts only, so the list must have that many. Steps of 5 do not
        // repeat within 16, so the up to four givers of a post bring different gifts.
        const gift = gifts[(chance + place * 5) % 16]!
        rows.giftLogs.push({
          id: recordId(`gift ${id} ${place}`),
          userRoleIdFrom,
          userRoleIdTo: author,
          giftId: recordId(`gift ${gift.key}`),
          giftCount: 1,
          giveType: GiveType.GIVE_POST,
          postId: id,
          worth: gift.currencyValue,
          createdAt: Math.min(now, createdAt + HOUR),
        })
      }
    }
  }
  // Whatever is counted comes last and brings its counts, so that no trigger has to add them up one by one.
  database.run('pragma defer_foreign_keys = on')
  // Likes and marks go in before the replies and posts they point to, which works only while
  // foreign keys are deferred. SQLite drops that setting at each commit, so the caller has to hold
  // a transaction open around all of this. The order of the keys in the object below is the order
  // of the inserts.
  const { postLikes, replyMarks, replies, posts, ...rest } = rows
  for (const [table, entries] of Object.entries({ postLikes, replyMarks, replies, posts, ...rest })) {
    insertAll(database, table, entries)
  }
  // Nobody begins with hundreds of notices.
  database.run("insert into noticeReadings select userId, 'posts ' || id, ? from userRoles", now)
}
