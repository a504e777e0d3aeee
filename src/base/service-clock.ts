/** How far this phone's clock is ahead of the messaging service's, in seconds. Many are minutes off. */
let ahead = 0

/** `seconds`: what its clock has just said. */
export const learnServiceTime = (seconds: number) => void (ahead = Date.now() / 1000 - seconds)

/** In seconds. For what the back end or the service compares with times of its own. */
export const serviceTime = () => Date.now() / 1000 - ahead

/** In seconds, since a message was sent. */
export const ageOf = ({ time }: { time: number }) => serviceTime() - time
