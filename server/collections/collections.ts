import type { PostCollection } from '@/api/records/post'
import { text } from '../arguments'
import type { Database, SqlValue } from '../database'
import { dateText } from '../date-text'
import { Refusal } from '../handler'
import { checkNotShielded } from '../friends/shields'
import { coAuthors, isCoAuthor } from './authors'

interface CollectionRow {
  id: string
  userRoleId: string
  title: string
  descr: string
  coverImage: string
  /** While it waits for the operators. */
  coverSentAt: number | null
  defaultImgIndex: number
  topics: string
  createdAt: number
  updatedAt: number
  num: number
  likeCount: number
  starlightValue: number
  roleName: string
  roleHeadIcon: string
  pid: string
}

/** For a condition: those of hidden roles are there for their players alone. */
export const IS_SHOWN = '(not userRoles.isHide or userRoles.userId = ?)'

/** `rest` never comes from outside. Private posts don't count: who else looks at a collection doesn't find them. */
export function collections(database: Database, rest: string, ...values: SqlValue[]): PostCollection[] {
  const rows = database.all<CollectionRow>(
    `select postLists.*, roles.name as roleName, roleHeadIcon, pid,
       (select count(*) from posts where postListId = postLists.id and not isPrivate) as num,
       (select ifnull(sum(likeCount), 0) from posts where postListId = postLists.id and not isPrivate) as likeCount,
       (select ifnull(sum(giftCount * friendship), 0) from posts join giftLogs on postId = posts.id
          join gifts on gifts.id = giftId where postListId = postLists.id and not isPrivate) as starlightValue
     from postLists join userRoles on userRoles.id = userRoleId join roles on roles.id = roleId ${rest}`,
    ...values,
  )
  const authors = coAuthors(
    database,
    rows.map(({ id }) => id),
  )
  return rows.map(({ userRoleId, descr, topics, updatedAt, roleName, roleHeadIcon, pid, coverSentAt, ...row }) => ({
    ...row,
    desc: descr,
    topics: JSON.parse(topics),
    updatedAt: dateText(updatedAt),
    imageAuditStatus: Number(coverSentAt !== null),
    ...{ createUserRoleId: userRoleId, creatorRoleName: roleName, creatorHeadIcon: roleHeadIcon, creatorPid: pid },
    agreedCoCreatorList: authors.get(row.id)!,
    isCoCreate: authors.get(row.id)!.length ? 1 : 0,
  }))
}

/** Nobody sits in this office: covers that have waited long enough are approved. */
export const approveCovers = (database: Database, waited: number) =>
  database.run('update postLists set coverSentAt = null where coverSentAt <= ?', Date.now() - waited)

/** What posts tell of their collections, by its id. */
export function collectionFaces(database: Database, ids: (string | null)[]) {
  const wanted = JSON.stringify([...new Set(ids.filter(Boolean))])
  const found =
    wanted === '[]' ? [] : collections(database, 'where postLists.id in (select value from json_each(?))', wanted)
  return new Map(
    found.map(({ id, title, desc, num, updatedAt }) => [
      id,
      { listTitle: title, listDesc: desc, num, postListCreatedAt: updatedAt },
    ]),
  )
}

/** Own posts that stand in none. The first one picked stands first. */
export function addPosts(database: Database, postListId: string, userRoleId: string, postIds: string[]) {
  const now = Date.now()
  for (const [index, postId] of postIds.entries()) {
    database.run(
      'update posts set postListId = ?, listPlace = ? where id = ? and userRoleId = ? and postListId is null',
      ...[postListId, now - index, postId, userRoleId],
    )
  }
}

/** The collection that a role puts posts into: its own, or one that it writes for. */
export function collectionFor(database: Database, userRoleId: string, postListId: unknown) {
  const collection = database.one<{ id: string; userRoleId: string }>(
    'select id, userRoleId from postLists where id = ?',
    text(postListId),
  )
  const isWriter = collection?.userRoleId === userRoleId || isCoAuthor(database, text(postListId), userRoleId)
  if (!collection || !isWriter) throw new Refusal('该合集已不存在，请重新选择')
  if (collection.userRoleId !== userRoleId) checkNotShielded(database, userRoleId, collection.userRoleId, '共创')
  database.run('update postLists set updatedAt = ? where id = ?', Date.now(), collection.id)
  return collection
}
