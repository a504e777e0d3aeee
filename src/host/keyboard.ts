import { nextTick, shallowRef } from 'vue'
import { phone } from './phone'

/** How much of the frame the open keyboard covers. */
export const keyboardHeight = shallowRef(0)
phone.keyboard.on(({ height }) => (keyboardHeight.value = height))

// Browser bars that come and go are lower than any keyboard.
const LOWEST_KEYBOARD = 120
const BROWSER_DURATION = 250

/** The browser shifts the whole window to show the field; the page has made room itself. */
async function showField() {
  await nextTick()
  window.scrollTo(0, 0)
  document.activeElement?.scrollIntoView({ block: 'nearest' })
}

/** A phone's shell may know better, and a window that shrinks with the keyboard shows none here. */
let guessed = 0
window.visualViewport?.addEventListener('resize', () => {
  const covered = Math.round(innerHeight - visualViewport!.height * visualViewport!.scale)
  const height = covered > LOWEST_KEYBOARD ? covered : 0
  if (height === guessed) return
  guessed = height
  if (height !== keyboardHeight.value) phone.keyboard.emit({ height, duration: BROWSER_DURATION })
  void showField()
})

/**
 * A text field that goes while it is in use leaves its caret behind, unseen. The browser would look for the caret's place
 * through the whole document, at every frame from then on.
 */
function dropLostCaret() {
  const selection = getSelection()
  if (document.activeElement === document.body && selection?.type !== 'Range') selection?.removeAllRanges()
}
addEventListener('pointerdown', dropLostCaret, { capture: true, passive: true })

/** In ms. Whoever writes by keys and has written nothing for so long has stopped: the caret may stay in its field for hours. */
const STOPPED = 10_000
let lastWritten = -Infinity
const noteWriting = () => (lastWritten = performance.now())
for (const type of ['focusin', 'input']) addEventListener(type, noteWriting, { capture: true, passive: true })

/** The text field that has the caret. */
function usedField() {
  const focused = document.activeElement as HTMLElement | null
  return focused?.matches('input:not([type=checkbox], [type=radio]), textarea, [contenteditable]') ? focused : undefined
}

/** Some phones shrink the window in place of covering it: this is its height while nobody writes. */
let wholeHeight = innerHeight
addEventListener('resize', () => usedField() || (wholeHeight = innerHeight))

export const keyboard = {
  // To take the focus from a button would only have the browser lay out the page once more.
  hide: () => usedField()?.blur(),
  /** It is open on the screen, or the user writes by keys. */
  isInUse() {
    if (keyboardHeight.value) return true
    const isShrunk = wholeHeight - innerHeight > LOWEST_KEYBOARD
    return usedField() !== undefined && (isShrunk || performance.now() - lastWritten < STOPPED)
  },
  /** The user begins to write. Returns what ends the listening. */
  onUse(told: () => void) {
    const tell = () => usedField() && told()
    document.addEventListener('focusin', tell)
    return () => document.removeEventListener('focusin', tell)
  },
  /** Height 0 = closed; the duration is that of the system's animation in ms. */
  onHeight: phone.keyboard.on,
}
