import { onUnmounted, ref, watch } from 'vue'
import { HOUR, MINUTE, SECOND } from '@/base/durations'
import { serviceTime } from '@/base/service-clock'
import { toSeconds } from '@/base/to-seconds'
import type { Thing } from '@/features/items/item-rules'

/** The back end tells the time of China, wherever the phone is. */
const endOf = (deadline: string) => toSeconds(`${deadline.replace(' ', 'T')}+08:00`)

/** In set-up: counts the last hour of what is worn, and tells once when it is over. */
export function useExpiry(worn: () => Thing | undefined, onExpired: (item: Thing) => void) {
  /** Empty as long as the back end's own words will do. */
  const timeLeft = ref('')
  let timer: ReturnType<typeof setTimeout> | undefined

  function look(item: Thing) {
    const left = (endOf(item.deadlineTime!) - serviceTime()) * SECOND
    if (left < SECOND) return onExpired(item)
    const step = left < MINUTE ? SECOND : left < HOUR ? MINUTE : HOUR
    const count = Math.floor(left / step)
    timeLeft.value = step === SECOND ? `${String(count).padStart(2, '0')}秒` : step === MINUTE ? `${count}分` : ''
    // Just past the moment at which the count changes.
    timer = setTimeout(() => look(item), (left % step) + 1)
  }

  watch(
    () => worn()?.deadlineTime && `${worn()!.itemId} ${worn()!.deadlineTime}`,
    key => {
      clearTimeout(timer)
      timeLeft.value = ''
      if (key) look(worn()!)
    },
  )
  onUnmounted(() => clearTimeout(timer))
  return timeLeft
}
