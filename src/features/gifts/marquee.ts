import type { MarqueeInfo } from '@/api/records/gift'
import { globalData } from '@/base/global-data'
import { timeout } from '@/base/timing'
import { events } from '@/host/events'
import { useMarqueeStore } from '@/stores/marquee'
import { createPrompt } from '@/core/prompts/prompt'
import { whenSignedOut } from '@/core/session'

const TUTORIAL = 'pages/guide/guide-welcome-new'
/** Its way out and a breath. */
const PAUSE = 1

interface MarqueeShowing {
  info: MarqueeInfo
  /** Announcements come as often as what they tell of was given: which time this is, from 0. */
  timesIndex: number
}

export const marquee = createPrompt<MarqueeShowing>({
  turn: 'announcement',
  waits: true,
  fits: route => route !== TUTORIAL,
})

let isPlaying = false

/** One after another; what a page has not shown the next one does. */
async function play() {
  if (isPlaying) return
  isPlaying = true
  const store = useMarqueeStore()
  while (store.currentMarquee) {
    const showing = { info: store.currentMarquee, timesIndex: store.timesIndex }
    store.consumeOne()
    await marquee.raise(showing)
    await timeout(PAUSE)
  }
  isPlaying = false
}

events.on('SHOW_GLOBAL_MARQUEE', (info, giftType) => {
  if (globalData.isNewUser || !info || !marquee.hasPage()) return
  useMarqueeStore().addToQueue(info, giftType)
  void play()
})

whenSignedOut(() => useMarqueeStore().clear())
