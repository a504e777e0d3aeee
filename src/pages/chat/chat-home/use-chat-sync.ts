import { onMounted, onUnmounted, ref } from 'vue'
import { MINUTE } from '@/base/durations'
import { serviceTime } from '@/base/service-clock'
import { singleFlight } from '@/base/single-flight'
import { createThrottle, timeoutOrReject } from '@/base/timing'
import { network } from '@/host/app'
import { events, listen } from '@/host/events'
import { onShow } from '@/host/pages'
import { storage } from '@/host/storage'
import { lastSyncKey } from '@/messaging/store/user-tables'
import { syncStartTime } from '@/messaging/sync/history'
import { MessageSync } from '@/messaging/sync/message-sync'
import type { SyncProgress } from '@/messaging/sync/progress'
import { useRedDotStore } from '@/stores/red-dots'
import { useUserStore } from '@/stores/user'

const EVERY = 600
const LONGEST = MINUTE
/** Sooner than this nobody has to be told of it. */
const UNNOTICED = 600
/** Between two readings of what a sync has brought so far. */
const LOOK_EVERY = 500

/**
 * Brings what the device has missed: at once, then after ten minutes or when the network is back. Messages
 * that come meanwhile are stored without it.
 */
export function useChatSync() {
  const { user } = useUserStore()
  const key = lastSyncKey(user.id)
  /** The device is new to the account: what it has not brought yet, nobody knows. */
  const isFirstSync = ref(!storage.get(key))
  const hasFailed = ref(false)
  /** For so long that the user is told. */
  const loading = ref(false)
  let isSynced = false
  /** The store has begun anew: what a running sync has brought so far went with the old one. */
  let isEmptied = false

  const tellNews = () => events.emit('TIM_CONVERSATION_LIST_UPDATED')
  const inPassing = createThrottle()
  const showNews = ({ shouldRefreshUI }: SyncProgress) =>
    void (shouldRefreshUI && inPassing(tellNews, LOOK_EVERY, false))

  async function run() {
    hasFailed.value = false
    const notice = setTimeout(() => (loading.value = true), UNNOTICED)
    try {
      if (!storage.get(key)) storage.set(key, syncStartTime(user.id))
      do {
        isEmptied = false
        await timeoutOrReject({ fn: () => MessageSync.syncFromIMSDK(showNews), timeout: LONGEST })
      } while (isEmptied)
      storage.set(key, Math.floor(serviceTime()))
      isSynced = true
    } catch {
      hasFailed.value = true // the next show tries again
    } finally {
      clearTimeout(notice)
      loading.value = false
      isFirstSync.value = false
      useRedDotStore().$patch({ isFirstCount: false })
      tellNews()
    }
  }

  const sync = () => singleFlight(`chatSync/${user.id}`, run)

  const isDue = () => !isSynced || serviceTime() - storage.get(key) > EVERY
  const syncWhenDue = () => void (isDue() && sync())

  // The page may be there long before it shows.
  onMounted(syncWhenDue)
  onShow(syncWhenDue)
  listen('DATABASE_REPLACED', () => {
    isFirstSync.value = isEmptied = true
    void sync()
  })
  onUnmounted(network.onChange(({ isConnected }) => isConnected && syncWhenDue()))

  return { isFirstSync, hasFailed, loading, sync }
}
