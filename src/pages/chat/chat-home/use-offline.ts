/*
 * Reads the network type once at set-up, then follows its changes until unmount; only 'none'
 * counts as offline.
 */
import { onUnmounted, ref } from 'vue'
import { network } from '@/host/app'

/** Whether the phone has no network. */
export function useOffline() {
  const isOffline = ref(false)
  const take = (type: string) => (isOffline.value = type === 'none')
  void network.type().then(take)
  onUnmounted(network.onChange(({ networkType }) => take(networkType)))
  return isOffline
}
