import { createQueue } from '@/base/queue'
import { randomId } from '@/base/random-ids'
import { events } from '@/host/events'
import { beforeRenewal } from '@/host/release'
import { beforeLeaving } from './connection'
import { tablesOf } from './user-tables'

// Texts that users are writing, by the place where they write. They are in memory as well as stored: so fields have
// them at once, and a device that can't store them keeps them as long as the app runs.

export interface KeptDraft {
  /** The `requestId` under which the draft is sent: a second try is then still the same request. */
  id: string
  /** As JSON. */
  content: string
}

/** So many drafts are kept, the newest ones. */
const MOST = 200

const accounts = new Map<string, Map<string, KeptDraft>>()
const recalls = new Map<string, Promise<void>>()
/** One write after the other: the last one stays. */
const inOrder = createQueue()

function draftsOf(userId: string) {
  const drafts = accounts.get(userId) ?? new Map<string, KeptDraft>()
  accounts.set(userId, drafts)
  return drafts
}

async function read(userId: string) {
  const tables = tablesOf(userId)
  const name = tables.table('unsentdraft')
  const newest = `select rowid from ${name} order by rowid desc limit ${MOST}`
  const rows = await tables.query<{ id: string; requestId: string; content: string }>(
    `select id, requestId, content from ${name} where rowid in (${newest})`,
  )
  const drafts = draftsOf(userId)
  for (const { id: key, requestId: id, content } of rows) if (!drafts.has(key)) drafts.set(key, { id, content })
  await tables.query(`delete from ${name} where rowid not in (${newest})`)
}

/** Brings what an earlier run of the app has kept; to be awaited before fields open. */
export function recallDrafts(userId: string) {
  const recall = recalls.get(userId) ?? read(userId).catch(error => console.warn('Drafts were not read', error))
  recalls.set(userId, recall)
  return recall
}

/** Where the composer of a conversation or group keeps its own. */
export const chatDraftKey = (conversation: string) => `chat-${conversation}`

export const keptDraft = (userId: string, key: string) => accounts.get(userId)?.get(key)

/** Resolves when the device has it, or can't take it. */
async function store(userId: string, key: string) {
  if (!userId) return
  const write = async () => {
    const tables = tablesOf(userId)
    const draft = keptDraft(userId, key)
    await (draft
      ? tables.query(
          `insert or replace into ${tables.table('unsentdraft')} (id, requestId, content) values (?, ?, ?)`,
          [...[key, draft.id, draft.content]],
        )
      : tables.query(`delete from ${tables.table('unsentdraft')} where id = ?`, [key]))
  }
  await inOrder(write).catch(error => console.warn('A draft lasts only as long as the app', error))
}

export function keepDraft(userId: string, key: string, draft: KeptDraft) {
  draftsOf(userId).set(key, draft)
  return store(userId, key)
}

export function dropDraft(userId: string, key: string) {
  if (!draftsOf(userId).delete(key)) return Promise.resolve()
  return store(userId, key)
}

/** The draft with this id, as it stands now. */
export const draftOf = (userId: string, id: string) => [...draftsOf(userId).values()].find(draft => draft.id === id)

/** Deletes a draft that was sent in the background. If the user has gone on writing, the text stays, as a new draft. */
export async function dropSent(userId: string, sent: KeptDraft) {
  await recallDrafts(userId)
  for (const [key, { id, content }] of draftsOf(userId)) {
    if (id !== sent.id) continue
    await (content === sent.content ? dropDraft(userId, key) : keepDraft(userId, key, { id: randomId(), content }))
  }
}

// The new file may lack drafts of the damaged one.
events.on('DATABASE_REPLACED', () => {
  for (const [userId, drafts] of accounts) for (const key of drafts.keys()) void store(userId, key)
})

beforeRenewal(() => inOrder(async () => {}))
beforeLeaving(() => {
  events.emit('APP_LEAVES_BUILD')
  return inOrder(async () => {})
})
