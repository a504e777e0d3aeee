const running = new Map<string, Promise<unknown>>()

/**
 * Runs a piece of work once at a time: who asks while it runs gets the same promise. Settled work is forgotten, so the
 * next call runs it again. A key that names the account keeps one account's answer from another's caller.
 */
export function singleFlight<T>(key: string, work: () => Promise<T>): Promise<T> {
  const shared = running.get(key) as Promise<T> | undefined
  if (shared) return shared
  const flight = (async () => work())().finally(() => running.delete(key))
  running.set(key, flight)
  return flight
}
