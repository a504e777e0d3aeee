/*
 * Keeps earlier wordings of posts: a post is read before and after an edit, and the former state
 * is stored if the two differ. It opens no transaction itself; the caller has to wrap the edit and
 * the version in one.
 */
import type { Database } from '../database'
import { dateText } from '../date-text'

interface Version {
  content: string
  imgs: string
  video: string
  videoImg: string
  topics: string
  writtenAt: number
}

/**
 * Topics are gathered by position, so merely reordering them counts as a change.
 */
const current = (database: Database, postId: string) =>
  database.one<Version>(
    `select content, imgs, video, videoImg, ifnull(editedAt, createdAt) as writtenAt,
       (select json_group_array(topic) from (select topic from postTopics where postId = posts.id order by position))
         as topics
     from posts where id = ?`,
    postId,
  )!

/**
 * The time is left out, since an edit sets editedAt and would otherwise always look like a change.
 */
const textOf = ({ writtenAt, ...said }: Version) => JSON.stringify(said)

/** Carries out an edit, and keeps what the post said before if it says something else now. */
export function keepingVersion(database: Database, postId: string, edit: () => void) {
  const before = current(database, postId)
  edit()
  if (textOf(current(database, postId)) !== textOf(before)) database.insert('postVersions', { postId, ...before })
}

/** The latest first. */
export const versionsOf = (database: Database, postId: string) =>
  database
    .all<Version>(
      `select content, imgs, video, videoImg, topics, writtenAt from postVersions where postId = ?
       order by writtenAt desc, rowid desc`,
      postId,
    )
    .map(({ imgs, topics, writtenAt, ...said }) => ({
      ...said,
      imgs: JSON.parse(imgs) as string[],
      topics: JSON.parse(topics) as string[],
      edit2Time: dateText(writtenAt),
    }))
