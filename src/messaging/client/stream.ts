import type { NumberedEvent } from './wire'

interface Parts {
  /** Hands on events in their order and resolves when they are dealt with. */
  deliver(events: NumberedEvent[]): Promise<unknown>
  /** Asks the service for everything after a number. */
  askAgain(after: number): void
  store(number: number): void
  gapWithin: number
}

export type Stream = ReturnType<typeof createStream>

/**
 * One account's numbered events: hands each on once and in order, even if the network has lost, repeated or mixed some.
 */
export function createStream({ deliver, askAgain, store, gapWithin }: Parts) {
  const early = new Map<number, NumberedEvent>()
  let position: number | null = null
  let stored: Promise<unknown> = Promise.resolve()
  let gap: ReturnType<typeof setTimeout> | undefined
  let isClosed = false

  const advance = () => {
    const events: NumberedEvent[] = []
    for (let next; (next = early.get(position! + 1)); position = next.number) {
      early.delete(position! + 1)
      events.push(next)
    }
    clearTimeout(gap)
    gap = early.size ? setTimeout(() => askAgain(position!), gapWithin) : undefined
    if (!events.length) return
    const reached = position!
    // Not before all earlier events are dealt with: a stored number stands for all smaller ones.
    stored = Promise.all([stored, deliver(events)]).then(() => isClosed || store(reached))
  }

  return {
    position: () => position,

    /** The service has let the client in and goes on from here. */
    start(after: number, last: number) {
      // A new device that lacks nothing gets no event with which to store its number.
      if (position === null && after === last) store(after)
      position = after
      early.clear()
    },
    take(events: NumberedEvent[]) {
      for (const event of events) {
        if (event.number <= position!) continue
        // A `missed` event stands for many, and so may follow on any of them.
        if (event.name === 'missed' && event.after <= position!) early.set(position! + 1, event)
        else early.set(event.number, event)
      }
      advance()
    },
    /** Events that are still being dealt with come again at the next login, since that work may have been stopped. */
    close() {
      isClosed = true
      clearTimeout(gap)
    },
  }
}
