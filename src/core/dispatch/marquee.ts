import { commonApi } from '@/api'
import { events } from '@/host/events'
import { signedInAccount } from '@/messaging/sync/account'
import { isOfNow, type Incoming } from './incoming'

/** Somebody gave a gift that all of the app hears of. */
export async function showMarquee(message: Incoming) {
  const { giftLogId, giftType } = message.meta
  if (!giftLogId || !isOfNow(message)) return
  const { data } = await signedInAccount().answer(commonApi.queryMarqueeInfo({ giftLogId, giftType }))
  if (data) events.emit('SHOW_GLOBAL_MARQUEE', data, Number(giftType ?? 0), String(giftLogId))
}
