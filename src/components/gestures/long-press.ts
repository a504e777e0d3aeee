const HOLD = 500
/** In px: a finger that goes farther scrolls. */
const STEADY = 10

/** What is heard of an element that has been touched, until the next touch. */
const heard = new WeakMap<EventTarget, AbortController>()

/**
 * Listeners for `v-on`. The release after a long press is no tap. Long lists are full of them, so an element that nobody
 * touches has a single one.
 */
export function longPress(onLongPress: () => void) {
  function hear(target: HTMLElement) {
    const touched = new AbortController()
    heard.get(target)?.abort()
    heard.set(target, touched)
    const { signal } = touched
    let wasLong = false

    function press() {
      wasLong = true
      onLongPress()
    }

    function onDown(down: PointerEvent) {
      if (down.button) return
      const end = () => {
        clearTimeout(timer)
        watched.abort()
      }
      const watched = new AbortController()
      const timer = setTimeout(() => {
        end()
        press()
      }, HOLD)
      const { signal } = watched
      for (const event of ['pointercancel', 'pointerleave']) target.addEventListener(event, end, { signal })
      const release = (up: PointerEvent) => {
        end()
        // On a busy phone the timer comes later than the finger has gone.
        if (up.timeStamp - down.timeStamp >= HOLD) press()
      }
      target.addEventListener('pointerup', release, { signal })
      const move = ({ clientX, clientY }: PointerEvent) =>
        (Math.abs(clientX - down.clientX) > STEADY || Math.abs(clientY - down.clientY) > STEADY) && end()
      target.addEventListener('pointermove', move, { signal })
    }

    /** What the press has opened under the finger must not take the release for a tap. */
    function onTouchend(event: TouchEvent) {
      if (wasLong && event.cancelable) event.preventDefault()
    }

    /** The browser's own menu would cover ours. The right button of a mouse is a long press at once. */
    function onMenu(event: MouseEvent) {
      event.preventDefault()
      if (event.button === 2 && !wasLong) press()
    }

    function onClick(event: Event) {
      if (!wasLong) return
      wasLong = false
      event.stopPropagation()
      event.preventDefault()
    }

    target.addEventListener('pointerdown', onDown, { signal }) // also the present one, as it bubbles up
    target.addEventListener('touchend', onTouchend, { signal })
    target.addEventListener('contextmenu', onMenu, { signal })
    target.addEventListener('click', onClick, { signal, capture: true })
  }

  return {
    /** Also heard when a menu that lies inside keeps its touches to itself. */
    pointerdownCapture: ({ currentTarget }: PointerEvent) => hear(currentTarget as HTMLElement),
  }
}

/** The same, without a template. */
export const addLongPress = (element: HTMLElement, onLongPress: () => void) =>
  element.addEventListener('pointerdown', longPress(onLongPress).pointerdownCapture, { capture: true })
