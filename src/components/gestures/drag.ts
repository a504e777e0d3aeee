const STEADY = 10

export interface Drag {
  /** Px from where the finger came down. */
  dx: number
  dy: number
}

interface Handlers {
  /** The finger has begun to move; answer false to ignore this drag. */
  onStart?: (drag: Drag) => boolean | void
  onMove: (drag: Drag) => void
  /** A cancelled drag ends too. */
  onEnd?: (drag: Drag, isCancelled: boolean) => void
}

/** Listeners for `v-on` that let a thing follow the finger or the mouse. Give the element `touch-action: none`. */
export function draggable({ onStart, onMove, onEnd }: Handlers) {
  let down: PointerEvent | null = null
  let isMoving = false
  const travelled = ({ clientX, clientY }: PointerEvent): Drag => ({
    dx: clientX - down!.clientX,
    dy: clientY - down!.clientY,
  })

  function end(event: PointerEvent) {
    if (event.pointerId !== down?.pointerId) return
    const drag = travelled(event)
    down = null
    if (isMoving) onEnd?.(drag, event.type === 'pointercancel')
  }

  return {
    pointerdown(event: PointerEvent) {
      if (down || event.button) return
      down = event
      isMoving = false
    },

    pointermove(event: PointerEvent) {
      if (event.pointerId !== down?.pointerId) return
      const drag = travelled(event)
      if (!isMoving) {
        if (Math.max(Math.abs(drag.dx), Math.abs(drag.dy)) <= STEADY) return
        if (onStart?.(drag) === false) return void (down = null)
        isMoving = true
        ;(event.currentTarget as Element).setPointerCapture(event.pointerId)
      }
      onMove(drag)
    },

    pointerup: end,
    pointercancel: end,

    /** The release after a drag is no tap. */
    clickCapture(event: Event) {
      if (!isMoving) return
      isMoving = false
      event.stopPropagation()
    },
  }
}
