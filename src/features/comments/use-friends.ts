import { shallowRef } from 'vue'
import type { RoleFace } from '@/api/records/role'
import { listFriendConversationPeers } from '@/messaging/friend-peers'

export type Friend = Pick<RoleFace, 'userRoleId' | 'roleName' | 'roleHeadIcon'>

/** Whom a role may mention: those of its friends with whom it has a conversation, the latest first. */
export function useFriends() {
  /** Undefined until they are known. */
  const friends = shallowRef<Friend[]>()
  let roleId = ''
  let latest = 0

  async function load(userRoleId: string) {
    const mine = ++latest
    if (userRoleId !== roleId) friends.value = undefined
    roleId = userRoleId
    const peers = await listFriendConversationPeers(userRoleId).catch(() => [])
    if (mine !== latest) return
    friends.value = peers.map(({ peerUserRoleId, peerUserRoleName, peerUserHeadIcon }) => ({
      userRoleId: peerUserRoleId,
      roleName: peerUserRoleName,
      roleHeadIcon: peerUserHeadIcon,
    }))
  }

  return { friends, load }
}
