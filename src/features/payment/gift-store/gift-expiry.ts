import { computed, onUnmounted, ref, watch, type Ref } from 'vue'
import type { Gift } from '@/api/records/gift'
import { clockText, secondsIn } from '@/base/clock-text'
import { GIFT_TYPE } from '@/base/enums'

const SECOND = 1000
export const EXPIRED = '已过期'

/** Gifts won in tasks last for some days; on the last one the seconds are counted. */
const counts = ({ type, expireDay }: Gift) => type === GIFT_TYPE.GIFT_TASK && Boolean(expireDay?.includes(':'))

/** In set-up: how long each gift lasts, from when the list was read. `onExpired` hears once of those that end meanwhile. */
export function useGiftExpiry(gifts: Ref<Gift[]>, onExpired: () => void) {
  const readAt = ref(Date.now())
  const now = ref(Date.now())
  const left = (gift: Gift) =>
    Math.max(0, secondsIn(gift.expireDay ?? '') - Math.floor((now.value - readAt.value) / SECOND))
  const running = computed(() => gifts.value.filter(gift => counts(gift) && left(gift) > 0).length)

  watch(gifts, () => (readAt.value = now.value = Date.now()), { flush: 'sync' })
  const timer = setInterval(() => {
    const before = running.value
    if (!before) return
    now.value = Date.now()
    if (running.value < before) onExpired()
  }, SECOND)
  onUnmounted(() => clearInterval(timer))

  return {
    labelOf(gift: Gift) {
      if (gift.type !== GIFT_TYPE.GIFT_TASK || !gift.expireDay) return ''
      if (counts(gift)) return left(gift) ? `剩 ${clockText(left(gift))}` : EXPIRED
      return `剩 ${gift.expireDay.slice(0, -1)} 天`
    },
  }
}
