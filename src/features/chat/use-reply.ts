import { onUnmounted, shallowRef, toRaw } from 'vue'
import { listen } from '@/host/events'
import { storage } from '@/host/storage'
import type { Quote } from '@/messages/quote'
import { useUserStore } from '@/stores/user'
import type { ShownRow } from './shown-row'

/** The message that the next text answers. It is kept over a visit to another page or a restart. */
export function useReply(conversation: string, storageName: string) {
  const key = `chatReplay_${useUserStore().user.id}_${storageName}`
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

  onUnmounted(() => {
    if (storageName) storage.set(key, quote.value)
  })

  return { quote, clear, answer: (row: ShownRow) => void (quote.value = { ...toRaw(row) }) }
}

export type Reply = ReturnType<typeof useReply>
