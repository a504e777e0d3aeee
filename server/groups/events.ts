import type { GroupNotification } from '@/api/records/group'
import { GroupNotifiStatus, GroupNotifiType } from '@/base/enums'
import type { Account } from '../accounts/accounts'
import type { Database, SqlValue } from '../database'
import { dateText } from '../date-text'
import { isStrangerToTeen } from '../friends/teens'
import { recordId } from '../ids'
import { noticesReadAt } from '../notices/readings'
import { userRolesById, wornItems } from '../roles/user-roles'

export interface EventRow {
  id: string
  groupId: string
  notifiType: number
  notifiStatus: number
  userRoleIdA: string
  userRoleIdB: string | null
  addWording: string
  rejectReason: string
  createdAt: number
  handledAt: number | null
  groupName: string
  groupHead: string
}

const JOIN = GroupNotifiType.addgroup
const { PENDING } = GroupNotifiStatus

const mine = 'select groupId from groupMembers join userRoles on userRoles.id = userRoleId where userId = ?1'
const concernsAll = [
  GroupNotifiType.dissolvegroup,
  GroupNotifiType.transferowner,
  GroupNotifiType.muteAllMembers,
  GroupNotifiType.cancelmuteAllMembers,
  GroupNotifiType.updategroupname,
  GroupNotifiType.notice,
]

/**
 * Owners and admins hear of everything, a role's player of what was done to it, and members of what concerns all. Which
 * strangers want to join, teens don't hear.
 */
const isFor = `(
  groupId in (${mine} and permissionType > 0
    and (notifiType <> ${JOIN} or not ${isStrangerToTeen('groupMembers.userRoleId', 'userRoleIdA')}))
  or (a.userId = ?1 and (notifiType <> ${JOIN} or notifiStatus <> ${PENDING}))
  or (b.userId = ?1 and notifiType <> ${JOIN})
  or (notifiType in (${concernsAll}) and groupId in (${mine}))
)`

const selectEvents = (database: Database, rest: string, ...values: SqlValue[]) =>
  database.all<EventRow>(
    `select groupEvents.*, groupName, groupHead from groupEvents join roleGroups on roleGroups.id = groupId
     join userRoles as a on a.id = userRoleIdA left join userRoles as b on b.id = userRoleIdB ${rest}`,
    ...values,
  )

export const groupEvent = (database: Database, id: string) => selectEvents(database, 'where groupEvents.id = ?', id)[0]

/**
 * The account's group notices, newest first; a status other than 0 asks for requests to join. One that the account has
 * answered stays in its place: the next one would else move under its finger.
 */
export function groupNotifications(database: Database, userId: string, joinStatus = 0): GroupNotification[] {
  const rows = selectEvents(
    database,
    `where ${isFor} and (?2 = 0 or (notifiType = ${JOIN} and notifiStatus = ?2))
     order by iif(b.userId = ?1, groupEvents.createdAt, ifnull(handledAt, groupEvents.createdAt)) desc, groupEvents.id`,
    userId,
    joinStatus,
  )
  const roles = userRolesById(
    database,
    rows.flatMap(({ userRoleIdA, userRoleIdB }) => [userRoleIdA, userRoleIdB]),
  )
  const worn = wornItems(database, [...roles.keys()])
  return rows.map(({ userRoleIdA, userRoleIdB, createdAt, handledAt, ...event }) => {
    const a = roles.get(userRoleIdA)!
    const b = roles.get(userRoleIdB ?? (event.notifiType === GroupNotifiType.quitgroup ? userRoleIdA : ''))
    return {
      ...event,
      userRoleIdA,
      roleNameA: a.name,
      roleHeadIconA: a.roleHeadIcon,
      pidA: a.pid,
      itemMap: worn.get(a.id)!,
      roleNameB: b?.name ?? '',
      pidB: b?.pid ?? '',
      time: dateText(createdAt),
      approveTime: handledAt ? dateText(handledAt) : '',
    }
  })
}

const { setgroupadmin, cancelgroupadmin, transferowner } = GroupNotifiType
const isOfMember = `groupId = members.groupId and createdAt >= joinedAt`
/** When a member lost its rank last. */
const lost = `select max(createdAt) from groupEvents where ${isOfMember}
  and ((notifiType = ${cancelgroupadmin} and userRoleIdB = members.userRoleId)
    or (notifiType = ${transferowner} and userRoleIdA = members.userRoleId))`
/** When it has had one without a break since: an admin who becomes the owner has heard of everything before. */
const named = `select min(createdAt) from groupEvents where ${isOfMember} and createdAt >= ifnull((${lost}), 0)
  and notifiType in (${[setgroupadmin, transferowner]}) and userRoleIdB = members.userRoleId`
/** When the account's first role in the group came to that; for admins, when it was named one. */
const since = (isAdmin: boolean) => `(
  select min(${isAdmin ? `ifnull((${named}), joinedAt)` : 'joinedAt'})
  from groupMembers as members join userRoles on userRoles.id = members.userRoleId
  where userId = ?1 and members.groupId = groupEvents.groupId and permissionType >= ${Number(isAdmin)}
)`

/**
 * Without what the account did itself, and what happened before it concerned the account. A group's announcement counts as
 * unread in its own chat.
 */
export const countUnreadNotifications = (database: Database, account: Account) =>
  selectEvents(
    database,
    `where ${isFor} and notifiType <> ${GroupNotifiType.notice} and ifnull(handledAt, groupEvents.createdAt) > ?2
       and (?1 in (a.userId, ifnull(b.userId, '')) or ifnull(handledAt, groupEvents.createdAt)
         >= case when notifiType in (${concernsAll}) then ${since(false)} else ${since(true)} end)
       and ifnull(case when notifiType = ${JOIN} and handledAt is not null then b.userId else a.userId end, '') <> ?1`,
    account.id,
    noticesReadAt(database, account, 'groups'),
  ).length

export interface NewEvent {
  groupId: string
  type: number
  /** Who acted, and on whom. */
  from: string
  to?: string
}

export const recordEvent = (database: Database, { groupId, type, from, to }: NewEvent) =>
  database.insert('groupEvents', {
    id: recordId(),
    groupId,
    notifiType: type,
    notifiStatus: GroupNotifiStatus.DONE,
    userRoleIdA: from,
    userRoleIdB: to,
    createdAt: Date.now(),
  })

/** Who asks again only renews the request that is still open. */
export function requestToJoin(database: Database, groupId: string, userRoleId: string, addWording: string) {
  database.run(
    'delete from groupEvents where groupId = ? and userRoleIdA = ? and notifiType = ? and notifiStatus = ?',
    groupId,
    userRoleId,
    JOIN,
    PENDING,
  )
  database.insert('groupEvents', {
    id: recordId(),
    groupId,
    notifiType: JOIN,
    notifiStatus: PENDING,
    userRoleIdA: userRoleId,
    addWording,
    createdAt: Date.now(),
  })
}

export const settleJoinRequest = (
  database: Database,
  { id }: EventRow,
  { status, handler, reason = '' }: { status: number; handler: string; reason?: string },
) =>
  void database.run(
    'update groupEvents set notifiStatus = ?, userRoleIdB = ?, rejectReason = ?, handledAt = ? where id = ?',
    status,
    handler,
    reason,
    Date.now(),
    id,
  )
