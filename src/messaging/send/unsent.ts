import { toRaw } from 'vue'
import { session } from '@/api/session'
import { createQueue } from '@/base/queue'
import { events } from '@/host/events'
import { files } from '@/host/files'
import type { SendOptions } from '../client/types'
import { tablesOf, type UserTables } from '../store/user-tables'
import type { ChatList, SendContext, SentRow } from './context'
import type { Draft } from './draft'

/** A message from the moment it was written. */
export interface Delivery {
  /** The account that wrote it. */
  userId: string
  draft: Omit<Draft, 'push'>
  options: SendOptions
  context: SendContext
  ID: string
  cloudCustomData: string
  callStack?: string
}

/** What the store keeps of a message, as JSON. */
interface Saved {
  row: SentRow
  delivery: Delivery
}

/** What a row sends, and sends again after a failure. */
const deliveries = new WeakMap<SentRow, Delivery>()
export const deliveryOf = (row: SentRow) => deliveries.get(toRaw(row))

/** The rows of chat pages that have not gone out, by message id, in the order in which they were written. */
const unsent = new Map<string, SentRow>()
/** Ids of those that the device has stored. */
const kept = new Set<string>()

const folderOf = (userId: string) => `_doc/unsent/${userId}`
const conversationOf = (row: SentRow) => ('groupid' in row ? row.groupid : row.roleSessionId)

/** One message after the other, so that they appear as they were written, however large their files are. */
const inOrder = createQueue()

/** The picked files, which themselves die with the app, and where their copies lie. */
function copiesOf({ draft, ID, userId }: Delivery) {
  if (!draft.localPayload) return []
  const picked = Object.values(draft.payload.file as object).flat()
  return picked
    .filter(value => typeof value === 'string')
    .map((path, index) => ({ path, copy: `${folderOf(userId)}/${ID}_${index}` }))
}

async function copyFiles(delivery: Delivery) {
  for (const { path, copy } of copiesOf(delivery)) await files.copy(path, copy)
}

async function save(row: SentRow, delivery: Delivery) {
  const { list: _list, ...context } = delivery.context
  const saved: Saved = { row, delivery: { ...delivery, context } }
  const tables = tablesOf(delivery.userId)
  const values = [delivery.ID, conversationOf(row), JSON.stringify(saved)]
  await tables.query(`insert or replace into ${tables.table('unsent')} (id, chat, saved) values (?, ?, ?)`, values)
  kept.add(delivery.ID)
}

/**
 * To be awaited before a message appears in its chat: from then on it outlives page and app, with its files. Where the
 * device can't take it, it lasts as long as the app.
 */
export const keepUnsent = (row: SentRow, delivery: Delivery) =>
  inOrder(async () => {
    deliveries.set(toRaw(row), delivery)
    if (!delivery.context.list) return
    if (!kept.has(delivery.ID)) {
      await copyFiles(delivery)
        .then(() => save(row, delivery))
        .catch(error => console.warn('A message is not kept until it is sent', error))
    }
    unsent.delete(delivery.ID)
    unsent.set(delivery.ID, toRaw(row))
  })

/** A message has gone out, or the user has removed it. */
export function forgetUnsent(row: SentRow) {
  const delivery = deliveryOf(row)
  if (!delivery || !unsent.delete(delivery.ID)) return
  const tables = tablesOf(delivery.userId)
  inOrder(async () => {
    await tables.query(`delete from ${tables.table('unsent')} where id = ?`, [delivery.ID])
    for (const { copy } of copiesOf(delivery)) await files.remove(copy)
  }).catch(() => {}) // the next start finds that it was sent
}

/** Resolves when the device has stored whatever was given to senders before. */
export const allKept = () => inOrder(async () => {})

/** Copies without a message: the app has ended before it appeared, or after it was sent. */
async function removeStrayCopies(tables: UserTables) {
  const rows = await tables.query(`select id from ${tables.table('unsent')}`)
  const known = new Set(rows.map(({ id }) => id))
  for (const copy of await files.list(folderOf(tables.userId))) {
    const id = copy.slice(folderOf(tables.userId).length + 1).replace(/_\d+$/, '')
    if (!known.has(id)) await files.remove(copy)
  }
}

// The new file may lack messages of the damaged one that are still known here.
events.on('DATABASE_REPLACED', () => {
  for (const [id, row] of unsent) if (kept.has(id)) inOrder(() => save(row, deliveryOf(row)!)).catch(() => {})
})

/** The user has removed a whole conversation, by the id of its role pair or group. */
export async function forgetUnsentIn(chat: string) {
  const userId = session.userId()
  for (const [id, row] of unsent) {
    if (conversationOf(row) === chat && deliveryOf(row)!.userId === userId) unsent.delete(id)
  }
  const tables = tablesOf(userId)
  await inOrder(async () => {
    await tables.query(`delete from ${tables.table('unsent')} where chat = ?`, [chat])
    await removeStrayCopies(tables).catch(() => {}) // the next start does it
  })
}

/**
 * For a page that sends into a chat below it: the message is kept like one from the chat, which shows it with
 * `showUnsent` as soon as it is in front.
 */
export const shownByItsChat: ChatList = { add: row => row, settle() {}, remove() {} }

/** The user has removed the message before it went out. */
export const isRemoved = (row: SentRow) => {
  const delivery = deliveryOf(row)
  return Boolean(delivery?.context.list) && !unsent.has(delivery!.ID)
}

/** The message with files as if they had just been picked. */
async function read(text: string): Promise<Saved> {
  for (const { path, copy } of copiesOf((JSON.parse(text) as Saved).delivery)) {
    const picked = await files.temporaryCopy(copy)
    text = text.replaceAll(path, picked).replaceAll(encodeURIComponent(path), encodeURIComponent(picked)) // the row's payload
  }
  return JSON.parse(text)
}

const hasArrived = (tables: UserTables) =>
  `exists (select 1 from ${tables.table('message')} where roleSessionId = chat and messagekey = unsent.id)
    or exists (select 1 from ${tables.table('groupmessage')} where groupid = chat and messagekey = unsent.id)`

/** What the last run of the app has left in a conversation, save what has arrived after all. */
async function restore(userId: string, chat: string) {
  const tables = tablesOf(userId)
  const found = await tables.query<{ id: string; saved: string }>(
    `select id, saved from ${tables.table('unsent')} as unsent where chat = ? and not (${hasArrived(tables)}) order by rowid`,
    [chat],
  )
  for (const { id, saved } of found) {
    if (unsent.has(id)) continue
    const { row, delivery } = await read(saved)
    row.status = 'failed'
    deliveries.set(row, delivery)
    unsent.set(id, row)
    kept.add(id)
  }
}

/** Failed messages that go out by themselves, also those that the last run of the app has left. */
export async function owedRows() {
  const userId = session.userId()
  if (!userId) return []
  const tables = tablesOf(userId)
  const isOwed = "json_extract(saved, '$.delivery.context.isOwed')"
  await inOrder(async () => {
    const chats = await tables.query<{ chat: string }>(
      `select distinct chat from ${tables.table('unsent')} where ${isOwed}`,
    )
    for (const { chat } of chats) await restore(userId, chat)
  }).catch(error => console.warn('Owed messages were not read', error))
  return [...unsent.values()].filter(row => {
    const { context, userId: writer } = deliveryOf(row)!
    return context.isOwed && writer === userId && row.status === 'failed'
  })
}

/** The newest message of each chat that has failed to go out, in this run of the app or the last. */
export async function failedByChat() {
  const userId = session.userId()
  const failed = new Map<string, SentRow>()
  if (!userId) return failed
  const tables = tablesOf(userId)
  const rows = await tables.query<{ id: string; chat: string; saved: string }>(
    `select id, chat, saved from ${tables.table('unsent')} as unsent where not (${hasArrived(tables)}) order by rowid`,
  )
  for (const { id, chat, saved } of rows) {
    const row = unsent.get(id) ?? ({ ...(JSON.parse(saved) as Saved).row, status: 'failed' } as SentRow)
    if (row.status === 'failed') failed.set(chat, row)
  }
  return failed
}

/** Accounts whose stray copies were looked for in this run of the app. */
const tidied = new Set<string>()

/**
 * Shows in a page that opens what was written in its conversation before and has not gone out. `sid`: the role pair's
 * conversation, or the group.
 */
export async function showUnsent(sid: string, list: ChatList) {
  const userId = session.userId()
  for (const row of [...unsent.values()]) if (!row._tempId) forgetUnsent(row) // it has arrived after all
  await inOrder(() => restore(userId, sid)).catch(error => console.warn('Unsent messages were not read', error))
  for (const row of unsent.values()) {
    const delivery = deliveryOf(row)!
    const isShown = delivery.context.list === list
    if (isShown || conversationOf(row) !== sid || delivery.userId !== userId) continue
    delivery.context = { ...delivery.context, list }
    list.add(row)
  }
  if (tidied.has(userId)) return
  tidied.add(userId)
  inOrder(() => removeStrayCopies(tablesOf(userId))).catch(() => {})
}
