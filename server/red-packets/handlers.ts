/*
 * Lets a role give red packets, claim them and look into them, to one other role or within a
 * group. The handlers decide who may do what and then leave the money to `giveRedPacket` and
 * `claimRedPacket`; these throw a `Refusal` when the amount, the number of shares or the state of
 * the packet does not allow it. Each check stands before the step that moves money, and a claim is
 * told to others only after it has succeeded. Packets of a group and packets for one role are kept
 * apart by `groupId`, which each claim and the single details test.
 */
import { redPacketRows } from '@/api/operations/red-packets'
import { CustomMessageType, RedPacketType } from '@/base/enums'
import { numberIn, text, textUpTo, whole } from '../arguments'
import { roleFields } from '../messages/between-roles'
import { dateText } from '../date-text'
import { checkMaySpeakIn, groupFor } from '../groups/members'
import { member } from '../groups/groups'
import { answer, Refusal } from '../handler'
import type { Call } from '../handler'
import { levelAt } from '../roles/levels'
import { notifyRoles } from '../messages/notices-between-roles'
import { claimRedPacket, giveRedPacket, redPacket, SMALLEST, statusOf, type RedPacket } from './red-packets'
import { checkNotShielded } from '../friends/shields'
import { checkMayReach, checkMayReachGroup, mayReach } from '../friends/teens'
import { checkMaySpeak } from '../moderation/mutes'
import { userRoleRow } from '../roles/user-roles'
import { count, countBetween } from '../tasks/progress'

/** Anything but a whole number is refused: a corrected one would give what nobody asked for. */
function numberOf(value: unknown, name: string) {
  const number = numberIn(value)
  // This turns away 1.9, and also 1e300, which is whole but too large to be exact. Zero and
  // negative numbers pass; `giveRedPacket` has the bounds for those.
  if (!Number.isSafeInteger(number)) throw new Refusal(`${name}有误`)
  return number
}

/**
 * A blessing that comes out empty is replaced by the usual wish.
 */
const blessing = (bless: unknown) => textUpTo(14, bless, '祝福语') || '恭喜发财'

const face = ({ database }: Call, userRoleId: string) => {
  // The role has to exist: the result is taken apart without a test.
  const { id, name, roleHeadIcon, pid } = userRoleRow(database, userRoleId)!
  return { userRoleId: id, roleName: name, roleHeadIcon, pid }
}

interface Claim {
  userRoleId: string
  amount: number
  createdAt: number
}

/** Whoever calls it looks whom the packet is for. */
const packetBy = ({ database, checked }: Call, id: unknown) => {
  checked(id)
  return redPacket(database, text(id))
}

/**
 * In the order in which they were made; `rowid` decides between two of the same millisecond.
 */
const claimsOf = ({ database }: Call, { id }: RedPacket) =>
  database.all<Claim>('select * from redPacketClaims where redPacketId = ? order by createdAt, rowid', id)

const overview = (call: Call, packet: RedPacket) => ({
  ...face(call, packet.userRoleId),
  bless: packet.bless,
  totalAmount: packet.totalAmount,
  receiveNum: packet.claims,
  status: statusOf(packet),
})

/** Tells of a claim, in the claimer's name: the giver, or the whole group. */
function tell(call: Call, { id, userRoleId, groupId, subType }: RedPacket) {
  const { database, messaging, account, roleId } = call
  const giver = userRoleRow(database, userRoleId)!
  const isExclusive = subType === RedPacketType.GROUP_EXCLUSIVE
  const kind = isExclusive ? CustomMessageType.EXCLUSIVE_RED_PACKET_RECEIVE : CustomMessageType.RED_PACKET_RECEIVED
  const extra = {
    redPacketId: id,
    redToUserId: account.id,
    redSendUserId: giver.userId,
    redSendRoleName: giver.name,
    redSendPid: giver.pid,
  }
  const text = '领取了红包'
  // Here "to" follows the message, which goes from the claimer to the giver. In `extra` it follows
  // the money, so `redToUserId` is the claimer and `redSendUserId` the giver.
  const fields = { fromUserId: account.id, toUserId: giver.userId }
  if (!groupId) return void notifyRoles(call, { from: roleId, to: userRoleId, kind, text, extra, fields })
  const roles = { ...roleFields('from', userRoleRow(database, roleId)!), ...roleFields('to', giver) }
  // `extra` becomes a JSON text inside the custom data, so whoever reads it has to parse it
  // separately.
  const customData = { imMsgZovType: kind, ...roles, ...fields, groupId, extra: JSON.stringify(extra) }
  messaging.sendAs(account.id, { groupID: groupId, text, customData })
}

export const giving = answer(redPacketRows, {
  redPacketConfig: () => ({ lowAmount: SMALLEST }),

  redPacketSendSingle({ totalAmount, bless, toUserRoleId }, call) {
    const { database, roleId } = call
    const receiver = userRoleRow(database, text(toUserRoleId))
    // A hidden role gets the same answer as one that does not exist.
    if (!receiver || receiver.isHide) throw new Refusal('该角色不存在')
    if (receiver.id === roleId) throw new Refusal('不能给自己发红包')
    checkNotShielded(database, roleId, receiver.id, '发红包')
    checkMaySpeak(database, roleId) // nobody would get the message that brings it
    countBetween(call, roleId, receiver.id, 'redPacket')
    return giveRedPacket(call, {
      userRoleId: roleId,
      toUserRoleId: receiver.id,
      subType: RedPacketType.SINGLE,
      totalAmount: numberOf(totalAmount, '红包金额'),
      totalNum: 1,
      bless: blessing(bless),
    })
  },

  redPacketSendGroup(args, call) {
    const { database, roleId } = call
    const { id: groupId } = groupFor(call, args.groupId)
    checkMaySpeakIn(database, groupId, roleId)
    // Any other `subType` makes a lucky packet, for which a `toUserRoleId` that came along is
    // ignored.
    const isExclusive = whole(args.subType) === RedPacketType.GROUP_EXCLUSIVE
    const toUserRoleId = isExclusive ? text(args.toUserRoleId) : null
    // For a lucky packet the left side is null, so this and the next two checks concern exclusive
    // ones alone.
    if (toUserRoleId === roleId) throw new Refusal('不能给自己发红包')
    if (toUserRoleId !== null && !member(database, groupId, toUserRoleId)) throw new Refusal('该角色不在群聊中')
    if (toUserRoleId !== null) checkNotShielded(database, roleId, toUserRoleId, '发红包')
    if (toUserRoleId === null) count(call, roleId, 'redPacket')
    else countBetween(call, roleId, toUserRoleId, 'redPacket')
    // An exclusive packet has one share whatever number was sent; a lucky one without a number
    // gets one as well.
    return giveRedPacket(call, {
      userRoleId: roleId,
      groupId,
      toUserRoleId,
      subType: isExclusive ? RedPacketType.GROUP_EXCLUSIVE : RedPacketType.GROUP_LUCKY,
      totalAmount: numberOf(args.totalAmount, '红包金额'),
      totalNum: isExclusive ? 1 : numberOf(args.totalNum ?? 1, '红包个数'),
      grabRedRoleLevel: whole(args.grabRedRoleLevel, 0, 0, 40),
      bless: blessing(args.bless),
    })
  },
})

export const claiming = answer(redPacketRows, {
  redPacketReceiveSingle({ redPacketId }, call) {
    const { database, roleId } = call
    const packet = packetBy(call, redPacketId)
    // A group packet is refused here even to the role it is meant for, since the level and
    // membership checks are in `redPacketReceiveGroup`.
    if (packet.groupId || packet.toUserRoleId !== roleId) throw new Refusal('这个红包不是给你的')
    checkMayReach(database, roleId, packet.userRoleId)
    const claim = claimRedPacket(database, packet.id, roleId)
    // A refused claim has thrown by now, so a second try sends no second message.
    tell(call, packet)
    return claim
  },

  redPacketReceiveGroup({ redPacketId }, call) {
    const { database, roleId } = call
    const packet = packetBy(call, redPacketId)
    if (!packet.groupId) throw new Refusal('该红包不存在')
    groupFor(call, packet.groupId)
    // Only an exclusive packet names a receiver; with null the packet is open to whoever passes
    // the other checks.
    if (packet.toUserRoleId && packet.toUserRoleId !== roleId) throw new Refusal('这个红包不是给你的')
    // Reaching the level is enough: with a bound of 10, level 10 may claim and level 9 may not.
    if (levelAt(userRoleRow(database, roleId)!.experience) < packet.grabRedRoleLevel) {
      throw new Refusal(`角色等级达到${packet.grabRedRoleLevel}级才能领取`)
    }
    checkMayReachGroup(database, roleId, packet.groupId) // all there read who has taken it
    const claim = claimRedPacket(database, packet.id, roleId)
    tell(call, packet)
    return claim
  },
})

export const details = answer(redPacketRows, {
  redPacketdetailSingle({ redPacketId }, call) {
    const packet = packetBy(call, redPacketId)
    // Outsiders get the words used for an unknown id, and so does anybody who asks for a group
    // packet this way.
    if (packet.groupId || ![packet.userRoleId, packet.toUserRoleId].includes(call.roleId))
      throw new Refusal('该红包不存在')
    // Undefined as long as nobody has claimed; `receiveTime` is then an empty text.
    const [claim] = claimsOf(call, packet)
    const receiver = face(call, packet.toUserRoleId!)
    // `bless` has to come after the spread to replace the one from `overview`: it is blank for a
    // reader who may not reach the giver.
    return {
      ...overview(call, packet),
      bless: mayReach(call.database, call.roleId, packet.userRoleId) ? packet.bless : '',
      receiveUserRoleId: receiver.userRoleId,
      receiveRoleHeadIcon: receiver.roleHeadIcon,
      receiveRoleName: receiver.roleName,
      receivePid: receiver.pid,
      receiveTime: claim ? dateText(claim.createdAt) : '',
    }
  },

  redPacketdetailGroup({ redPacketId }, call) {
    const packet = packetBy(call, redPacketId)
    groupFor(call, packet.groupId)
    return {
      ...overview(call, packet),
      receiveAmount: packet.claimed,
      totalNum: packet.totalNum,
      receiveDetailList: claimsOf(call, packet).map(({ userRoleId, amount, createdAt }) => ({
        ...face(call, userRoleId),
        redAmount: amount,
        receiveTime: dateText(createdAt),
        currentUserRole: userRoleId === call.roleId,
      })),
    }
  },
})
