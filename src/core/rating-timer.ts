import { userApi } from '@/api'
import { singleFlight } from '@/base/single-flight'
import { events } from '@/host/events'
import { storage } from '@/host/storage'
import { readRatingTriggerData, storeRatingTriggerData } from '@/stores/rating-trigger'
import { useUserStore } from '@/stores/user'

let timer: ReturnType<typeof setTimeout> | undefined

/** Asks for a rating once the moment's delay has passed, unless it has been answered since the start. */
export function showScoreModalTimer() {
  clearTimeout(timer)
  const trigger = readRatingTriggerData()
  if (!trigger || storage.get('scoreModalVisable')) return
  // A sign-out meanwhile forgets the moment.
  timer = setTimeout(() => readRatingTriggerData() && events.emit('showScoreModal'), trigger.delaySeconds * 1000)
}

/**
 * Asks the back end whether the prompt may follow this moment. One prompt at a time is on its way. Nobody waits for it: a
 * question that fails is dropped, and the next moment asks again.
 */
export async function checkRatingTrigger(triggerType: unknown) {
  if (readRatingTriggerData()) return
  const userRoleId = useUserStore().userRole.id
  const ask = () => userApi.checkTriggeSecure({ userRoleId, triggerType })
  const data = (await singleFlight('ratingTrigger', ask).catch(() => undefined))?.data
  if (!data?.canShow || readRatingTriggerData()) return
  storeRatingTriggerData({ delaySeconds: data.delaySeconds, triggerType: Number(triggerType) })
  events.emit('showScoreModalTimer')
}
