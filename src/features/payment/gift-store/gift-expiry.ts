import { computed, onUnmounted, ref, watch, type Ref } from 'vue'
import { clockText, secondsIn } from '@/base/clock-text'
import { SECOND } from '@/base/durations'
import { GIFT_TYPE } from '@/base/enums'

export const EXPIRED = '已过期'

interface Lasting {
  type: number
  expireDay?: string
}

/**
 * In set-up: how long each gift lasts, from when it was read. What was won in a task lasts for some days; on the last one
 * the seconds are counted. `onExpired` hears once of those that end meanwhile, `sourceOf` tells a gift's `GIFT_TYPE`.
 */
export function useGiftExpiry<Gift extends Lasting>(
  gifts: Readonly<Ref<Gift[]>>,
  onExpired: () => void,
  sourceOf: (gift: Gift) => number = ({ type }) => type,
) {
  const now = ref(Date.now())
  const readAt = new WeakMap<Gift, number>()
  const isWon = (gift: Gift) => sourceOf(gift) === GIFT_TYPE.GIFT_TASK
  const counts = (gift: Gift) => isWon(gift) && Boolean(gift.expireDay?.includes(':'))
  const left = (gift: Gift) =>
    Math.max(0, secondsIn(gift.expireDay ?? '') - Math.floor((now.value - readAt.get(gift)!) / SECOND))
  const running = computed(() => gifts.value.filter(gift => counts(gift) && left(gift) > 0).length)

  watch(
    gifts,
    all => {
      now.value = Date.now()
      for (const gift of all) if (!readAt.has(gift)) readAt.set(gift, now.value)
    },
    { flush: 'sync', immediate: true },
  )
  const timer = setInterval(() => {
    const before = running.value
    if (!before) return
    now.value = Date.now()
    if (running.value < before) onExpired()
  }, SECOND)
  onUnmounted(() => clearInterval(timer))

  return {
    /** "12:34:56" on the last day, "3天" before, "已过期" afterwards; nothing for what lasts for good. */
    timeLeftOf(gift: Gift) {
      if (!isWon(gift) || !gift.expireDay) return ''
      if (counts(gift)) return left(gift) ? clockText(left(gift)) : EXPIRED
      return `${gift.expireDay.slice(0, -1)}天`
    },
  }
}
