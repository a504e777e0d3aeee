import { tapTime } from '@/host/taps'

type Action = (() => unknown) | null | undefined

/**
 * A window of its own: a call within it is dropped. For taps that have a pause of their own, and for work that must not
 * be lost to a tap elsewhere.
 */
export function createThrottle() {
  /** By the clock: on a busy phone timers come late, and would take the next tap with them. */
  let freeAt = 0
  /** Such a phone also hears late of the second of two quick taps: it is told by when the finger came down. */
  let nextTapAt = 0
  /** Not leading: the first call's action runs when the window has passed. */
  return (action: Action, window = 500, leading = true) => {
    const [now, tappedAt] = [performance.now(), tapTime()]
    if (now < freeAt || (leading && tappedAt < nextTapAt)) return
    freeAt = now + window
    nextTapAt = tappedAt + window
    if (leading) action?.()
    else setTimeout(() => action?.(), window)
  }
}

/** A timer of its own: each call replaces the waiting one. */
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

/** One window for the taps of the whole app, so that two quick taps never open two things. */
export const throttle = createThrottle()
/** A second such window, for what may run beside a throttled tap. */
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
