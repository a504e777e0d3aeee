const HOLD = 500
/** In px: a finger that goes farther scrolls. */
const STEADY = 10

/** Listeners for `v-on`. The release after a long press is no tap. */
export function longPress(onLongPress: () => void) {
  let wasLong = false

  function press() {
    wasLong = true
    onLongPress()
  }

  return {
    /** Also heard when a menu that lies inside keeps its touches to itself. */
    pointerdownCapture() {
      wasLong = false
    },

    pointerdown(down: PointerEvent) {
      if (down.button) return
      const target = down.currentTarget as HTMLElement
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
    },

    /** What the press has opened under the finger must not take the release for a tap. */
    touchend(event: TouchEvent) {
      if (wasLong && event.cancelable) event.preventDefault()
    },

    /** The browser's own menu would cover ours. The right button of a mouse is a long press at once. */
    contextmenu(event: MouseEvent) {
      event.preventDefault()
      if (event.button === 2 && !wasLong) press()
    },

    clickCapture(event: Event) {
      if (!wasLong) return
      wasLong = false
      event.stopPropagation()
      event.preventDefault()
    },
  }
}

/** The same, without a template. */
export function addLongPress(element: HTMLElement, onLongPress: () => void) {
  for (const [name, listener] of Object.entries(longPress(onLongPress))) {
    const type = name.replace(/Capture$/, '')
    element.addEventListener(type, listener as (event: Event) => void, { capture: type !== name })
  }
}
