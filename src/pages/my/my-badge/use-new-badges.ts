import { onUnmounted, ref, shallowRef } from 'vue'
import { badgeApi } from '@/api'
import type { Badge } from '@/api/records/badge'
import { onShow } from '@/host/pages'

/** In ms, between two of them. */
const GAP = 300

/** In set-up of the page that congratulates: each new badge is shown once, one after the other. */
export function useNewBadges() {
  const waiting: Badge[] = []
  const shown = shallowRef<Badge>()
  const isOpen = ref(false)
  /** Those of the latest visit that their player hasn't looked at. */
  const news = ref(new Set<string>())
  let isAsking = false
  let gap: ReturnType<typeof setTimeout> | undefined

  function showNext() {
    const next = waiting.shift()
    if (next) shown.value = next
    isOpen.value = Boolean(next)
  }

  function close() {
    isOpen.value = false
    clearTimeout(gap)
    gap = setTimeout(showNext, GAP)
  }

  async function ask() {
    if (isAsking || isOpen.value || waiting.length) return
    isAsking = true
    try {
      const { data } = await badgeApi.getBadgePopUpList()
      waiting.push(...(data.dataList ?? []))
      news.value = new Set(waiting.flatMap(({ badgeId }) => badgeId || []))
      showNext()
    } catch {
      // They are asked for when the page shows again.
    } finally {
      isAsking = false
    }
  }
  onShow(ask)
  onUnmounted(() => clearTimeout(gap))

  const seen = (ids: string[]) => ids.forEach(id => news.value.delete(id))
  return { shown, isOpen, news, seen, close }
}
