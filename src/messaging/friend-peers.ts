import { session } from '@/api/session'
import { useUserStore } from '@/stores/user'
import { database } from './store/database'

/** The friends with whom a role has a conversation, the latest first. */
export async function listFriendConversationPeers(userRoleId = session.roleId()) {
  const { items } = await database.queryItems({
    tableName: 'conversation',
    where: "meUserRoleId = ? and conversationID != 'C2Cadministrator'",
    args: [userRoleId],
  })
  const friends = new Set(useUserStore().friend.sids)
  return items
    .filter(({ id }) => friends.has(id))
    .map(({ conversationID, peerPid, peerUserHeadIcon, peerUserNum, peerUserRoleId, peerUserRoleName }) => ({
      peerUserId: conversationID.replace(/^C2C/, ''),
      ...{ peerPid, peerUserHeadIcon, peerUserNum, peerUserRoleId, peerUserRoleName },
    }))
}
