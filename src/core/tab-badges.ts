import { watch } from 'vue'
import { onShow } from '@/host/pages'
import { tabBar } from '@/host/tab-bar'
import { useRedDotStore } from '@/stores/red-dots'

const CHAT = 0
const PLANET = 1
const MY = 3
/** A burst of changes makes one update. */
const WAIT = 500

const waiting = new Map<number, ReturnType<typeof setTimeout>>()

const badgeText = (count: number) => (count > 99 ? '99+' : String(count))

function draw(index: number, isDue: boolean) {
  tabBar.clearBadge(index)
  if (!isDue) return
  const { ofChats, kuolieChatUnread, followerUnreadCount } = useRedDotStore()
  const count = [ofChats, 0, kuolieChatUnread, followerUnreadCount][index] ?? 0
  if (index === MY && !count) tabBar.setDot(index)
  else tabBar.setBadge(index, badgeText(count))
}

/** Shows what waits behind a tab: a number, or on my home a plain dot where only the followers are counted. */
export function setTabBadge(index: number, isDue: boolean, immediate = false) {
  clearTimeout(waiting.get(index))
  waiting.delete(index)
  if (immediate) return draw(index, isDue)
  const timer = setTimeout(() => {
    waiting.delete(index)
    draw(index, isDue)
  }, WAIT)
  waiting.set(index, timer)
}

export function refreshTabBadges() {
  const redDots = useRedDotStore()
  setTabBadge(CHAT, redDots.ofChats > 0)
  setTabBadge(PLANET, false)
  setTabBadge(MY, redDots.ofMine > 0)
}

/** In the set-up of a tab page. */
export const refreshTabBadgesOnShow = () => onShow(refreshTabBadges)

let stopRunning: (() => void) | undefined

/** Keeps the badges in step with the red dots. Returns what ends it; a second start joins the first. */
export function startTabBadges() {
  if (stopRunning) {
    refreshTabBadges()
    return stopRunning
  }
  const redDots = useRedDotStore()
  const watchers = [
    watch(
      () => redDots.ofChats,
      count => setTabBadge(CHAT, count > 0),
      { immediate: true },
    ),
    watch([() => redDots.ofMine, () => redDots.followerUnreadCount], ([count]) => setTabBadge(MY, count > 0, true), {
      immediate: true,
    }),
  ]
  return (stopRunning = () => {
    watchers.forEach(stop => stop())
    stopRunning = undefined
  })
}
