import type { PostCollection } from '@/api/records/post'
import { text } from '../arguments'
import type { Database, SqlValue } from '../database'
import { dateText } from '../date-text'
import { Refusal } from '../handler'
import { checkNotShielded } from '../friends/shields'
import { visibleTo } from '../posts/visible'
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

/** Collections as a role sees them: the posts count that it finds there. `rest` never comes from outside. */
export function collections(database: Database, viewer: string, rest: string, ...values: SqlValue[]): PostCollection[] {
  const [isSeen, ...eyes] = visibleTo(viewer)
  const rows = database.all<CollectionRow>(
    `select postLists.*, roles.name as roleName, roleHeadIcon, pid, isHide,
       (select count(*) from posts where postListId = postLists.id and ${isSeen}) as num,
       (select ifnull(sum(likeCount), 0) from posts where postListId = postLists.id and ${isSeen}) as likeCount,
       (select ifnull(sum(giftCount * friendship), 0) from posts join giftLogs on postId = posts.id
          join gifts on gifts.id = giftId where postListId = postLists.id and ${isSeen}) as starlightValue
     from postLists join userRoles on userRoles.id = userRoleId join roles on roles.id = roleId ${rest}`,
    ...[...eyes, ...eyes, ...eyes, ...values],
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
    createUserRoleId: userRoleId,
    creatorRoleName: roleName,
    creatorHeadIcon: roleHeadIcon,
    creatorPid: pid,
    agreedCoCreatorList: authors.get(row.id)!,
    isCoCreate: authors.get(row.id)!.length ? 1 : 0,
  }))
}

/** Nobody sits in this office: covers that have waited long enough are approved. */
export const approveCovers = (database: Database, waited: number) =>
  database.run('update postLists set coverSentAt = null where coverSentAt <= ?', Date.now() - waited)

/** What posts tell of their collections, by its id. */
export function collectionFaces(database: Database, viewer: string, ids: (string | null)[]) {
  const wanted = JSON.stringify([...new Set(ids.filter(Boolean))])
  const found =
    wanted === '[]'
      ? []
      : collections(database, viewer, 'where postLists.id in (select value from json_each(?))', wanted)
  return new Map(
    found.map(({ id, title, desc, num, updatedAt }) => [
      id,
      { listTitle: title, listDesc: desc, num, postListCreatedAt: updatedAt },
    ]),
  )
}

/** Behind all that stand there: a story is read from its first part on. */
export const lastPlace = (database: Database, postListId: string) =>
  database.one<{ place: number }>(
    'select ifnull(min(listPlace) - 1, ?) as place from posts where postListId = ?',
    Date.now(),
    postListId,
  )!.place

/** Own posts that stand in none, in the order in which they were picked. */
export function addPosts(database: Database, postListId: string, userRoleId: string, postIds: string[]) {
  for (const postId of postIds) {
    database.run(
      'update posts set postListId = ?, listPlace = ? where id = ? and userRoleId = ? and postListId is null',
      ...[postListId, lastPlace(database, postListId), postId, userRoleId],
    )
  }
}

/**
 * The collection that a role puts posts into: its own, or one that it writes for. To take them out it needs nobody's
 * goodwill.
 */
export function collectionFor(database: Database, userRoleId: string, postListId: unknown, puts = true) {
  const collection = database.one<{ id: string; userRoleId: string }>(
    'select id, userRoleId from postLists where id = ?',
    text(postListId),
  )
  if (!collection) throw new Refusal('该合集已不存在，请重新选择')
  const isWriter = collection.userRoleId === userRoleId || isCoAuthor(database, collection.id, userRoleId)
  if (!isWriter) throw new Refusal('你不是该合集的共创者')
  if (puts && collection.userRoleId !== userRoleId)
    checkNotShielded(database, userRoleId, collection.userRoleId, '共创')
  database.run('update postLists set updatedAt = ? where id = ?', Date.now(), collection.id)
  return collection
}
