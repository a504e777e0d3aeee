import type { Context } from 'hono'
import { ADDRESS } from '../handler'

/**
 * Does so much at once, and lets the rest wait: each address in a line of its own, and the lines take turns, so that who
 * asks for much holds up nobody else. What nobody waits for any more is left out, and answers null.
 */
export function createTurns(atOnce: number) {
  const lines = new Map<string, (() => void)[]>()
  let busy = 0

  function callNext() {
    for (const [address, line] of lines) {
      if (busy === atOnce) return
      busy++
      line.shift()!()
      lines.delete(address)
      if (line.length) lines.set(address, line) // behind the others
    }
  }

  return async <Result>({ req }: Context, work: () => Promise<Result>) => {
    const address = req.header(ADDRESS) ?? ''
    await new Promise<void>(begin => {
      const line = lines.get(address) ?? []
      line.push(begin)
      lines.set(address, line)
      callNext()
    })
    try {
      return req.raw.signal.aborted ? null : await work()
    } finally {
      busy--
      callNext()
    }
  }
}
