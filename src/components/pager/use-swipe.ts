import { ref } from 'vue'
import { scrollsSideways } from '@/host/layout'
import { isAtEdge } from '@/components/app-frame/swipe-back'
import { directionOf, followed, releasedOn, type Row } from './swipe'

interface Options {
  row: () => Row
  /** Px beyond which a slow release changes the panel. */
  threshold?: () => number
  /** False: the finger belongs to something else. */
  enabled?: () => boolean
  /** A part that scrolls sideways keeps the finger; with this only until its end. */
  stripsPassOn?: boolean
  onTouch?: () => void
  onRelease: (index: number) => void
}

const MEMORY = 80

/** Lets a row of panels follow the finger. `listeners` go on the area that shows one of them. */
export function useSwipe({
  row,
  threshold = () => 50,
  enabled = () => true,
  stripsPassOn,
  onTouch,
  onRelease,
}: Options) {
  /** Px that the row is drawn aside. */
  const offset = ref(0)
  const isDragging = ref(false)
  let start: { x: number; y: number } | null = null
  /** Where the finger came down; the row follows it from where it went aside. */
  let touched = 0
  let trace: { x: number; at: number }[] = []

  function touchstart({ touches }: TouchEvent) {
    const { clientX: x, clientY: y } = touches[0]!
    const isFree = touches.length === 1 && row().count > 1 && enabled() && !isAtEdge(x)
    if (touches.length > 1 && isDragging.value) return release(0)
    start = isFree ? { x, y } : null
    touched = x
    trace = []
    if (start) onTouch?.()
  }

  function touchmove(event: TouchEvent) {
    if (!start) return
    const { clientX: x, clientY: y } = event.touches[0]!
    if (!isDragging.value) {
      const direction = directionOf(x - start.x, y - start.y)
      // A row inside this one, or the page itself, has taken the finger.
      const isTaken = direction === 'vertical' || event.defaultPrevented || !event.cancelable || !enabled()
      const towards = stripsPassOn ? start.x - x : undefined
      if (isTaken || (direction && scrollsSideways(event.target, event.currentTarget as Element, towards))) start = null
      if (!start || !direction) return
      isDragging.value = true
      start = { x, y }
    }
    event.preventDefault()
    trace = [...trace.filter(({ at }) => event.timeStamp - at < MEMORY), { x, at: event.timeStamp }]
    offset.value = followed(x - start.x, row())
  }

  function release(speed: number) {
    start = null
    if (!isDragging.value) return
    const target = releasedOn(trace.at(-1)!.x - touched, speed, row(), threshold())
    isDragging.value = false
    offset.value = 0
    if (target !== row().index) onRelease(target)
  }

  function touchend({ timeStamp }: TouchEvent) {
    const [from, to] = [trace[0], trace.at(-1)]
    const isResting = !to || timeStamp - to.at > MEMORY
    release(isResting || from === to ? 0 : (to.x - from!.x) / (to.at - from!.at || 1))
  }

  return { offset, isDragging, listeners: { touchstart, touchmove, touchend, touchcancel: () => release(0) } }
}
