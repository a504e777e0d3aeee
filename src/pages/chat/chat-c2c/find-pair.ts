import { session } from '@/api/session'
import { messageTypes } from '@/base/enums'
import { sameId } from '@/base/ids'
import { conversationRoles, mineColumns, peerColumns, type RoleRef } from '@/messages/roles'
import { database } from '@/messaging/store/database'
import type { FriendRow } from '@/messaging/store/tables'
import { useUserRoleListStore } from '@/stores/user-role-list'

/** Who talks with whom in a one-to-one conversation. */
export interface Pair {
  me: RoleRef
  peer: RoleRef
  /** The peer's account; empty until it is known, and nothing can be sent before. */
  peerUserId: string
}

const C2C = 'C2C'

async function fromConversation(sid: string): Promise<Pair | undefined> {
  const [row] = (await database.queryItemsbykey({ tableName: 'conversation', key: 'id', keyvalue: sid })).items
  if (!row?.meUserRoleId) return undefined
  return {
    ...conversationRoles(row),
    peerUserId: row.conversationID.replace(C2C, ''),
  }
}

const sideOf = (friend: FriendRow, side: 'A' | 'B'): RoleRef => ({
  userHeadIcon: friend[`roleHeadIcon${side}`],
  userNum: friend[`userNum${side}`],
  userRoleId: friend[`userRoleId${side}`],
  userRoleName: friend[`roleName${side}`],
  pid: friend[`pid${side}`],
})

export async function readFriend([one, other]: string[]) {
  const { items } = await database.queryItems({
    tableName: 'friend',
    where: 'userRoleIdA = ? and userRoleIdB = ? or userRoleIdA = ? and userRoleIdB = ?',
    args: [one, other, other, one],
  })
  return items[0]
}

function isSideA({ userIdA, userIdB, userRoleIdA }: FriendRow) {
  return userIdA === userIdB ? sameId(userRoleIdA, session.roleId()) : sameId(userIdA, session.userId())
}

async function fromFriend(roleIds: string[]): Promise<Pair | undefined> {
  const friend = await readFriend(roleIds)
  if (!friend) return undefined
  const isA = isSideA(friend)
  return {
    me: sideOf(friend, isA ? 'A' : 'B'),
    peer: sideOf(friend, isA ? 'B' : 'A'),
    peerUserId: isA ? friend.userIdB : friend.userIdA,
  }
}

/** Two roles that have never met: their names come with the peer's profile. */
async function fromOwnRoles(roleIds: string[]): Promise<Pair> {
  const own = await useUserRoleListStore().loadUserRoleIds()
  const mine = roleIds.find(id => sameId(id, session.roleId())) ?? roleIds.find(id => own.includes(id))
  return {
    me: { userRoleId: mine },
    peer: { userRoleId: roleIds.find(id => id !== mine) },
    peerUserId: '',
  }
}

/** Friends who have not talked yet get a conversation to keep its settings in. */
const beginConversation = (sid: string, { me, peer, peerUserId }: Pair) =>
  database.insertItems({
    tableName: 'conversation',
    items: [
      {
        id: sid,
        conversationID: C2C + peerUserId,
        conversationType: messageTypes.C2C,
        ...mineColumns(me),
        ...peerColumns(peer),
        lastTime: 0,
        lastText: '',
        lastReadTime: 0,
        lastReadSequence: 0,
        unread: 0,
        friendRelationStatus: 1,
        isRevoke: 0,
        isMyRevoke: 0,
        istop: 0,
        isdel: 0,
        iserr: 0,
      },
    ],
  })

/** From what the device knows, the nearest source first. */
export async function findPair(sid: string): Promise<Pair> {
  const known = await fromConversation(sid)
  if (known) return known
  const roleIds = sid.split('-').slice(1)
  const friends = await fromFriend(roleIds)
  if (!friends) return fromOwnRoles(roleIds)
  beginConversation(sid, friends).catch(() => {})
  return friends
}
