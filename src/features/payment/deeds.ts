/*
 * Builds three purchases from exchange calls with createDeed; all share one ending, which names
 * the purchase in a toast, announces changed gifts and has balances and red dots fetched anew.
 */
import { badgeRows } from '@/api/operations/badges'
import { giftRows } from '@/api/operations/gifts'
import { shopRows } from '@/api/operations/shop'
import { refreshBagRedDots } from '@/core/unread-summary'
import { events } from '@/host/events'
import { toast } from '@/host/notices'
import { createDeed } from '@/messaging/deeds/deed'
import { refreshBalances } from './balances'

// What is bought for oneself. No message tells of it.

interface Bought {
  name?: string
}

const tellNobody = () => []
const ending = {
  nameOf: ({ name = '' }: Bought) => name,
  done(_: unknown, { name }: Bought) {
    toast(`「${name}」购买成功`, { ms: 3000 })
    events.emit('GIFT_LIST_UPDATED')
    // Neither refresh is awaited, so done returns at once and the new numbers arrive later.
    void refreshBalances()
    void refreshBagRedDots()
  },
}

export const buyItem = createDeed('item', shopRows.exchangeItem, tellNobody, ending)
export const buyGifts = createDeed('gifts', giftRows.exchangeGift, tellNobody, ending)
export const buyWall = createDeed('badge-wall', badgeRows.buyWall, tellNobody, ending)
