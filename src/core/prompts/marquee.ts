import type { MarqueeInfo } from '@/api/records/gift'
import { globalData } from '@/base/global-data'
import { timeout } from '@/base/timing'
import { events } from '@/host/events'
import { createPrompt, whenSignedOut } from './prompt'

const TUTORIAL = 'pages/guide/guide-welcome-new'
/** Its way out and a breath. */
const PAUSE = 1
/** Whoever gives hundreds at once leaves room for the others. */
const MOST_SHOWINGS = 10

export interface MarqueeShowing {
  info: MarqueeInfo
  /** Announcements come as often as what they tell of was given: which time this is, from 0. */
  timesIndex: number
}

export const marquee = createPrompt<MarqueeShowing>({ waits: true, fits: route => route !== TUTORIAL })

let queue: MarqueeInfo[] = []
let isPlaying = false

/** One after another; what a page has not shown the next one does. */
async function play() {
  if (isPlaying) return
  isPlaying = true
  while (queue[0]) {
    const info = queue[0]
    const showings = Math.min(info.giftCount || 1, MOST_SHOWINGS)
    for (let timesIndex = 0; timesIndex < showings && queue[0] === info; timesIndex++) {
      await marquee.raise({ info, timesIndex })
      await timeout(PAUSE)
    }
    queue = queue.filter(waiting => waiting !== info)
  }
  isPlaying = false
}

events.on('SHOW_GLOBAL_MARQUEE', (info, giftType) => {
  if (globalData.isNewUser || !info || !marquee.hasPage()) return
  queue.push({ ...info, giftType: Number(giftType ?? 0) })
  void play()
})

whenSignedOut(() => void (queue = []))
