import { storeToRefs } from 'pinia'
import { ref, toValue, watch, type MaybeRefOrGetter } from 'vue'
import { database } from '@/messaging/store/database'
import { useRedDotStore } from '@/stores/red-dots'

interface Options {
  /** The open conversation or group. */
  currentSid: MaybeRefOrGetter<string>
  isGroup: MaybeRefOrGetter<boolean>
}

/** Groups and friends that do not notify are not part of the chat tab's count. */
const SILENT = 1

/** What waits on the chat tab beside the open conversation. */
export function useOtherUnreadCount({ currentSid, isGroup }: Options) {
  const { ofChats } = storeToRefs(useRedDotStore())
  const otherUnreadCount = ref(0)

  async function unreadHere() {
    const tableName = toValue(isGroup) ? 'group' : 'conversation'
    const { items } = await database.queryItemsbykey({ tableName, key: 'id', keyvalue: toValue(currentSid) })
    const [row] = items
    const silence = row && ('selfInfo' in row ? row.selfInfo : 'isMuted' in row && row.isMuted)
    return Number(silence) === SILENT ? 0 : Number(row?.unread) || 0
  }

  watch(
    [ofChats, () => toValue(currentSid), () => toValue(isGroup)],
    async () => {
      const all = ofChats.value
      const here = all && (await unreadHere().catch(() => 0))
      if (all === ofChats.value) otherUnreadCount.value = Math.max(0, all - here)
    },
    { immediate: true },
  )
  return { otherUnreadCount }
}
