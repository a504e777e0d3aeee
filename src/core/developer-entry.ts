import { $const } from '@/base/constants'
import { pages } from '@/host/pages'

const TAPS = 8
/** In ms, between one tap and the next. */
const PAUSE = 3000

/**
 * The developers' page lies behind so many taps on something that users see, and then behind one. Call it once for what
 * is tapped; the answer takes a tap, and tells whether that has opened the page. Released apps have no such page.
 */
export function createDeveloperEntry() {
  let taps = 0
  let last = -Infinity
  let isKnown = false

  return function tap() {
    if ($const.env === 'prod') return false
    const now = performance.now()
    taps = now - last < PAUSE ? taps + 1 : 1
    last = now
    isKnown ||= taps === TAPS
    if (isKnown) void pages.open('pages/common/debug')
    return isKnown
  }
}
