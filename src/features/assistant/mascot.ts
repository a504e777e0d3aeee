import { ref } from 'vue'
import { onShow } from '@/host/pages'
import { storage } from '@/host/storage'

/** Where the user has put the mascot: the same on every tab. */
export interface Place {
  side: 'left' | 'right'
  /** Px from the frame's top. */
  top: number
}

const KEY = 'qv_drag_pos'

export function storedPlace(): Place | undefined {
  const { side, top } = storage.record<unknown>(KEY)
  return (side === 'left' || side === 'right') && typeof top === 'number' ? { side, top } : undefined
}
export const storePlace = (place: Place) => storage.set(KEY, place)

/** It has stepped aside for whoever reads, on all tabs; a tap on its handle brings it back. */
export const isFolded = ref(false)

/** In ms: a page that is shown again scrolls to its old place by itself. */
const RESTORED = 50
/** In set-up of a tab: what is to be called while the user scrolls. */
export function useStepAside() {
  let shownAt = 0
  onShow(() => (shownAt = performance.now()))
  return () => void (performance.now() - shownAt > RESTORED && (isFolded.value = true))
}
