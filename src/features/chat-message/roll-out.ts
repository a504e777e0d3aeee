import { ageOf } from '@/base/service-clock'
import type { ChatRow } from '@/messages/chat-row'

const ROLL = 1500
/** In seconds: a die that was thrown longer ago lies still. */
const LIES_STILL = 18

/** Lets a thrown die come to rest. */
export function rollOut(row: ChatRow) {
  const rest = () => void (row.showTouziMoving = false)
  if (Number(row.isRead) === 1 || ageOf(row) > LIES_STILL) rest()
  else setTimeout(rest, ROLL)
}
