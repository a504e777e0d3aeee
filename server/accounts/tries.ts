import { DAY, MINUTE } from '@/base/durations'
import type { Database } from '../database'
import { Refusal } from '../handler'

/** So many wrong tries, then a pause, which is longer each time. In ms. */
const TRIES = 5
const FIRST_PAUSE = 10 * MINUTE
const LONGEST_PAUSE = DAY

const pauseAfter = (wrong: number) =>
  wrong && wrong % TRIES === 0 ? Math.min(FIRST_PAUSE * 2 ** (wrong / TRIES - 1), LONGEST_PAUSE) : 0

/**
 * Lets `check` tell whether something secret is right, unless there were too many wrong tries. To be called outside of a
 * transaction, which a refusal would undo together with the count.
 */
export function tryOut(database: Database, userId: string, kind: 'teenPassword' | 'realName', check: () => boolean) {
  const known = database.one<{ count: number; lastAt: number }>(
    'select count, lastAt from wrongTries where userId = ? and kind = ?',
    ...[userId, kind],
  )
  const left = known ? known.lastAt + pauseAfter(known.count) - Date.now() : 0
  if (left > 0) {
    const minutes = Math.ceil(left / MINUTE)
    throw new Refusal(`错误次数过多，请${minutes > 60 ? `${Math.ceil(minutes / 60)}小时` : `${minutes}分钟`}后再试`)
  }
  const isRight = check()
  if (isRight) database.run('delete from wrongTries where userId = ? and kind = ?', userId, kind)
  else {
    database.run(
      `insert into wrongTries (userId, kind, count, lastAt) values (?, ?, 1, ?)
       on conflict do update set count = count + 1, lastAt = excluded.lastAt`,
      ...[userId, kind, Date.now()],
    )
  }
  return isRight
}
