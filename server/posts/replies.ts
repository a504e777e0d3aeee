import type { PostReply } from '@/api/records/post'
import { text, whole } from '../arguments'
import type { Database, SqlValue } from '../database'
import { isStrangerToTeen, isTeen } from '../friends/teens'
import { spoken, type SpokenRow } from './spoken'

export interface ReplyRow extends SpokenRow {
  postId: string
  labelType: number
  isPinned: 0 | 1
  dislikeCount: number
}

interface ShownRow extends ReplyRow {
  author: string
  selfLike: number
  louZhuLike: 0 | 1
  friendLike: 0 | 1
  isWithheld: 0 | 1
}

/** Pinned ones, the best one, then the newest. */
const PLACE = 'case when isPinned or labelType = 1 then 2 when labelType = 3 then 1 else 0 end'

/** A role (`?1`) gets the comment: a teen gets those of strangers only where somebody else has answered, without their words. */
const isKept = (comment: string) => `(not ${isStrangerToTeen('?1', `${comment}.userRoleId`)} or exists (
  select 1 from replies as answer
  where answer.threadId = ${comment}.id and not ${isStrangerToTeen('?1', 'answer.userRoleId')}))`

/** How many comments the role gets of those below a post or in a thread, which has counted them all. */
export const keptReplies = (condition: string, counted: string) =>
  `iif(${isTeen('?1')}, (select count(*) from replies as kept where ${condition} and ${isKept('kept')}), ${counted})`

const WITHHELD = '青少年模式中，不显示陌生人的评论'

/** Comments as a role sees them. `rest` never comes from outside. */
export function replies(database: Database, viewer: string, rest: string, ...values: SqlValue[]) {
  const rows = database.all<ShownRow>(
    `select replies.*, posts.userRoleId as author, ${isStrangerToTeen('?1', 'replies.userRoleId')} as isWithheld,
       ${keptReplies('threadId = replies.id', 'replies.replyCount')} as replyCount,
       ifnull((select type from replyMarks where replyId = replies.id and userRoleId = ?1), 3) as selfLike,
       exists (select 1 from replyMarks where replyId = replies.id and userRoleId = posts.userRoleId and type = 1)
         as louZhuLike,
       exists (select 1 from replyMarks join friends on friendRoleId = replyMarks.userRoleId
         where replyId = replies.id and type = 1 and friends.userRoleId = ?1 and endedAt is null) as friendLike
     from replies join posts on posts.id = postId ${rest}`,
    viewer,
    ...values,
  )
  const tell = spoken(database, rows)
  return rows.map(row => {
    const said = tell(row.isWithheld ? { ...row, content: WITHHELD, imgs: '[]', atUserRoleIdList: '[]' } : row)
    return {
      ...said,
      postId: row.postId,
      level: row.threadId ? (2 as const) : (1 as const),
      heat: row.likeCount,
      isLouZhu: row.userRoleId === row.author ? (1 as const) : (0 as const),
      louZhuLike: row.louZhuLike,
      friendLike: row.friendLike,
      labelType: row.labelType,
      isPinned: row.isPinned,
      selfLike: row.selfLike,
      realReplyUnLikeCount: row.dislikeCount,
      itemMap: said.userRoleFrom.itemMap,
      province: '',
    } satisfies Partial<PostReply> & { postId: string }
  })
}

/** A page of a post's comments, or of a thread, where the oldest come first. The cursor is the place of the last one. */
export function replyPage(
  database: Database,
  {
    viewer,
    postId,
    threadId,
    lastSortKey,
    pageSize,
  }: Record<'viewer' | 'postId' | 'threadId', string> & {
    lastSortKey: unknown
    pageSize: unknown
  },
) {
  const size = whole(pageSize, 10, 1, 50)
  const [, label, time, id] = /^(\d)-(\d+)-(\w+)$/.exec(text(lastSortKey)) ?? []
  const [after, direction] = threadId ? ['>', ''] : ['<', 'desc']
  const places = database.all<{ id: string; label: number; createdAt: number }>(
    `select id, ${PLACE} as label, createdAt from replies
     where postId = ?2 and threadId is ?3 and (?4 or (${PLACE}, createdAt, id) ${after} (?5, ?6, ?7))
       and ${isKept('replies')}
     order by label ${direction}, createdAt ${direction}, id ${direction} limit ${size + 1}`,
    viewer,
    postId,
    threadId || null,
    !id,
    Number(label ?? 0),
    Number(time ?? 0),
    id ?? '',
  )
  const page = places.slice(0, size)
  const found = new Map(
    replies(
      database,
      viewer,
      'where replies.id in (select value from json_each(?2))',
      JSON.stringify(page.map(place => place.id)),
    ).map(reply => [reply.id, reply]),
  )
  const last = page.at(-1)
  const hasMore = places.length > size
  return {
    dataList: page.map(place => found.get(place.id)!),
    extData: {
      lastSortKey: hasMore && last ? `${last.label}-${last.createdAt}-${last.id}` : '',
      hasMore: hasMore ? (1 as const) : (0 as const),
    },
  }
}

/** Likes that make a comment worth showing in a feed, and those that make it the post's best one. */
const WORTH_SHOWING = 3
export const BEST = 8

/** The two best comments of each post, for the feeds. */
export function bestReplies(database: Database, viewer: string, postIds: string[]) {
  const best = replies(
    database,
    viewer,
    `where replies.id in (
       select id from (
         select id, row_number() over (partition by postId order by labelType = 3 desc, likeCount - dislikeCount desc, id)
           as rank
         from replies
         where postId in (select value from json_each(?2)) and threadId is null
           and likeCount - dislikeCount >= ${WORTH_SHOWING} and not ${isStrangerToTeen('?1', 'userRoleId')})
       where rank <= 2)
     order by labelType = 3 desc, replies.likeCount desc`,
    JSON.stringify(postIds),
  )
  return new Map(postIds.map(id => [id, best.filter(({ postId }) => postId === id)]))
}

const bestOf = (database: Database, postId: string) =>
  database.one<ReplyRow>('select * from replies where postId = ? and labelType = 3', postId)

/** The most liked comment becomes the post's best one, and is given if it wasn't before; pinned ones stay pinned. */
export function labelBest(database: Database, postId: string) {
  const before = bestOf(database, postId)
  database.run(
    `update replies set labelType = case when id = (
         select id from replies where postId = ?1 and threadId is null and likeCount - dislikeCount >= ${BEST}
         order by likeCount - dislikeCount desc, createdAt limit 1)
       then 3 else 0 end
     where postId = ?1 and threadId is null and labelType != 1`,
    postId,
  )
  const now = bestOf(database, postId)
  return now?.id === before?.id ? undefined : now
}
