import type { Gift } from '@/api/records/gift'
import { GIFT_TYPE, ItemType } from '@/base/enums'
import { buy } from '@/features/payment/buy'
import { buyItem } from '@/features/payment/deeds'
import { toast } from '@/host/notices'
import { priceOf } from './giving-rules'

/** Of a bond or an apprenticeship, into the bag: one for each `requestId`. Answers whether it was bought. */
export async function buyCard(card: Gift, requestId: string) {
  const type = card.type === GIFT_TYPE.BOND_CARD ? ItemType.RELATIONSHIP_CARD : ItemType.APPRENTICESHIP
  const { outcome } = await buy(priceOf(card, 1, false), agreed =>
    buyItem({ num: 1, itemId: card.id, type, requestId, ...agreed }, { name: card.giftName }),
  )
  if (outcome === 'bought') toast('购买成功~')
  return outcome === 'bought'
}
