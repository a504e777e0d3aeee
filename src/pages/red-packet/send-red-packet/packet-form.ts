import type { ExclusiveReceiver } from '@/core/queries'
import { RedPacketType } from '@/base/enums'

export const LONGEST_BLESSING = 14

/** What the user fills in; numbers as they are typed. */
export interface PacketForm {
  totalAmount: string
  bless: string
  /** These two for a packet that a group shares: into how many parts, and from which role level on. */
  totalNum: string
  grabRedRoleLevel: string
  /** Who alone may open it in a group. */
  receiver?: ExclusiveReceiver
}

export const emptyForm = (): PacketForm => ({ totalAmount: '', bless: '', totalNum: '', grabRedRoleLevel: '' })

/** What is known of the place: the smallest amount, and how many members the group has. */
interface Place {
  least: number
  members?: number
}

/** Why a packet can't be sent as it is filled in; empty when it can. The balance is asked later. */
export function refusalOf(packetType: number, form: PacketForm, { least, members = Infinity }: Place) {
  const [amount, count] = [Number(form.totalAmount), Number(form.totalNum)]
  if (!amount) return '金额不能为空或者为零'
  if (packetType === RedPacketType.GROUP_EXCLUSIVE && !form.receiver) return '请选择发送对象'
  if (packetType === RedPacketType.GROUP_LUCKY) {
    if (!count) return '红包个数不能为空或者为零'
    if (count > amount) return '红包个数不能超过总金额'
    if (count > members) return '红包个数不能超过群总人数'
  }
  return amount < least ? `红包金额不能少于${least}星钻` : ''
}
