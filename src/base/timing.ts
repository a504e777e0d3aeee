import { tapTime } from '@/host/taps'

type Action = (() => unknown) | null | undefined

/**
 * A throttle that shares its pause with no other: calls during the pause are dropped. For work that must not be dropped
 * because something else was tapped just before.
 */
export function createThrottle() {
  /** A time, not a timer: on a busy phone timers come late, and the next tap would be dropped too. */
  let freeAt = 0
  /** Taps are reported late too, so the second of two quick ones is known by when the finger came down. */
  let nextTapAt = 0
  /** Without `leading` the action runs at the end of the pause. */
  return (action: Action, window = 500, leading = true) => {
    const [now, tappedAt] = [performance.now(), tapTime()]
    if (now < freeAt || (leading && tappedAt < nextTapAt)) return
    freeAt = now + window
    nextTapAt = tappedAt + window
    if (leading) action?.()
    else setTimeout(() => action?.(), window)
  }
}

/** A debounce that shares its timer with no other: each call replaces the waiting one. */
export function createDebounce() {
  let timer: ReturnType<typeof setTimeout> | undefined
  let waiting: Action

  const cancel = () => {
    clearTimeout(timer)
    timer = waiting = undefined
  }
  const flush = () => {
    const action = waiting
    cancel()
    action?.()
  }
  /** Immediate: the first call runs at once, further ones are dropped until the wait has passed without a call. */
  const debounce = (action: Action, wait = 500, immediate = false) => {
    const first = timer === undefined
    cancel()
    if (!immediate) waiting = action
    timer = setTimeout(flush, wait)
    if (immediate && first) action?.()
  }
  /** `flush` runs the waiting action now, `cancel` drops it. */
  return Object.assign(debounce, { flush, cancel })
}

/** One pause for the taps of the whole app, so that two quick taps never open two things. */
export const throttle = createThrottle()
/** A second one, for what may run at the same time as a throttled tap. */
export const throttle2 = createThrottle()
/** One timer for the whole app: whoever calls replaces what another page has waiting. */
export const debounce = createDebounce()

export const timeout = (seconds: number) => new Promise<void>(resolve => setTimeout(resolve, seconds * 1000))

type Reject = (reason: unknown) => void

interface Limited<T, Late> {
  fn: () => Promise<T> | T
  /** In ms. */
  timeout?: number
  defaultResult?: Late
}

const limit = <T>(fn: () => Promise<T> | T, ms: number, late: (resolve: (value: T) => void, reject: Reject) => void) =>
  new Promise<T>((resolve, reject) => {
    const timer = setTimeout(() => late(resolve, reject), ms)
    const work = async () => fn()
    void work()
      .then(resolve, reject)
      .finally(() => clearTimeout(timer))
  })

/** Rejects with `defaultResult` when the time is up first; the work itself goes on. */
export const timeoutOrReject = <T>({
  fn,
  timeout = 5000,
  defaultResult = { err: 'TIMEOUT ERROR' },
}: Limited<T, unknown>) => limit(fn, timeout, (_, reject) => reject(defaultResult))

/** Resolves with `defaultResult` when the time is up first; the work itself goes on. */
export const timeoutOrResolve = <T, Late = Record<string, never>>({
  fn,
  timeout = 5000,
  defaultResult = {} as Late,
}: Limited<T, Late>) => limit<T | Late>(fn, timeout, resolve => resolve(defaultResult))
