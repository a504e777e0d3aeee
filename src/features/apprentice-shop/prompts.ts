import type { Gift } from '@/api/records/gift'
import { ItemType } from '@/base/enums'
import { createPrompt, type Asker } from '@/core/prompts/prompt'

interface Shop {
  /** Offers what lies in the bag, too. */
  withBag?: boolean
}

export const apprenticeShop = createPrompt<Shop, Gift>()

/** Lets who looks for a master choose the gift that goes with the request. Answers it as an item of the bag. */
export async function openApprenticeShop(shop: Shop = {}, asker?: Asker) {
  const card = await apprenticeShop.raise(shop, asker)
  return (
    card && {
      ...card,
      type: ItemType.APPRENTICESHIP,
      imageUrl: card.icon,
      itemId: card.id,
      name: card.giftName,
      num: 1,
    }
  )
}
