import type { FriendRelation } from '@/api/records/friend'
import type { Database, SqlValue } from '../database'
import { dateText } from '../date-text'
import { Refusal } from '../handler'
import { recordId } from '../ids'
import { rolePairs } from './role-pairs'

interface FriendRow {
  id: string
  userRoleId: string
  friendRoleId: string
  remark: string
  isFollow: 0 | 1
  createdAt: number
  updatedAt: number
  endedAt: number | null
  addWording: string
  addSource: number
  initiatorUserId: string
}

const SELECT = `
  select friends.*, addWording, addSource, asker.userId as initiatorUserId
  from friends
  join friendRequests on friendRequests.id = requestId
  join userRoles as asker on asker.id = userRoleIdFrom
  join userRoles as owner on owner.id = friends.userRoleId
  join userRoles as friend on friend.id = friendRoleId
  join roles as friendRole on friendRole.id = friend.roleId`

/** Friendships as their owners see them. Conditions may name `friends`, `owner`, `friend` and `friendRole`. */
export function friendRelations(database: Database, rest: string, ...values: SqlValue[]): FriendRelation[] {
  const rows = database.all<FriendRow>(`${SELECT} ${rest}`, ...values)
  const pairs = rolePairs(
    database,
    rows.map(({ userRoleId, friendRoleId }) => [userRoleId, friendRoleId]),
  )
  return rows.map((row, index) => ({
    ...pairs[index]!,
    id: row.id,
    initiatorUserId: row.initiatorUserId,
    addWording: row.addWording,
    addSource: row.addSource,
    roleNameARemark: '', // what the friend calls the role is the friend's own affair
    roleNameBRemark: row.remark,
    status: row.endedAt ? 'ended' : 'bothway',
    isFollow: row.isFollow,
    createdAt: dateText(row.createdAt),
    updatedAt: dateText(row.updatedAt),
  }))
}

export const areFriends = (database: Database, userRoleId: string, friendRoleId: string) =>
  Boolean(
    database.one(
      'select 1 from friends where userRoleId = ? and friendRoleId = ? and endedAt is null',
      userRoleId,
      friendRoleId,
    ),
  )

export function checkFriendship(database: Database, userRoleId: string, friendRoleId: string) {
  if (!areFriends(database, userRoleId, friendRoleId)) throw new Refusal('你们还不是好友')
}

/** Gives each of the two a friend; who were friends before find their remarks again. */
export function makeFriends(database: Database, requestId: string, one: string, other: string, now = Date.now()) {
  for (const [userRoleId, friendRoleId] of [
    [one, other],
    [other, one],
  ]) {
    database.run(
      `insert into friends (id, userRoleId, friendRoleId, requestId, createdAt, updatedAt) values (?, ?, ?, ?, ?, ?)
       on conflict (userRoleId, friendRoleId) do update set requestId = excluded.requestId,
         createdAt = excluded.createdAt, updatedAt = excluded.updatedAt, endedAt = null`,
      recordId(`friend ${userRoleId} ${friendRoleId}`),
      userRoleId,
      friendRoleId,
      requestId,
      now,
      now,
    )
  }
}

/** Gives the ids of both sides' friendships, the first role's in front; none when they were no friends. */
export function endFriendship(database: Database, userRoleId: string, friendRoleId: string) {
  const now = Date.now()
  const ended = database.all<{ id: string; userRoleId: string }>(
    `update friends set endedAt = ?, updatedAt = ?, isFollow = 0
     where endedAt is null and ((userRoleId = ? and friendRoleId = ?) or (friendRoleId = ? and userRoleId = ?))
     returning id, userRoleId`,
    now,
    now,
    userRoleId,
    friendRoleId,
    userRoleId,
    friendRoleId,
  )
  return ended.sort(side => (side.userRoleId === userRoleId ? -1 : 1)).map(({ id }) => id)
}
