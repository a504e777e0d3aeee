import { onMounted, onUnmounted, ref } from 'vue'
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
import { useUserStore } from '@/stores/user'

const EVERY = 600
const LONGEST = 60_000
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

  const tellNews = () => events.emit('TIM_CONVERSATION_LIST_UPDATED')
  const inPassing = createThrottle()

  async function run() {
    hasFailed.value = false
    const notice = setTimeout(() => (loading.value = true), UNNOTICED)
    try {
      if (!storage.get(key)) storage.set(key, syncStartTime(user.id))
      await timeoutOrReject({
        fn: () =>
          MessageSync.syncFromIMSDK(({ shouldRefreshUI }) => shouldRefreshUI && inPassing(tellNews, LOOK_EVERY, false)),
        timeout: LONGEST,
      })
      storage.set(key, Math.floor(serviceTime()))
      isSynced = true
    } catch {
      hasFailed.value = true // the next show tries again
    } finally {
      clearTimeout(notice)
      loading.value = false
      isFirstSync.value = false
      tellNews()
    }
  }

  const sync = () => singleFlight(`chatSync/${user.id}`, run)

  const isDue = () => !isSynced || serviceTime() - storage.get(key) > EVERY
  const syncWhenDue = () => void (isDue() && sync())

  // The page may be there long before it shows.
  onMounted(syncWhenDue)
  onShow(syncWhenDue)
  listen('DATABASE_REPLACED', () => void sync())
  onUnmounted(network.onChange(({ isConnected }) => isConnected && syncWhenDue()))

  return { isFirstSync, hasFailed, loading, sync }
}
