import { storage } from '@/host/storage'

const KEY = 'scoreModalTriggerData'

/** A moment at which the app may ask for a rating; kept until the prompt has been answered. */
interface RatingTrigger {
  delaySeconds: number
  triggerType: number
}

export const readRatingTriggerData = (): RatingTrigger | null => storage.get(KEY) || null
export const storeRatingTriggerData = (trigger: RatingTrigger) => storage.set(KEY, trigger)
export const clearRatingTriggerData = () => storage.remove(KEY)
