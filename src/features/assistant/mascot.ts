import { ref } from 'vue'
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
