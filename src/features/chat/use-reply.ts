import { onUnmounted, shallowRef, toRaw } from 'vue'
import { ownKey } from '@/base/storage-keys'
import { listen } from '@/host/events'
import { storage } from '@/host/storage'
import type { Quote } from '@/messages/quote'
import { database } from '@/messaging/store/database'
import { useUserStore } from '@/stores/user'
import type { ShownRow } from './shown-row'

/** The message that the next text answers. It is kept over a visit to another page or a restart. */
export function useReply(conversation: string, storageName: string) {
  const key = ownKey`chatReplay_${useUserStore().user.id}_${storageName}`
  const isOfThisChat = (row?: Partial<ShownRow>) =>
    row && ('groupid' in row ? row.groupid : 'roleSessionId' in row && row.roleSessionId) === conversation

  const stored = storageName ? storage.record(key) : {}
  const quote = shallowRef<Quote & { messagekey?: string }>(isOfThisChat(stored) ? stored : {})

  function clear() {
    quote.value = {}
    if (storageName) storage.remove(key)
  }

  // What its author takes back must not go out again; a message that changes sides comes back by itself.
  listen('MessageRevoked', ({ id, revokeReason }) => {
    if (!revokeReason && id === quote.value.messagekey) clear()
  })

  /** That may have happened while the chat was closed. */
  async function dropRevoked(id: string) {
    const tableName = 'groupid' in stored ? 'groupmessage' : 'message'
    const { items } = await database.queryItemsbykey({ tableName, key: 'id', keyvalue: id })
    if (Number(items[0]?.isRevoke) === 1 && quote.value.id === id) clear()
  }
  if (quote.value.id) dropRevoked(quote.value.id).catch(() => {}) // what can't be read was not taken back either

  onUnmounted(() => {
    if (storageName) storage.set(key, quote.value)
  })

  return { quote, clear, answer: (row: ShownRow) => void (quote.value = { ...toRaw(row) }) }
}

export type Reply = ReturnType<typeof useReply>
