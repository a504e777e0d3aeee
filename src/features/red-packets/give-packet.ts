import type { UserRole } from '@/api/records/role'
import { pages } from '@/host/pages'
import type { RoleRef } from '@/messages/roles'

/** Leads to where a packet is filled in, for one role or for a group. `packetType`: a `RedPacketType`. */
export function givePacket(
  packetType: -1 | 1 | 3,
  { id, roleHeadIcon, roleName, pid }: Pick<UserRole, 'id' | 'roleHeadIcon' | 'roleName' | 'pid'>,
  { group, peer }: { group?: { id: string }; peer?: { role: RoleRef; userId: string } },
) {
  const to = group ? { sid: group.id } : { peerRole: peer?.role, peerUserId: peer?.userId }
  return pages.open('pages/red-packet/send-red-packet', {
    packetType,
    merole: { id, roleHeadIcon, roleName, pid },
    ...to,
  })
}
