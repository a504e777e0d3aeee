import { defineStore } from 'pinia'
import { computed, ref } from 'vue'
import type { MarqueeInfo } from '@/api/records/gift'
import './pinia'

interface MarqueeQueueEntry {
  data: MarqueeInfo
  /** Showings still to come. */
  remainingCount: number
}

/** Whoever gives hundreds at once leaves room for the others. */
const MOST_SHOWINGS = 10
const showingsOf = ({ giftCount }: MarqueeInfo) => Math.min(giftCount || 1, MOST_SHOWINGS)

/** Announcements that wait for their turn, each to be shown as often as its gift was given. */
export const useMarqueeStore = defineStore('marquee', () => {
  const queue = ref<MarqueeQueueEntry[]>([])
  const currentMarquee = computed(() => queue.value[0]?.data ?? null)
  const currentRemainingCount = computed(() => queue.value[0]?.remainingCount ?? 0)

  return {
    queue,
    hasPending: computed(() => queue.value.length > 0),
    currentMarquee,
    currentRemainingCount,
    /** Which showing of the current one is next, from 0. */
    timesIndex: computed(() =>
      currentMarquee.value ? showingsOf(currentMarquee.value) - currentRemainingCount.value : 0,
    ),
    addToQueue(data: MarqueeInfo | null | undefined, giftType = 0) {
      if (data) queue.value.push({ data: { ...data, giftType }, remainingCount: showingsOf(data) })
    },
    consumeOne() {
      const [head] = queue.value
      if (head && --head.remainingCount <= 0) queue.value.shift()
    },
    clear: () => void (queue.value = []),
  }
})
