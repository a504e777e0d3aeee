import { onUnmounted, ref } from 'vue'
import { paddedDay } from '@/base/dates'
import { ownKey } from '@/base/storage-keys'
import { toPx } from '@/host/layout'
import { storage } from '@/host/storage'
import { useUserStore } from '@/stores/user'

/** Ten rows of the grid, in rpx. */
const FAR_DOWN = 10 * 243
const SHOWN_FOR = 10_000

/** Helps who scrolls and scrolls: once a day. */
export function useScrollTip() {
  const key = ownKey`role-choose-horizontal-division-scroll-tip-date_${useUserStore().user.id || 'guest'}`
  const showScrollTip = ref(false)
  let timer: ReturnType<typeof setTimeout> | undefined

  function hideTip() {
    clearTimeout(timer)
    showScrollTip.value = false
  }

  function onScrolledTo(top: number) {
    if (top <= toPx(FAR_DOWN)) return hideTip()
    const today = paddedDay()
    if (showScrollTip.value || storage.get(key) === today) return
    storage.set(key, today)
    showScrollTip.value = true
    timer = setTimeout(hideTip, SHOWN_FOR)
  }

  onUnmounted(hideTip)
  return { showScrollTip, hideTip, onScrolledTo }
}
