import { commonApi } from '@/api'
import { events } from '@/host/events'
import type { Incoming } from './incoming'

/** Somebody gave a gift that all of the app hears of. */
export async function showMarquee({ meta: { giftLogId, giftType } }: Incoming) {
  if (!giftLogId) return
  const { data } = await commonApi.queryMarqueeInfo({ giftLogId, giftType })
  if (data) events.emit('SHOW_GLOBAL_MARQUEE', data, giftType, giftLogId)
}
