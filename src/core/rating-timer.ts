import { events } from '@/host/events'
import { storage } from '@/host/storage'
import { readRatingTriggerData } from '@/stores/rating-trigger'

let timer: ReturnType<typeof setTimeout> | undefined

/** Asks for a rating once the moment's delay has passed, unless it has been answered since the start. */
export function showScoreModalTimer() {
  clearTimeout(timer)
  const trigger = readRatingTriggerData()
  if (!trigger || storage.get('scoreModalVisable')) return
  timer = setTimeout(() => events.emit('showScoreModal'), trigger.delaySeconds * 1000)
}
