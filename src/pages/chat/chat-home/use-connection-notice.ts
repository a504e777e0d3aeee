import { computed, onUnmounted, ref, watch } from 'vue'
import { network } from '@/host/app'
import { onShow } from '@/host/pages'
import { messaging } from '@/messaging/current-client'
import { useUserStore } from '@/stores/user'

/** In ms: most connections are back sooner, and nobody has to be told. */
const PATIENCE = 5000

/** Whether the phone has no network, and what the user is told when messages can't come; nothing when they can. */
export function useConnectionNotice() {
  const isOffline = ref(false)
  const take = (type: string) => (isOffline.value = type === 'none')
  void network.type().then(take)
  onUnmounted(network.onChange(({ networkType }) => take(networkType)))

  const isCutOff = ref(false)
  let timer: ReturnType<typeof setTimeout>
  const { user } = useUserStore()
  // Visitors have no messaging login.
  const isWaiting = () => messaging.userID === user.id && !messaging.isReady
  function wait() {
    clearTimeout(timer)
    isCutOff.value = false
    if (isWaiting()) timer = setTimeout(() => (isCutOff.value = true), PATIENCE)
  }
  watch(isWaiting, wait)
  // Also when the app comes back: it was cut off while it slept.
  onShow(wait)
  onUnmounted(() => clearTimeout(timer))

  const notice = computed(() => {
    if (isOffline.value) return '网络不可用，请检查网络设置'
    return isCutOff.value ? '聊天服务已断开，正在重新连接' : ''
  })
  return { isOffline, notice }
}
