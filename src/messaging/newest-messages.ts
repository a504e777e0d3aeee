import { timeoutOrResolve } from '@/base/timing'
import type { GroupMessageRow, MessageRow } from './store/tables'
import { database } from './store/database'
import { bringNewest } from './sync/fill'

/** So many a chat page asks for when it opens. */
export const FIRST_MESSAGES = 30

const END_OF_TIME = Number.MAX_SAFE_INTEGER

type Rows = (MessageRow | GroupMessageRow)[]

async function read(sid: string, limit: number): Promise<Rows> {
  const query = { sid, time: END_OF_TIME, direction: -1, limit } as const
  const stored = async (): Promise<Rows> =>
    sid.startsWith('R2R')
      ? (await database.queryMessageListByTime(query)).items
      : (await database.queryGroupMessagesNear(query)).items
  try {
    const rows = stored()
    rows.catch(() => {}) // it may fail while the service is asked
    return (await bringNewest(sid)) ? await stored() : await rows
  } catch {
    return [] // where the device can't be read, the back end has all of it
  }
}

/** In ms: a finger that rests longer wants something else. */
const LASTS = 1000
let ahead: { sid: string; time: number; rows: Promise<Rows> } | undefined

/** For a list of conversations when a finger comes down: by the time it lifts, the page has what it shows first. */
export function readAhead(sid: string) {
  ahead = { sid, time: performance.now(), rows: read(sid, FIRST_MESSAGES) }
}

/** In ms: nobody waits longer for a page to open. */
const PATIENCE = 50

/** Resolves when what was read ahead is there: the page then comes with its messages, in one frame. */
export async function whenReadAhead(sid: string) {
  const known = ahead
  if (known?.sid === sid) await timeoutOrResolve({ fn: () => known.rows, timeout: PATIENCE })
}

/** The newest messages of a conversation or a group, oldest first, once the device has them. */
export function newestMessages(sid: string, limit: number) {
  const known = ahead
  ahead = undefined
  const isFresh = known?.sid === sid && limit === FIRST_MESSAGES && performance.now() - known.time < LASTS
  return isFresh ? known.rows : read(sid, limit)
}
