import { MINUTE } from '@/base/durations'
import { GroupPermissionType } from '@/base/enums'
import { flag, pageRange, texts, textUpTo } from '../arguments'
import type { Database } from '../database'
import { isStrangerToTeen } from '../friends/teens'
import { Refusal, type Call } from '../handler'
import { recordId } from '../ids'
import { own } from '../own'

/** What stands on the square: who looks for partners, for members of a group, for disciples, for a master. */
export type Kind = 'friends' | 'group' | 'master' | 'disciple'

/** Whether it can still be answered. */
const OPEN: Record<Kind, string> = {
  friends: 'true',
  group: `exists (
    select 1 from groupMembers join roleGroups on roleGroups.id = groupMembers.groupId
    where groupMembers.groupId = said.groupId and groupMembers.userRoleId = said.userRoleId
      and permissionType >= ${GroupPermissionType.ADMIN} and dissolvedAt is null)`,
  master: 'true',
  disciple: 'not exists (select 1 from apprenticeships where discipleId = said.userRoleId and endedAt is null)',
}

/**
 * What a role (`?1`) sees of a kind: nothing of those with whom it doesn't want to speak, or who don't with it, nor of
 * teens that it doesn't know.
 */
const seen = (kind: Kind) => `
  from declarations as said
  join userRoles as author on author.id = said.userRoleId
  join roles on roles.id = author.roleId
  join categories as work on work.id = roles.categoryId
  join categories as shelf on shelf.id = work.parentId
  where said.kind = '${kind}' and said.endedAt is null and not author.isHide and ${OPEN[kind]}
    and not exists (
      select 1 from blocks where blocks.kind = 'shield'
        and (userRoleId, targetUserRoleId) in (values (?1, author.id), (author.id, ?1)))
    and not ${isStrangerToTeen('author.id', '?1')}`

export interface Entry {
  id: string
  groupId: string | null
  content: string
  publishedAt: number
  userId: string
  userRoleId: string
  roleName: string
  roleHeadIcon: string
  pid: string
  userNum: number
  signature: string
  experience: number
  createdAt: number
  workId: string
}

interface Asked {
  pageNum?: unknown
  pageSize?: unknown
  characterCategory?: unknown
  characterCategoryThree?: unknown
}

const readingOf = (database: Database, roleId: string, kind: Kind) =>
  database.one<{ formerlyReadAt: number }>(
    'select formerlyReadAt from squareReadings where userRoleId = ? and kind = ?',
    ...[roleId, kind],
  )

/** An open list asks for its first page again and again: that is one visit, as long as no pause is longer. */
const LONGEST_PAUSE = MINUTE

/** Whoever asks for the first page has seen the list, whichever role they play next. */
function read(database: Database, roleId: string, kind: Kind) {
  database.run(
    `insert into squareReadings select id, ?2, ?3, ?3 from userRoles
       where userId = (select userId from userRoles where id = ?1)
     on conflict do update set readAt = excluded.readAt,
       formerlyReadAt = iif(excluded.readAt - readAt > ?4, readAt, formerlyReadAt)`,
    ...[roleId, kind, Date.now(), LONGEST_PAUSE],
  )
}

/**
 * A page of the square as a role sees it, the newest first. Its own declaration stands above them all, whatever it has
 * filtered: there it finds what it has said, and can take it down.
 */
export function pageOfSquare<Row>(
  { database, roleId, account }: Call,
  kind: Kind,
  args: Asked,
  record: (entry: Entry, marks: { unread: 0 | 1; isMine: 0 | 1 }) => Row,
) {
  const { pageNum, pageSize, offset } = pageRange(args)
  if (pageNum === 1) read(database, roleId, kind)
  const newSince = readingOf(database, roleId, kind)?.formerlyReadAt ?? Infinity
  const found = database.all<Entry>(
    `select said.id, said.groupId, content, publishedAt, author.userId, author.id as userRoleId, roles.name as roleName,
       roleHeadIcon, pid, userNum, signature, experience, author.createdAt, work.id as workId
     ${seen(kind)} and (author.id = ?1 or
       (?2 = '[]' or shelf.parentId in (select value from json_each(?2)))
       and (?3 = '[]' or work.id in (select value from json_each(?3))))
     order by author.id = ?1 desc, publishedAt desc, said.id limit ?4 offset ?5`,
    ...[roleId, JSON.stringify(texts(args.characterCategory)), JSON.stringify(texts(args.characterCategoryThree))],
    ...[pageSize + 1, offset],
  )
  const dataList = found.slice(0, pageSize).map(entry => {
    const isMine = flag(entry.userId === account.id)
    return record(entry, { isMine, unread: flag(!isMine && entry.publishedAt > newSince) })
  })
  return { dataList, pageNum, hasMore: found.length > pageSize }
}

/** How much others have said since the role last looked. A list that it has never opened has no news. */
export const countUnread = (database: Database, roleId: string, kind: Kind) =>
  database.one<{ total: number }>(
    `select count(*) as total ${seen(kind)} and author.userId != (select userId from userRoles where id = ?1)
       and publishedAt > (select readAt from squareReadings where userRoleId = ?1 and kind = ?2)`,
    ...[roleId, kind],
  )!.total

/** What a role says there now. */
export const declarationOf = (database: Database, roleId: string, kind: Kind) =>
  database.one<{ id: string; content: string }>(
    'select id, content from declarations where userRoleId = ? and kind = ? and endedAt is null',
    ...[roleId, kind],
  )

/** Each role stands there once: what it says anew takes the place of the old words, and comes first again. */
export function declare(database: Database, userRoleId: string, kind: Exclude<Kind, 'group'>, content: string) {
  const publishedAt = Date.now()
  const former = declarationOf(database, userRoleId, kind)
  if (!former) database.insert('declarations', { id: recordId(), kind, userRoleId, content, publishedAt })
  else {
    const changes = 'update declarations set content = ?, publishedAt = ? where id = ?'
    database.run(changes, content, publishedAt, former.id)
  }
}

const LONGEST = 45

export function declaredWords(value: unknown, longest = LONGEST) {
  const content = textUpTo(longest, value, '宣言')
  if (!content) throw new Refusal('请先填写宣言')
  return content
}

export const takeDown = (database: Database, condition: 'id' | 'groupId', id: string) =>
  void database.run(`update declarations set endedAt = ? where ${condition} = ? and endedAt is null`, Date.now(), id)

export const ownDeclaration = (call: Call, id: unknown) =>
  own<{ id: string }>(call, 'declarations', id, { missing: '该宣言不存在' })

export const takeBack = (call: Call, id: unknown) => takeDown(call.database, 'id', ownDeclaration(call, id).id)
