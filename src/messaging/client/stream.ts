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

/** One account's numbered events: each comes through once and in order, whatever the way here did to them. */
export function createStream({ deliver, askAgain, store, gapWithin }: Parts) {
  const early = new Map<number, NumberedEvent>()
  let position: number | null = null
  let stored: Promise<unknown> = Promise.resolve()
  let gap: ReturnType<typeof setTimeout> | undefined
  let isClosed = false

  const advance = () => {
    const events: NumberedEvent[] = []
    for (let next; (next = early.get(position! + 1)); position!++) {
      early.delete(next.number)
      events.push(next)
    }
    clearTimeout(gap)
    gap = early.size ? setTimeout(() => askAgain(position!), gapWithin) : undefined
    if (!events.length) return
    const reached = position!
    // Behind all events before it: a number that is stored stands for all smaller ones.
    stored = Promise.all([stored, deliver(events)]).then(() => isClosed || store(reached))
  }

  return {
    position: () => position,

    /** The service has let the client in and goes on from here. */
    start(after: number) {
      // Nothing is in work yet. A new device must remember where it began, or its next start would begin anew.
      if (position === null) store(after)
      position = after
      early.clear()
      advance()
    },
    /** What lies before `after` is no longer kept at the service. */
    skipTo(after: number) {
      position = Math.max(position!, after)
      for (const number of early.keys()) if (number <= position) early.delete(number)
      advance()
    },
    take(events: NumberedEvent[]) {
      for (const event of events) if (event.number > position!) early.set(event.number, event)
      advance()
    },
    /** What is still being dealt with comes again at the next login: whoever closed may have stopped that work. */
    close() {
      isClosed = true
      clearTimeout(gap)
    },
  }
}
