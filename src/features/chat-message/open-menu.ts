import type { ChatRow } from '@/messages/chat-row'

let withMenu: ChatRow | undefined
let openedAt = 0
let closedAt = -Infinity
/** In ms: the second of two quick taps was meant for the menu too. */
const HASTE = 250

/**
 * For the page: on a tap elsewhere. Tells whether the tap belongs to a menu and does nothing else; the page may have
 * closed that by its row.
 */
export function closeMenu() {
  const now = performance.now()
  if (withMenu?.showtooltip) {
    withMenu.showtooltip = false
    closedAt = now
  }
  withMenu = undefined
  return now - closedAt < HASTE
}

/** In ms: the keyboard goes when a menu comes, and the rows move with it. */
const SETTLES = 600

/** For the page: when the reader scrolls on. */
export function leaveMenu() {
  if (Date.now() - openedAt > SETTLES) closeMenu()
}

/** One menu is open at a time. */
export function openMenu(row: ChatRow) {
  closeMenu()
  closedAt = -Infinity
  openedAt = Date.now()
  row.showtooltip = true
  withMenu = row
}
