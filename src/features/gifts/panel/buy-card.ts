import { userApi } from '@/api'
import type { Gift } from '@/api/records/gift'
import { GIFT_TYPE, ItemType } from '@/base/enums'
import { buy } from '@/features/payment/buy'
import { toast } from '@/host/notices'
import { priceOf } from './giving-rules'

/** Of a bond or an apprenticeship, into the bag. Answers whether it was bought. */
export async function buyCard(card: Gift) {
  const type = card.type === GIFT_TYPE.BOND_CARD ? ItemType.RELATIONSHIP_CARD : ItemType.APPRENTICESHIP
  const { outcome } = await buy(priceOf(card, 1, false), agreed =>
    userApi.exchangeItem({ num: 1, itemId: card.id, type, ...agreed }),
  )
  if (outcome === 'bought') toast('购买成功~')
  return outcome === 'bought'
}
