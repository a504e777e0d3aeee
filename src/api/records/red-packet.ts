import type { RoleFace } from './role'

export interface SentRedPacket {
  redPacketId: string
  usableStar: number
}

export interface ReceivedRedPacket {
  usableStar: number
  /** 2: the packet is now closed. */
  status: number
}

interface RedPacket extends RoleFace {
  bless: string
  totalAmount: number
  receiveNum: number
  /** 2 closed. */
  status: number
}

export interface SingleRedPacket extends RedPacket {
  receiveUserRoleId: string
  receiveRoleHeadIcon: string
  receiveRoleName: string
  receivePid: string
  receiveTime: string
}

export interface GroupRedPacket extends RedPacket {
  receiveAmount: number
  totalNum: number
  receiveDetailList: RedPacketClaim[]
}

export interface RedPacketClaim extends RoleFace {
  redAmount: number
  receiveTime: string
  currentUserRole: boolean
}

export interface RedPacketLog {
  id: string
  roleName: string
  pid: string
  /** A `RedPacketType`. */
  subType: number
  redAmount: number
  optTime: string
  receiveNum: number
  totalNum: number
  toRoleName: string
  toPid: string
}
