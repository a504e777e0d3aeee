/** How far this phone's clock is ahead of the messaging service's, in seconds. Many are minutes off. */
let ahead = 0

let know: () => void
/** Resolves when the service has told its time for the first time: what deletes by age waits for it. */
export const serviceTimeKnown = new Promise<void>(resolve => (know = resolve))

/** `seconds`: the service's time, as it has just told it. */
export function learnServiceTime(seconds: number) {
  ahead = Date.now() / 1000 - seconds
  know()
}

/** In seconds. For what the back end or the service compares with times of its own. */
export const serviceTime = () => Date.now() / 1000 - ahead

/** In seconds, since a message was sent. */
export const ageOf = ({ time }: { time: number }) => serviceTime() - time
