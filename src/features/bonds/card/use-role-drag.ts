import { computed, ref, shallowRef, type Ref } from 'vue'
import { longPress } from '@/components/gestures/long-press'
import { vibrate } from '@/host/app'
import { HALF_HEAD, type Place } from './bond-card'

/** In percent of the card: from farther away a role falls back to its place. */
const REACH = 15

interface Point {
  x: number
  y: number
}

/** The place that a role is let go over, unless that is its own or none is near. */
export function placeNear(places: Place[], { x, y }: Point, source: number) {
  const [nearest] = places
    .filter(place => place.positionType !== source)
    .map(place => ({ place, distance: Math.hypot(place.x + HALF_HEAD.x - x, place.y + HALF_HEAD.y - y) }))
    .filter(({ distance }) => distance < REACH)
    .sort((a, b) => a.distance - b.distance)
  return nearest?.place.positionType
}

interface Options {
  /** The card's face: at whatever size it is drawn. */
  face: Ref<HTMLElement | null>
  places: () => Place[]
  /** Whether somebody stands there who can be taken along. */
  isTaken: (positionType: number) => boolean
  onDrag: (isDragging: boolean) => void
  onDrop: (move: { sourcePositionType: number; targetPositionType: number }) => void
}

/** A held role follows the finger to another title. The `listeners` go on the card's face. */
export function useRoleDrag({ face, places, isTaken, onDrag, onDrop }: Options) {
  let finger: PointerEvent | undefined
  const source = ref<number>()
  const at = shallowRef<Point>({ x: 0, y: 0 })
  const target = computed(() => source.value && placeNear(places(), at.value, source.value))

  function follow({ clientX, clientY }: PointerEvent) {
    const { left, top, width, height } = face.value!.getBoundingClientRect()
    const percent = (part: number, whole: number) => Math.min(100, Math.max(0, (100 * part) / whole))
    at.value = { x: percent(clientX - left, width), y: percent(clientY - top, height) }
  }

  const hold = longPress(() => {
    const element = (finger?.target as Element | undefined)?.closest<HTMLElement>('[data-place]')
    const positionType = Number(element?.dataset.place)
    if (!finger || !face.value?.offsetWidth || !isTaken(positionType)) return
    face.value.setPointerCapture(finger.pointerId)
    source.value = positionType
    follow(finger)
    vibrate('medium')
    onDrag(true)
  })

  function end(event: PointerEvent) {
    if (event.pointerId !== finger?.pointerId) return
    finger = undefined
    const [sourcePositionType, targetPositionType] = [source.value, target.value]
    source.value = undefined
    if (!sourcePositionType) return
    onDrag(false)
    if (targetPositionType && event.type === 'pointerup') onDrop({ sourcePositionType, targetPositionType })
  }

  return {
    source,
    target,
    /** Where the held role is drawn, by its upper left corner. */
    held: computed(() => ({ x: at.value.x - HALF_HEAD.x, y: at.value.y - HALF_HEAD.y })),
    listeners: {
      ...hold,
      pointerdown: (event: PointerEvent) => void (finger ??= event),
      pointermove(event: PointerEvent) {
        if (event.pointerId !== finger?.pointerId) return
        if (source.value) follow(event)
        else finger = event
      },
      pointerup: end,
      pointercancel: end,
    },
  }
}
