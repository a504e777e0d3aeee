import { watch } from 'vue'
import { ownKey } from '@/base/storage-keys'
import { storage } from '@/host/storage'
import { chatCounters, useRedDotStore } from '@/stores/red-dots'
import { useUserStore } from '@/stores/user'

const keyOf = (userId: string) => ownKey`chat_counts_${userId}`

/**
 * What waits behind the chat tab is counted in several places, one after the other: a start goes on from what was known
 * last. On a device that is new to the account the tab tells nothing until all has been counted.
 */
export function keepChatCounts() {
  const { user } = useUserStore()
  const redDots = useRedDotStore()
  watch(
    () => user.id,
    id => {
      const counts = id ? storage.record<number>(keyOf(id)) : {}
      if (id) redDots.$patch({ ...counts, isFirstCount: !Object.keys(counts).length })
    },
    { flush: 'sync' },
  )
  watch(
    () => (redDots.isFirstCount ? undefined : chatCounters.map(name => [name, redDots[name]])),
    counts => counts && user.id && storage.set(keyOf(user.id), Object.fromEntries(counts)),
  )
}
