import type { MessagingEvents } from './types'

type Name = keyof MessagingEvents
type Listener = (event: { data: never }) => unknown

export function createListeners() {
  const listeners = new Map<Name, Set<Listener>>()

  return {
    on: (name: Name, listener: Listener) =>
      void listeners.set(name, (listeners.get(name) ?? new Set<Listener>()).add(listener)),
    off: (name: Name, listener: Listener) => void listeners.get(name)?.delete(listener),

    /** Resolves when all listeners have done their work; one that fails stops neither the others nor the stream. */
    async emit<Event extends Name>(name: Event, data: MessagingEvents[Event]) {
      const work = [...(listeners.get(name) ?? [])].map(async listener => listener({ data: data as never }))
      for (const result of await Promise.allSettled(work)) {
        if (result.status === 'rejected') console.error(`A listener of "${name}" failed`, result.reason)
      }
    },
  }
}
