import { pageRange, text } from '../arguments'
import type { Database } from '../database'
import { dateText } from '../date-text'
import { checkNotShielded, shieldStatus } from '../friends/shields'
import { Refusal, type Call } from '../handler'
import { userRoleRecordsById } from '../roles/user-roles'
import { posts, type PostRow } from './posts'
import { ShieldStatus } from '@/base/enums'

/** The role that looks: who names none looks as the role that the account plays now. Empty for who has none. */
export const viewerOf = (call: Call) => (call.caller && (call.roleIds[0] ?? call.caller.currentRoleId)) ?? ''

const MISSING = '帖子已被删除'
const PRIVATE = '作者已将帖子设为私密'

/** Private posts are there for their author's account alone, and others for whom the author does not refuse. */
export function visiblePost(database: Database, viewer: { userId?: string; roleId: string }, postId: unknown) {
  const post = database.one<PostRow & { userId: string; isHide: 0 | 1 }>(
    `select posts.*, userId, isHide from posts join userRoles on userRoles.id = userRoleId where posts.id = ?`,
    text(postId),
  )
  if (!post) throw new Refusal(MISSING)
  const isOwn = post.userId === viewer.userId
  const shield = isOwn ? ShieldStatus.NONE : shieldStatus(database, viewer.roleId, post.userRoleId)
  const isRefused = shield === ShieldStatus.BY_PEER || shield === ShieldStatus.MUTUAL
  if (!isOwn && (post.isHide || isRefused)) throw new Refusal(MISSING)
  if (!isOwn && post.isPrivate) throw new Refusal(PRIVATE)
  return post
}

function findPost(call: Call, postId: unknown) {
  call.checked(postId)
  return visiblePost(call.database, { userId: call.caller?.id, roleId: viewerOf(call) }, postId)
}

export const postToRead = (call: Call, postId: unknown) =>
  posts(call.database, viewerOf(call), 'where id = ?', findPost(call, postId).id)[0]!

/** The post, for a role that wants to like it or to answer; `action` is the end of the sentence that refuses. */
export function postToAnswer(call: Call, postId: unknown, action: string) {
  const { database, roleId } = call
  const post = findPost(call, postId)
  checkNotShielded(database, roleId, post.userRoleId, action)
  return post
}

/** So that a role finds again what it has looked at. */
export const noteViews = (database: Database, viewer: string, postIds: string[]) =>
  database.run(
    `insert into postViews select ?, id, ? from posts where id in (select value from json_each(?))
     on conflict do update set viewedAt = excluded.viewedAt`,
    viewer,
    Date.now(),
    JSON.stringify(postIds),
  )

/** The newest likes come first. */
export function likers(database: Database, postId: string, args: { pageNum?: unknown; pageSize?: unknown }) {
  const { pageNum, pageSize, offset } = pageRange(args)
  const likes = database.all<{ userRoleId: string; createdAt: number }>(
    `select userRoleId, createdAt from postLikes where postId = ? order by createdAt desc, userRoleId limit ? offset ?`,
    postId,
    pageSize,
    offset,
  )
  const roles = userRoleRecordsById(
    database,
    likes.map(({ userRoleId }) => userRoleId),
  )
  const { totalNum } = database.one<{ totalNum: number }>(
    'select likeCount as totalNum from posts where id = ?',
    postId,
  )!
  return {
    dataList: likes.map(({ userRoleId, createdAt }) => {
      const { roleId, roleName, roleHeadIcon, userId, userNum, pid, level, itemMap } = roles.get(userRoleId)!
      return {
        userRoleId,
        roleId,
        roleName,
        roleHeadIcon,
        userId,
        userNum,
        pid,
        level,
        itemMap,
        createdAt: dateText(createdAt),
      }
    }),
    pageNum,
    totalNum,
    hasMore: totalNum > offset + pageSize,
  }
}
