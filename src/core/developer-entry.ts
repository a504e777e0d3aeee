import { $const } from '@/base/constants'
import { pages } from '@/host/pages'

const TAPS = 8
/** In ms, between one tap and the next. */
const PAUSE = 3000

/**
 * Something that users see, and that opens the developers' page after `TAPS` quick taps, from then on after each. The
 * returned function is to be called at every tap, and answers whether the page opens. Released apps have no such page.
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
