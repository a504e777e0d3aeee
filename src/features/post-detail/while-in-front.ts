import { onUnmounted } from 'vue'
import { network } from '@/host/app'
import { onHide, onShow } from '@/host/pages'

const EVERY = 20_000

/** Calls `renew` when the user comes back to the page, and now and then while it is in front. */
export function whileInFront(renew: () => unknown) {
  let timer: ReturnType<typeof setInterval> | undefined
  let hasLeft = false
  onShow(() => {
    if (hasLeft) void renew()
    clearInterval(timer)
    timer = setInterval(() => network.isConnected && renew(), EVERY)
  })
  onHide(() => {
    hasLeft = true
    clearInterval(timer)
  })
  onUnmounted(() => clearInterval(timer))
}
