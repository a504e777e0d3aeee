import { redPacketRows } from '@/api/operations/red-packets'
import type { SentRedPacket } from '@/api/records/red-packet'
import type { ExclusiveReceiver } from '@/core/queries'
import { refreshBalances } from '@/features/payment/balances'
import { toast } from '@/host/notices'
import { sendRedPacketMessage } from '@/messages/kinds/red-packets/send'
import { createDeed, letter } from '@/messaging/deeds/deed'
import type { SendContext } from '@/messaging/send/context'

interface Told {
  to: SendContext & { roleType?: number }
  bless: string
  /** In groups: who alone may open it. */
  receiver?: ExclusiveReceiver
}

const tell = ({ redPacketId }: SentRedPacket, { to, ...packet }: Told) =>
  letter(sendRedPacketMessage, { ...to, ...packet, redPacketId: String(redPacketId) })

const ending = {
  nameOf: () => '红包',
  done() {
    toast('红包发送成功')
    void refreshBalances()
  },
}

export const givePacketToRole = createDeed('red-packet', redPacketRows.redPacketSendSingle, tell, ending)
export const givePacketToGroup = createDeed('group-red-packet', redPacketRows.redPacketSendGroup, tell, ending)
