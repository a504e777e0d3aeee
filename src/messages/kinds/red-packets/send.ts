import { session } from '@/api/session'
import { CustomMessageType as Kind } from '@/base/enums'
import { custom } from '@/messaging/send/draft'
import { createSender } from '@/messaging/send/sender'
import type { RedPacketExtra } from '.'

type Receiver = Required<Pick<RedPacketExtra, Extract<keyof RedPacketExtra, `designated${string}`>>>

/** Tells of a packet that is paid for. After a failure call it again with the same packet: it can't arrive twice. */
export const sendRedPacketMessage = createSender<{
  redPacketId: string
  bless?: string
  /** In groups: the one member who may claim it. */
  receiver?: Receiver
}>(({ redPacketId, bless = '', receiver, group }) => {
  const packet: RedPacketExtra = { redPacketId, bless, ...(receiver && { isExclusive: true, ...receiver }) }
  return {
    ...custom('red_packet', group ? '红包' : '送给你 [红包]'),
    ID: `red_packet_${redPacketId}`,
    kind: receiver ? Kind.RED_PACKET_CUSTOM : Kind.RED_PACKET,
    extra: JSON.stringify(packet),
    // Claims are told to this account.
    fields: { fromUserId: session.userId() },
    push: ({ sender, group }) =>
      group === undefined
        ? { title: sender, description: '送给你 [红包]' }
        : { title: group, description: `${sender} : [红包]` },
    failure: '',
  }
})
