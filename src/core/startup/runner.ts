import { globalData } from '@/base/global-data'
import { ResultCode } from '@/base/enums'
import { timeoutOrResolve } from '@/base/timing'
import { network } from '@/host/app'
import { events } from '@/host/events'

const retryDelays = [2000, 5000, 15_000, 30_000]
const LAST_DELAY = retryDelays.length - 1
const PROBE_WITHIN = 1000
/** The answer stands until the user logs in: asking again would not change it. */
const stopCodes: unknown[] = [ResultCode.NO_LOGIN, ResultCode.NO_SUPPORT_VISIT, ResultCode.AUTH_EXPIRED]

/** Who asks for an attempt. Only scheduled retries leave the growing pauses as they are. */
type RecoveryReason = 'manual' | 'auto-retry' | 'app-show' | 'network-reconnected'

/** The phone may never answer: without an answer it counts as online. */
export async function probeNetworkType() {
  const type = await timeoutOrResolve({
    fn: () => network.type().catch(() => null),
    timeout: PROBE_WITHIN,
    defaultResult: null,
  })
  if (type) globalData.networkType = type
  return type
}

/** Runs the start-up until it has succeeded once: one attempt at a time, with growing pauses after failures. */
export function createStartup(attempt: () => Promise<void>) {
  let inFlight: Promise<void> | null = null
  let retry: ReturnType<typeof setTimeout> | undefined
  let position = 0

  const clearRetry = () => {
    clearTimeout(retry)
    retry = undefined
  }

  const nextDelay = () => {
    const base = retryDelays[position]!
    // Many phones lose one network together: their retries spread out.
    const delay = position === LAST_DELAY ? base : Math.round(base * (0.8 + 0.2 * Math.random()))
    position = Math.min(position + 1, LAST_DELAY)
    return delay
  }

  function scheduleRetry() {
    if (globalData.isOnLoadApp || retry !== undefined) return
    retry = setTimeout(async () => {
      retry = undefined
      if ((await probeNetworkType()) === 'none') scheduleRetry()
      else await recover('auto-retry')
    }, nextDelay())
  }

  async function runAttempt() {
    try {
      await attempt()
      clearRetry()
      position = 0
    } catch (error) {
      if (!stopCodes.includes((error as { code?: number })?.code)) scheduleRetry()
      throw error
    } finally {
      inFlight = null
    }
  }

  /** Joins a running attempt; resolves at once when the app is loaded. */
  function run(): Promise<void> {
    if (globalData.isOnLoadApp) return Promise.resolve()
    if (inFlight) return inFlight
    clearRetry()
    return (inFlight = runAttempt())
  }

  /** Tries at once. Never rejects: the next retry is under way by then. */
  async function recover(reason: RecoveryReason = 'manual') {
    const isJoining = inFlight !== null
    if (reason !== 'auto-retry') {
      clearRetry()
      position = 0
    }
    try {
      await run()
      if (!isJoining) events.emit('STARTUP_NO_NETWORK_DONE')
    } catch {
      // The pause before the next attempt has begun.
    }
  }

  return { run, recover }
}
