import { RedPacketType, type CustomMessageType as Kind } from '@/base/enums'
import { text } from '../../arguments'
import { redPacket as packetOf, Status, statusOf } from '../../red-packets/red-packets'
import { userRoleRow } from '../../roles/user-roles'
import type { Card } from '../card'

/** One for all and one for a single member of a group alike. */
export const redPacket: Card<typeof Kind.RED_PACKET | typeof Kind.RED_PACKET_CUSTOM> = {
  between: 'anybody',
  tell({ redPacketId }, { role, receiver, to, inGroup }, database) {
    const { userRoleId, toUserRoleId, groupId, bless, subType } = packetOf(database, text(redPacketId))
    const isHere = inGroup ? groupId === to : !groupId && toUserRoleId === receiver
    if (userRoleId !== role || !isHere) return undefined
    const only = subType === RedPacketType.GROUP_EXCLUSIVE && userRoleRow(database, toUserRoleId)
    return {
      bless,
      ...(only && {
        isExclusive: true,
        designatedUserRoleId: only.id,
        designatedUserId: only.userId,
        designatedUserRoleName: only.name,
        designatedUserRoleAvatar: only.roleHeadIcon,
        designatedUserPid: only.pid,
      }),
    }
  },
  once: ({ redPacketId }) => [redPacketId],
  state({ redPacketId }, database) {
    const packet = packetOf(database, text(redPacketId))
    if (statusOf(packet) !== Status.CLOSED) return {}
    return { isClaimed: true, ...(packet.returnedAt && { isExpired: true }) }
  },
}
