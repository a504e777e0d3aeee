import dayjs from 'dayjs'
import { onUnmounted, ref, watch } from 'vue'
import { serviceTime } from '@/base/service-clock'

/** Days, hours, minutes and seconds until a time, such as "2026-01-31 12:00:00"; all 0 once it has passed. */
function timeUntil(time: string, now = serviceTime()) {
  const seconds = Math.max(0, Math.floor((dayjs(time).valueOf() / 1000 || 0) - now))
  return [seconds / 86_400, (seconds / 3600) % 24, (seconds / 60) % 60, seconds % 60].map(Math.floor)
}

/** In set-up: how long a released bond may still be restored; `time` is empty for any other. */
export function useTimeToRestore(time: () => string) {
  const left = ref(timeUntil(''))
  let timer: ReturnType<typeof setInterval> | undefined
  const stop = () => clearInterval(timer)

  watch(
    time,
    until => {
      stop()
      if (!until) return
      const look = () => void (left.value = timeUntil(until))
      look()
      timer = setInterval(look, 1000)
    },
    { immediate: true },
  )
  onUnmounted(stop)
  return left
}
