import { toast } from '@/host/notices'
import type { Thing } from './item-rules'

/** The card before or after this one; at either end the user is told so. */
export function neighbourOf(card: Thing, among: Thing[], by: 1 | -1) {
  const position = among.findIndex(({ itemId }) => itemId === card.itemId)
  const next = among[position + by]
  if (!next) toast(by > 0 ? '已经是最后一张了' : '已经是第一张了')
  return next
}
