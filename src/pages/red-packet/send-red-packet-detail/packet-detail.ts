import { chatApi } from '@/api'
import type { RedPacketClaim, SingleRedPacket } from '@/api/records/red-packet'
import type { RoleFace } from '@/api/records/role'
import { sameId } from '@/base/ids'
import { PacketStatus, packetStatus } from '@/features/red-packets/packet-state'

/** A packet, to one role or to a group, as its page shows it to the role that looks. */
interface PacketDetail {
  sender: RoleFace
  bless: string
  /** "2/5个" and what is left to say of the money. */
  claimed: string
  claims: RedPacketClaim[]
  /** What the viewer has got. */
  gained?: number
  /** Why the viewer has got nothing, or what has become of a packet of their own. */
  result?: string
}

const { OPEN, EXPIRED, CLAIMED } = PacketStatus

interface Sums {
  status: number
  receiveNum: number
  totalNum: number
  receiveAmount: number
  totalAmount: number
}

const told = ({ status, receiveNum, totalNum, receiveAmount, totalAmount }: Sums, isShared: boolean) => {
  const money =
    status === EXPIRED
      ? `${totalAmount - receiveAmount}星钻已原路退回`
      : `共${isShared ? `${receiveAmount}/` : ''}${totalAmount}星钻`
  return `已领取${receiveNum}/${totalNum}个，${money}`
}

const claimOf = (packet: SingleRedPacket, viewer: string): RedPacketClaim => ({
  userRoleId: packet.receiveUserRoleId,
  roleHeadIcon: packet.receiveRoleHeadIcon,
  roleName: packet.receiveRoleName,
  pid: packet.receivePid,
  redAmount: packet.totalAmount,
  receiveTime: packet.receiveTime,
  currentUserRole: sameId(packet.receiveUserRoleId, viewer),
})

export function singleDetail(packet: SingleRedPacket, viewer: string): PacketDetail {
  const { receiveNum, totalAmount, bless } = packet
  const status = packetStatus(packet)
  const isSender = sameId(packet.userRoleId, viewer)
  const isClaimed = status === CLAIMED
  const sums = { status, receiveNum, totalNum: 1, receiveAmount: isClaimed ? totalAmount : 0, totalAmount }
  return {
    sender: packet,
    bless,
    claimed: told(sums, false),
    claims: isClaimed ? [claimOf(packet, viewer)] : [],
    gained: isClaimed && !isSender ? totalAmount : undefined,
    result: { [OPEN]: undefined, [EXPIRED]: '红包已过期~', [CLAIMED]: isSender ? '对方已领取' : undefined }[status],
  }
}

type Group = Awaited<ReturnType<typeof chatApi.redPacketdetailGroup>>['data']

export function groupDetail(packet: Group, viewer: string): PacketDetail {
  const status = packetStatus(packet)
  const own = packet.receiveDetailList.find(({ userRoleId }) => sameId(userRoleId, viewer))
  return {
    sender: packet,
    bless: packet.bless,
    claimed: told({ ...packet, status }, true),
    claims: packet.receiveDetailList,
    gained: own && (own.redAmount ?? 0),
    result: own ? undefined : { [OPEN]: undefined, [EXPIRED]: '红包已过期~', [CLAIMED]: '红包已经领完了~' }[status],
  }
}

export async function readPacket(isShared: boolean, packet: { redPacketId: string; userRoleId: string }) {
  return isShared
    ? groupDetail((await chatApi.redPacketdetailGroup(packet)).data, packet.userRoleId)
    : singleDetail((await chatApi.redPacketdetailSingle(packet)).data, packet.userRoleId)
}
