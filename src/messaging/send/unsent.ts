import { toRaw } from 'vue'
import { session } from '@/api/session'
import { files } from '@/host/files'
import { storage } from '@/host/storage'
import type { SendOptions } from '../client/types'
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

interface Saved {
  row: SentRow
  delivery: Delivery
  copies?: Copies
}

/** Of the picked files, which themselves die with the app, by their paths. */
type Copies = Record<string, string>
const COPIES = '_doc/unsent/'

/** What a row sends, and sends again after a failure. */
const deliveries = new WeakMap<SentRow, Delivery>()
const copiesOf = new WeakMap<SentRow, Copies>()

/** The rows of chat pages that have not gone out, in the order in which they were written. They outlive page and app. */
const unsent = new Set<SentRow>()

const storageKey = (userId: string) => `unsent_messages_${userId}`
const restored = new Set<string>()
/** Accounts whose files are being read. */
const reading = new Map<string, Promise<void>>()

function take(saved: Saved[]) {
  for (const { row, delivery, copies } of saved) {
    row.status = 'failed'
    deliveries.set(row, delivery)
    if (copies) copiesOf.set(row, copies)
    unsent.add(row)
  }
}

/** The message with files as if they had just been picked; nothing when they are lost. */
async function withFiles(saved: Saved): Promise<Saved[]> {
  let text = JSON.stringify(saved)
  try {
    for (const [path, copy] of Object.entries(saved.copies ?? {})) {
      const picked = await files.temporaryCopy(copy)
      text = text.replaceAll(path, picked).replaceAll(encodeURIComponent(path), encodeURIComponent(picked)) // the row's payload
    }
  } catch {
    return []
  }
  return [JSON.parse(text)]
}

/** Once for each account: what the last run of the app has left. */
function restore(userId: string) {
  if (restored.has(userId)) return
  restored.add(userId)
  const saved = storage.list<Saved>(storageKey(userId))
  if (!saved.some(({ copies }) => copies)) return take(saved)
  const read = Promise.all(saved.map(withFiles)).then(all => {
    take(all.flat())
    reading.delete(userId)
    save(userId)
  })
  reading.set(userId, read)
}

function save(userId: string) {
  if (reading.has(userId)) return
  const saved: Saved[] = []
  for (const row of unsent) {
    const delivery = deliveries.get(row)!
    const copies = copiesOf.get(row)
    const { list: _list, ...context } = delivery.context
    const isLasting = (!delivery.draft.localPayload || copies) && !context.skipDbSync
    if (delivery.userId === userId && isLasting) saved.push({ row, delivery: { ...delivery, context }, copies })
  }
  if (saved.length) storage.set(storageKey(userId), saved)
  else storage.remove(storageKey(userId))
}

const removeCopies = (copies: Copies) =>
  Promise.all(Object.values(copies).map(copy => files.remove(copy))).catch(() => {})

async function copyFiles(row: SentRow, { draft, ID, userId }: Delivery) {
  const picked = Object.values(draft.payload.file as object).flat()
  const copies: Copies = {}
  for (const path of picked.filter(value => typeof value === 'string')) {
    copies[path] = `${COPIES}${ID}_${Object.keys(copies).length}`
    await files.copy(path, copies[path])
  }
  if (!unsent.has(row)) return removeCopies(copies)
  copiesOf.set(row, copies)
  save(userId)
}

export const deliveryOf = (row: SentRow) => deliveries.get(toRaw(row))

/** To be called before a message goes out, for the first time or again. */
export function keepUnsent(row: SentRow, delivery: Delivery) {
  deliveries.set(toRaw(row), delivery)
  if (!delivery.context.list) return
  restore(delivery.userId)
  unsent.add(toRaw(row))
  save(delivery.userId)
  const isCopied = !delivery.draft.localPayload || delivery.context.skipDbSync || copiesOf.has(toRaw(row))
  if (!isCopied) copyFiles(toRaw(row), delivery).catch(() => {}) // it is lost then if the app ends now
}

/** A message has gone out, or the user has removed it. */
export function forgetUnsent(row: SentRow) {
  if (!unsent.delete(toRaw(row))) return
  save(deliveryOf(row)!.userId)
  void removeCopies(copiesOf.get(toRaw(row)) ?? {})
}

/** The user has removed the message before it went out. */
export const isRemoved = (row: SentRow) => Boolean(deliveryOf(row)?.context.list) && !unsent.has(toRaw(row))

const conversationOf = (row: SentRow) => ('groupid' in row ? row.groupid : row.roleSessionId)

/**
 * Shows in a page that opens what was written in its conversation before and has not gone out. `sid`: the role pair's
 * conversation, or the group.
 */
export function showUnsent(sid: string, list: ChatList) {
  const userId = session.userId()
  restore(userId)
  for (const row of [...unsent]) if (!row._tempId) forgetUnsent(row) // it has arrived after all
  function show() {
    for (const row of unsent) {
      const delivery = deliveries.get(row)!
      const isShown = delivery.context.list === list
      if (isShown || conversationOf(row) !== sid || delivery.userId !== userId) continue
      delivery.context = { ...delivery.context, list }
      list.add(row)
    }
  }
  show()
  void reading.get(userId)?.then(show)
}
