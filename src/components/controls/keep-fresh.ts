import { onUnmounted } from 'vue'
import { quietly } from '@/api/quietly'
import type { AppEvents } from '@/base/app-events'
import { onNewDay } from '@/base/readable-time'
import { network } from '@/host/app'
import { listen } from '@/host/events'
import { onHide, onShow, whenShown } from '@/host/pages'

const EVERY = 20_000 // ms

/**
 * In set-up: calls `renew` whenever what the page shows may be outdated: on these events, on another day, once the
 * network is back, when the user comes back to the page or the app, when they were refused something there, and now and
 * then while they look at it. The user isn't told, and when it fails the page stays as it is.
 */
export function keepFresh(renew: () => unknown, renewOn: readonly (keyof AppEvents)[] = []) {
  let timer: ReturnType<typeof setInterval> | undefined
  let latest = Date.now()
  let isAway = false

  function run() {
    if (!network.isConnected) return
    latest = Date.now()
    void quietly(renew)
  }

  function watchOver() {
    clearInterval(timer)
    timer = setInterval(run, EVERY)
  }
  void whenShown().then(watchOver)
  onShow(() => {
    // A page may have been set up long before anybody sees it.
    if (isAway || Date.now() - latest > EVERY) run()
    isAway = false
    watchOver()
  })
  onHide(() => {
    isAway = true
    clearInterval(timer)
  })
  for (const name of renewOn) listen(name, run)
  listen('CALL_REFUSED', () => isAway || run())
  onNewDay(run)
  const stopListening = network.onChange(run)
  onUnmounted(() => {
    stopListening()
    clearInterval(timer)
  })
}
