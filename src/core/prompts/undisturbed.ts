import { keyboard } from '@/host/keyboard'
import { isAnySeen } from '@/host/layout'
import { isNoticeOpen } from '@/host/notices'
import { sinceTap } from '@/host/taps'
import type { Prompt } from './prompt'

/** In ms: by then a tap has been answered, and who tapped has seen how. */
const ANSWERED = 1000
/** In ms: by then the user has done what they opened the page for, or reads. */
const AT_REST = 5000

/** What comes by itself, the weightiest first, and how long after the last tap. */
const turns = {
  update: ANSWERED,
  welcome: ANSWERED,
  application: ANSWERED,
  gain: ANSWERED,
  achievement: ANSWERED,
  guide: ANSWERED, // of a page, which shows whoever is new about
  match: AT_REST,
  rating: AT_REST,
  hint: ANSWERED,
  announcement: ANSWERED,
}
export type Turn = keyof typeof turns
const order = Object.keys(turns)

/** Guides are dialogs as well. */
const ASKING = '[role=dialog], [role=menu], menu'

export const prompts = new Set<Prompt>()

/**
 * The one place that tells whether something may come by itself: the user neither writes, nor taps or holds something, nor
 * is told or asked anything, and nothing weightier waits.
 */
export const mayCome = (turn: Turn) =>
  !keyboard.isInUse() &&
  !isNoticeOpen() &&
  sinceTap() > turns[turn] &&
  !isAnySeen(ASKING) &&
  ![...prompts].some(
    prompt => prompt.isShown() || (prompt.isWaiting() && order.indexOf(prompt.turn ?? '') < order.indexOf(turn)),
  )
