import { createHash } from 'node:crypto'
import { DAY } from '@/base/durations'
import { text } from './arguments'
import type { Database } from './database'
import { Refusal, type Route } from './handler'

/** In ms. Drafts may lie for long before somebody sends them again. */
const KEPT = 30 * DAY

/** What the app is told: the data, and what stands beside it. */
export type Answer = { data: unknown } & Record<string, unknown>

/** What must not happen twice, under the id that the app has given it. Without one it is still all or nothing. */
export interface Request {
  userId: string
  requestId: string
  /** Of all that was asked: the id is no good for anything else. Empty where an older service has noted it. */
  digest: string
}

export function requestOf(
  { path, keys, priceKeys, options }: Route['row'],
  args: Record<string, unknown>,
  userId: string,
) {
  const asked = keys.filter(key => !priceKeys.includes(key)) // the price shown may have changed since
  // What was left out counts for nothing: a row may have got keys since that an older request doesn't know.
  const told = [...new Set([...asked, ...Object.keys(options.fill ?? {})])]
    .filter(key => (args[key] ?? null) !== null)
    .sort()
    .map(key => [key, args[key]])
  const digest = createHash('sha256')
    .update(JSON.stringify([path, told]))
    .digest('hex')
  return { userId, requestId: text(args.requestId, 100), digest }
}

/** What was answered the first time, to whoever asks again. */
export function earlierAnswer(database: Database, { userId, requestId, digest }: Request): Answer | undefined {
  const earlier =
    requestId &&
    database.one<{ digest: string; answer: string }>(
      'select digest, answer from requestsOnce where userId = ? and requestId = ?',
      ...[userId, requestId],
    )
  if (!earlier) return
  if (earlier.digest && earlier.digest !== digest) throw new Refusal('请求已失效，请重试')
  return JSON.parse(earlier.answer)
}

/** Carries it out in one transaction with the note of its answer. */
export function once(database: Database, request: Request, act: () => Answer) {
  try {
    return database.transaction(() => {
      const answer = act()
      if (answer.data instanceof Promise) throw new Error('What happens once can wait for nothing')
      if (!request.requestId) return answer
      const createdAt = Date.now()
      database.run('delete from requestsOnce where createdAt < ?', createdAt - KEPT)
      database.insert('requestsOnce', { ...request, answer: JSON.stringify(answer), createdAt })
      return answer
    })
  } catch (refusal) {
    if (refusal instanceof Refusal && refusal.holds) database.transaction(refusal.holds)
    throw refusal
  }
}
