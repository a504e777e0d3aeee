import type { Gift } from '@/api/records/gift'
import type { Agreement } from '@/base/decide-payment'
import { GIFT_TYPE, ItemType } from '@/base/enums'
import type { Asker } from '@/core/prompts/prompt'
import { buy } from '@/features/payment/buy'
import { buyItem } from '@/features/payment/deeds'
import { toast } from '@/host/notices'
import { priceOf } from './giving-rules'

/** Of a bond or an apprenticeship, into the bag: one for each `requestId`. Answers whether it was bought. */
export async function buyCard(card: Gift, requestId: string, asker?: Asker) {
  const type = card.type === GIFT_TYPE.BOND_CARD ? ItemType.RELATIONSHIP_CARD : ItemType.APPRENTICESHIP
  const pay = (agreed: Agreement) =>
    buyItem({ num: 1, itemId: card.id, type, requestId, ...agreed }, { name: card.giftName })
  const { outcome } = await buy(priceOf(card, 1, false), pay, asker)
  if (outcome === 'bought') toast('购买成功~')
  return outcome === 'bought'
}
