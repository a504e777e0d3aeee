import type { FriendApplication } from '@/api/records/friend'
import { FriendApplyStatus } from '@/base/enums'
import type { Database, SqlValue } from '../database'
import { makeFriends } from './friends'
import { Refusal, type Call } from '../handler'
import { recordId } from '../ids'
import { own } from '../own'
import { userRoleRow } from '../roles/user-roles'
import { countBetween } from '../tasks/progress'
import { rolePairs } from './role-pairs'
import { checkMayAgree } from './shields'
import { isStrangerToTeen } from './teens'

interface RequestRow {
  id: string
  userRoleIdFrom: string
  userRoleIdTo: string
  addWording: string
  addSource: number
  status: number
  isRead: 0 | 1
}

/** Newest first, as the account sees them: what it sent itself is read. */
export function friendRequests(
  database: Database,
  userId: string,
  condition: string,
  ...values: SqlValue[]
): FriendApplication[] {
  const rows = database.all<RequestRow>(
    `select friendRequests.* from friendRequests
     join userRoles as sender on sender.id = userRoleIdFrom join userRoles as receiver on receiver.id = userRoleIdTo
     where ${condition} order by friendRequests.createdAt desc, friendRequests.id`,
    ...values,
  )
  const pairs = rolePairs(
    database,
    rows.map(({ userRoleIdFrom, userRoleIdTo }) => [userRoleIdFrom, userRoleIdTo]),
  )
  return rows.map(({ id, addWording, addSource, status, isRead }, index) => {
    const pair = pairs[index]!
    const isNew = pair.userIdB === userId && !isRead
    return {
      ...pair,
      id,
      initiatorUserId: pair.userIdA,
      addWording,
      addSource,
      status,
      hasNew: isNew ? 1 : 0,
      isRead: isNew ? 0 : 1,
    }
  })
}

/** Which requests an account (`?1`) has got. */
export const RECEIVED = `userRoleIdTo in (select id from userRoles where userId = ?1)
  and not ${isStrangerToTeen('userRoleIdTo', 'userRoleIdFrom')}`

export const receivedRequests = (database: Database, userId: string) =>
  friendRequests(database, userId, RECEIVED, userId)

/** Who asks again only renews the request that is still open. */
export function askForFriendship(
  database: Database,
  { from, to, addWording, addSource }: { from: string; to: string; addWording: string; addSource: number },
) {
  const now = Date.now()
  database.transaction(() => {
    database.run(
      'delete from friendRequests where userRoleIdFrom = ? and userRoleIdTo = ? and status = ?',
      from,
      to,
      FriendApplyStatus.PENDING,
    )
    database.insert('friendRequests', {
      id: recordId(),
      userRoleIdFrom: from,
      userRoleIdTo: to,
      addWording,
      addSource,
      createdAt: now,
      updatedAt: now,
    })
  })
}

/** One that the other role may accept: no stranger those that a teen has sent before. */
export const openRequest = (database: Database, from: string, to: string) =>
  database.one<{ id: string }>(
    `select id from friendRequests where userRoleIdFrom = ? and userRoleIdTo = ? and status = ?
       and not ${isStrangerToTeen('userRoleIdFrom', 'userRoleIdTo')}`,
    from,
    to,
    FriendApplyStatus.PENDING,
  )

/** Answers a request that one of the account's roles received. */
export function settleRequest(call: Call, requestId: unknown, status: number) {
  const { database } = call
  const request = own<RequestRow>(call, 'friendRequests', requestId, {
    column: 'userRoleIdTo',
    missing: '该好友申请不存在',
  })
  if (request.status !== FriendApplyStatus.PENDING) throw new Refusal('该好友申请已处理')
  const { id, userRoleIdFrom: from, userRoleIdTo: to } = request
  if (status === FriendApplyStatus.ACCEPTED) {
    checkMayAgree(database, to, from, '添加好友')
    if (userRoleRow(database, from)!.isHide) throw new Refusal('该角色已注销')
  }
  database.transaction(() => {
    const change = 'update friendRequests set status = ?, isRead = 1, updatedAt = ?'
    database.run(`${change} where id = ?`, status, Date.now(), id)
    if (status !== FriendApplyStatus.ACCEPTED) return
    // They may have asked each other.
    database.run(
      `${change} where userRoleIdFrom = ? and userRoleIdTo = ? and status = ?`,
      status,
      Date.now(),
      to,
      from,
      FriendApplyStatus.PENDING,
    )
    makeFriends(database, id, from, to)
    countBetween(call, from, to, 'befriend', to)
    countBetween(call, to, from, 'befriend', from)
  })
  return { from, to }
}
