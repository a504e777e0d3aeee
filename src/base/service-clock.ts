/** How far this phone's clock is ahead of the messaging service's, in seconds. Many are minutes off. */
let ahead = 0

/** `seconds`: the time that the service has just given something. */
export const learnServiceTime = (seconds: number) => void (ahead = Date.now() / 1000 - seconds)

/** In seconds, since a message was sent. */
export const ageOf = ({ time }: { time: number }) => Date.now() / 1000 - ahead - time
