import { onUnmounted } from 'vue'
import type { AppEvents } from '@/base/app-events'

type Name = keyof AppEvents & string
type Listener<K extends Name = Name> = (...args: AppEvents[K]) => void

const listeners = new Map<string, Listener[]>()

/** The app-wide events: synchronous, in the order of registration, arguments by reference. Unheard events are lost. */
export const events = {
  on<K extends Name>(name: K, fn: Listener<K>) {
    listeners.set(name, [...(listeners.get(name) ?? []), fn as Listener])
  },

  /** Without `fn` every listener of the name goes. */
  off<K extends Name>(name: K, fn?: Listener<K>) {
    const left = fn ? (listeners.get(name) ?? []).filter(listener => listener !== fn) : []
    if (left.length) listeners.set(name, left)
    else listeners.delete(name)
  },

  emit<K extends Name>(name: K, ...args: AppEvents[K]) {
    for (const listener of listeners.get(name) ?? []) {
      try {
        listener(...args)
      } catch (error) {
        console.error(`A listener of "${name}" failed`, error)
      }
    }
  },
}

/** In set-up: as long as the component lives. */
export function listen<K extends Name>(name: K, fn: Listener<K>) {
  events.on(name, fn)
  onUnmounted(() => events.off(name, fn))
}
