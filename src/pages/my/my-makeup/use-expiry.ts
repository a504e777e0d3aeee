import { onUnmounted, ref, watch } from 'vue'
import { HOUR, MINUTE, SECOND } from '@/base/durations'
import { serviceTime } from '@/base/service-clock'
import { toSeconds } from '@/base/to-seconds'
import type { Thing } from '@/features/items/item-rules'

/** The back end tells the time of China, wherever the phone is. */
const endOf = (deadline: string) => toSeconds(`${deadline.replace(' ', 'T')}+08:00`)

/**
 * In set-up: counts the last hour of what is worn, and tells when it is over: `isAgain` where the back end, which is a
 * moment behind, has called it worn once more.
 */
export function useExpiry(worn: () => Thing | undefined, onExpired: (item: Thing, isAgain: boolean) => void) {
  /** Empty as long as the back end's own words will do. */
  const timeLeft = ref('')
  let timer: ReturnType<typeof setTimeout> | undefined
  const keyOf = (item?: Thing) => item?.deadlineTime && `${item.itemId} ${item.deadlineTime}`
  let over: string | undefined

  function look(item: Thing) {
    const left = (endOf(item.deadlineTime!) - serviceTime()) * SECOND
    if (left < SECOND) {
      const isAgain = keyOf(item) === over
      over = keyOf(item)
      return onExpired(item, isAgain)
    }
    const step = left < MINUTE ? SECOND : left < HOUR ? MINUTE : HOUR
    const count = Math.floor(left / step)
    timeLeft.value = step === SECOND ? `${String(count).padStart(2, '0')}秒` : step === MINUTE ? `${count}分` : ''
    // Just past the moment at which the count changes.
    timer = setTimeout(() => look(item), (left % step) + 1)
  }

  watch(
    () => keyOf(worn()),
    key => {
      clearTimeout(timer)
      timeLeft.value = ''
      if (key) look(worn()!)
    },
  )
  onUnmounted(() => clearTimeout(timer))
  return timeLeft
}
