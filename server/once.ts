import { createHash } from 'node:crypto'
import { text } from './arguments'
import { Refusal } from './handler'
import type { Call, Route } from './handler'

/** In ms. Drafts may lie for long before somebody sends them again. */
const KEPT = 30 * 24 * 3_600_000

const digestOf = ({ path, keys, options }: Route['row'], args: Record<string, unknown>) => {
  const told = [...new Set([...keys, ...Object.keys(options.fill ?? {})])].sort().map(key => [key, args[key] ?? null])
  return createHash('sha256')
    .update(JSON.stringify([path, told]))
    .digest('hex')
}

/**
 * Carries out what must not happen twice, in one transaction with the note of its answer: a repeat under the same
 * `requestId` gets that answer, and the id is no good for anything else. Without an id it is still all or nothing.
 */
export function once({ row, handle }: Route, args: Record<string, unknown>, call: Call) {
  const { database, caller } = call
  const requestId = text(args.requestId, 100)
  const digest = digestOf(row, args)
  const act = (): unknown => {
    const earlier =
      requestId &&
      database.one<{ digest: string; answer: string }>(
        'select digest, answer from requestsOnce where userId = ? and requestId = ?',
        caller!.id,
        requestId,
      )
    if (earlier) {
      // As the handler did the first time.
      call.checked(call.account && Object.values(args))
      if (earlier.digest !== digest) throw new Refusal('请求已失效，请重试')
      return JSON.parse(earlier.answer)
    }

    const answer = handle(args, call) ?? null
    if (answer instanceof Promise) throw new Error(`${row.path} happens once: its handler can't wait for anything`)
    if (!requestId) return answer
    const createdAt = Date.now()
    database.run('delete from requestsOnce where createdAt < ?', createdAt - KEPT)
    database.insert('requestsOnce', {
      userId: caller!.id,
      requestId,
      digest,
      answer: JSON.stringify(answer),
      createdAt,
    })
    return answer
  }
  try {
    return database.transaction(act)
  } catch (refusal) {
    if (refusal instanceof Refusal && refusal.holds) database.transaction(refusal.holds)
    throw refusal
  }
}
