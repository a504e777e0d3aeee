import { timeoutOrResolve } from '@/base/timing'
import type { GroupMemberRow, GroupMessageRow, MessageRow } from './store/tables'
import { database } from './store/database'
import { bringNewest } from './sync/fill'

/** So many a chat page asks for when it opens. */
export const FIRST_MESSAGES = 30

const END_OF_TIME = Number.MAX_SAFE_INTEGER

type Rows = (MessageRow | GroupMessageRow)[]

const isGroup = (sid: string) => !sid.startsWith('R2R')

async function read(sid: string, limit: number): Promise<Rows> {
  const query = { sid, time: END_OF_TIME, direction: -1, limit } as const
  const stored = async (): Promise<Rows> =>
    isGroup(sid)
      ? (await database.queryGroupMessagesNear(query)).items
      : (await database.queryMessageListByTime(query)).items
  try {
    const rows = stored()
    rows.catch(() => {}) // it may fail while the service is asked
    return (await bringNewest(sid)) ? await stored() : await rows
  } catch {
    return [] // where the device can't be read, the back end has all of it
  }
}

/** How long messages that were read ahead may be shown, in ms. A finger that rests for longer won't open the chat. */
const LASTS = 1000
let ahead: { sid: string; time: number; rows: Promise<Rows>; roles?: Promise<unknown> } | undefined
let ownRoles: { groupId: string; time: number; rows: GroupMemberRow[] } | undefined

const isRecent = ({ time }: { time: number }) => performance.now() - time < LASTS

async function readOwnRoles(groupId: string) {
  const { items: rows } = await database.querygrouprole({ groupid: groupId })
  ownRoles = { groupId, time: performance.now(), rows }
}

/** For a list of conversations when a finger comes down: by the time it lifts, the page has what it shows first. */
export function readAhead(sid: string) {
  const roles = isGroup(sid) ? readOwnRoles(sid).catch(() => {}) : undefined // the page reads them too
  ahead = { sid, time: performance.now(), rows: read(sid, FIRST_MESSAGES), roles }
}

/** The longest that a page waits for them before it opens, in ms. */
const PATIENCE = 50

/** Resolves when what was read ahead is there: the page then comes with its messages, in one frame. */
export async function whenReadAhead(sid: string) {
  const known = ahead
  if (known?.sid === sid)
    await timeoutOrResolve({ fn: () => Promise.all([known.rows, known.roles]), timeout: PATIENCE })
}

/** The newest messages of a conversation or a group, oldest first, once the device has them. */
export function newestMessages(sid: string, limit: number) {
  const known = ahead
  ahead = undefined
  const isFresh = known?.sid === sid && limit === FIRST_MESSAGES && isRecent(known)
  return isFresh ? known.rows : read(sid, limit)
}

/** Whom the user plays in a group that is just being opened: its first frame tells who speaks. */
export const ownRolesAhead = (groupId: string) =>
  ownRoles?.groupId === groupId && isRecent(ownRoles) ? ownRoles.rows : undefined
