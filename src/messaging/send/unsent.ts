import { toRaw } from 'vue'
import { session } from '@/api/session'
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
}

/** What a row sends, and sends again after a failure. */
const deliveries = new WeakMap<SentRow, Delivery>()

/**
 * The rows of chat pages that have not gone out, in the order in which they were written. They outlive their page and,
 * unless their file is gone with it, the app.
 */
const unsent = new Set<SentRow>()

const storageKey = (userId: string) => `unsent_messages_${userId}`
const restored = new Set<string>()

/** Once for each account: what the last run of the app has left. */
function restore(userId: string) {
  if (restored.has(userId)) return
  restored.add(userId)
  const saved: Saved[] = storage.get(storageKey(userId)) || []
  for (const { row, delivery } of saved) {
    row.status = 'failed'
    deliveries.set(row, delivery)
    unsent.add(row)
  }
}

function save(userId: string) {
  const saved: Saved[] = []
  for (const row of unsent) {
    const delivery = deliveries.get(row)!
    const { list: _list, ...context } = delivery.context
    const isLasting = !delivery.draft.localPayload && !context.skipDbSync
    if (delivery.userId === userId && isLasting) saved.push({ row, delivery: { ...delivery, context } })
  }
  if (saved.length) storage.set(storageKey(userId), saved)
  else storage.remove(storageKey(userId))
}

export const deliveryOf = (row: SentRow) => deliveries.get(toRaw(row))

/** To be called before a message goes out, for the first time or again. */
export function keepUnsent(row: SentRow, delivery: Delivery) {
  deliveries.set(toRaw(row), delivery)
  if (!delivery.context.list) return
  restore(delivery.userId)
  unsent.add(toRaw(row))
  save(delivery.userId)
}

/** A message has gone out, or the user has removed it. */
export function forgetUnsent(row: SentRow) {
  if (unsent.delete(toRaw(row))) save(deliveryOf(row)!.userId)
}

const conversationOf = (row: SentRow) => ('groupid' in row ? row.groupid : row.roleSessionId)

/**
 * Shows in a page that opens what was written in its conversation before and has not gone out. `sid`: the role pair's
 * conversation, or the group.
 */
export function showUnsent(sid: string, list: ChatList) {
  restore(session.userId())
  for (const row of [...unsent]) if (!row._tempId) forgetUnsent(row) // it has arrived after all
  for (const row of unsent) {
    const delivery = deliveries.get(row)!
    if (conversationOf(row) !== sid || delivery.userId !== session.userId()) continue
    delivery.context = { ...delivery.context, list }
    list.add(row)
  }
}
