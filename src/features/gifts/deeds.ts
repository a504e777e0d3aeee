import { anniversaryRows } from '@/api/operations/anniversary'
import { giftRows } from '@/api/operations/gifts'
import { shopRows } from '@/api/operations/shop'
import type { Gift } from '@/api/records/gift'
import type { Item } from '@/api/records/item'
import { sendAppearanceGiftMessage, sendGiftMessage } from '@/messages/kinds/gifts/send'
import { refreshBalances } from '@/features/payment/balances'
import { events } from '@/host/events'
import { toast } from '@/host/notices'
import { createDeed, letter } from '@/messaging/deeds/deed'
import type { SendContext } from '@/messaging/send/context'
import type { GiftReceiver } from './prompts'

interface Told {
  /** Where it is told. */
  to: SendContext & { roleType?: number }
  gift: Partial<Gift> & Pick<Gift, 'giftName'>
  count: number
  /** In groups. */
  receiver?: GiftReceiver
}

/** The message may stand in a chat that isn't open. */
function tellGiven(name: string) {
  toast(`「${name}」已送出`, { ms: 3000 })
  events.emit('GIFTS_RECEIVED')
  void refreshBalances()
}

export const giveInChat = createDeed(
  'gift',
  giftRows.giveGift2025,
  ({ giftLogId, animationName }, { to, gift, count, receiver }: Told) =>
    letter(sendGiftMessage, {
      ...to,
      giftLogId,
      gift: { ...gift, animationName: animationName || gift.animationName },
      count,
      receiverInfo: receiver && {
        receiverRoleName: receiver.roleName,
        receiverRolePid: receiver.pid,
        receiverUserId: receiver.userId,
      },
    }),
  { nameOf: ({ gift }) => gift.giftName, done: (_, { gift }) => tellGiven(gift.giftName) },
)

/** To a post, a master, a bond: no message tells of it. */
export const giveGift = createDeed('gift-elsewhere', giftRows.giveGift2025, () => [], {
  nameOf: ({ name }: { name: string }) => name,
  done: (_, { name }) => tellGiven(name),
})

interface Letter {
  to: SendContext
  giftInfo: Partial<Item>
  blessings: string
}

const tellOfAppearance = (giveItemLogId: string, { to, giftInfo, blessings }: Letter) =>
  letter(sendAppearanceGiftMessage, { ...to, giftInfo, blessings, giveItemLogId })

const ending = {
  nameOf: ({ giftInfo }: Letter) => giftInfo.name ?? '',
  done: (_: unknown, { giftInfo }: Letter) => tellGiven(giftInfo.name ?? ''),
}

export const giveAppearance = createDeed('appearance-gift', shopRows.giveAppearanceGift, tellOfAppearance, ending)
export const giveFromPack = createDeed('festive-pack', anniversaryRows.useFestiveGift, tellOfAppearance, ending)
