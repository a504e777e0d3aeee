import type { NumberedEvent } from '@/messaging/client/wire'

export type Faults = ReturnType<typeof createFaults>

const later = (delay: number, act: () => void) => (delay ? void setTimeout(act, delay) : act())

/** What a bad network does to a client. Tests switch it on. */
export function createFaults() {
  return {
    /** Milliseconds, asked for each answer. */
    answerDelay: () => 0,
    /** The same for each event: unequal ones change the order. */
    eventDelay: () => 0,
    deliverTwice: false,

    answer(send: () => void) {
      later(this.answerDelay(), send)
    },
    deliver(events: NumberedEvent[], send: (events: NumberedEvent[]) => void) {
      const delays = events.map(this.eventDelay)
      for (let copies = this.deliverTwice ? 2 : 1; copies; copies--) {
        if (delays.some(Boolean)) events.forEach((event, index) => later(delays[index]!, () => send([event])))
        else send(events)
      }
    },
  }
}
