/** What a call rejects with when no reply of the back end is at hand; else it rejects with the reply itself. */
export interface RequestFailure {
  code: number
  message: string
}
export const failure = (code: number, message: string): RequestFailure => ({ code, message })

const LOST_NETWORK = 444
const TIMED_OUT = 504
export const lostNetwork = () => failure(LOST_NETWORK, '无法连接网络')
export const timedOut = () => failure(TIMED_OUT, '网络连接超时')
/** The user is told of these now and then only: who has tapped something is owed a word. */
export const isOutOfReach = (failure: unknown) => [LOST_NETWORK, TIMED_OUT].includes(Object(failure).code)
