import type { NumberedEvent } from '@/messaging/client/wire'

export type Faults = ReturnType<typeof createFaults>

/** What a bad network does to a client. Tests switch it on. */
export function createFaults() {
  const wait = (longest: number, act: () => void) => (longest ? void setTimeout(act, Math.random() * longest) : act())
  return {
    /** Each answer waits up to so many milliseconds. */
    holdAnswers: 0,
    /** So does each event, which brings them out of order. */
    holdEvents: 0,
    deliverTwice: false,

    answer(send: () => void) {
      wait(this.holdAnswers, send)
    },
    deliver(events: NumberedEvent[], send: (events: NumberedEvent[]) => void) {
      const copies = this.deliverTwice ? [events, events] : [events]
      for (const copy of copies) {
        if (this.holdEvents) for (const event of copy) wait(this.holdEvents, () => send([event]))
        else send(copy)
      }
    },
  }
}
