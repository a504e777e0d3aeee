import { userApi } from '@/api'
import type { Gift } from '@/api/records/gift'
import { ItemType } from '@/base/enums'
import { buy } from '@/features/payment/buy'
import { toast } from '@/host/notices'
import { priceOf } from './giving-rules'

/** Into the bag. Answers whether it was bought. */
export async function buyBondCard(card: Gift) {
  const { outcome } = await buy(priceOf(card, 1, false), () =>
    userApi.exchangeItem({ num: 1, itemId: card.id, type: ItemType.RELATIONSHIP_CARD }),
  )
  if (outcome === 'bought') toast('购买成功~')
  return outcome === 'bought'
}
