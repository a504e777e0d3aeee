import { commonApi } from '@/api'
import type { Activity } from '@/api/records/message'

let day = ''
/** Of this day. */
const seen = new Set<string>()

/** Counts who has looked at an activity, for the operators: once a day. */
export function countSeen({ id, eventPageload }: Pick<Activity, 'id' | 'eventPageload'>) {
  const today = new Date().toDateString()
  if (today !== day) seen.clear()
  day = today
  if (!eventPageload || seen.has(id)) return
  seen.add(id)
  commonApi.eventInfo({ event: eventPageload }).catch(() => {})
}
