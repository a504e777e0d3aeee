import { onMounted, onUnmounted, ref, shallowRef } from 'vue'
import type { AppVersion } from '@/api/records/account'
import { openOnboarding } from '@/api/onboarding'
import { $const } from '@/base/constants'
import { globalData } from '@/base/global-data'
import { throttle } from '@/base/timing'
import { enterHomeTab } from '@/core/home-tab'
import { switchIMUser } from '@/core/messaging/user'
import { relaunchOnLogin } from '@/core/sign-out'
import { probeNetworkType } from '@/core/startup/runner'
import { takeUpdate } from '@/core/update/find-update'
import { events, listen } from '@/host/events'
import { page } from '@/host/pages'
import { useUserStore } from '@/stores/user'

const NO_NETWORK_AFTER = 12_000
const TAP_PAUSE = 1000
const AGAIN_AFTER = 2000

/** Loaded only when there is a new version. */
export const loadUpdatePrompt = () => import('@/features/update/update-prompt.vue')

/** Waits until the start-up has loaded the app, and leads on from the entry page. */
export function useStartGate() {
  const own = page()
  const showNoNetwork = ref(false)
  /** A new version that comes before everything else. */
  const update = shallowRef<AppVersion | null>(null)
  let isLeading = false
  let isVersionChecked = false

  /** Once for each page: who comes back from the store is not asked again. */
  async function isUpdateOffered() {
    if (!isVersionChecked) {
      const found = await takeUpdate()
      if (found) await loadUpdatePrompt() // without it nobody could answer
      isVersionChecked = true
      update.value = found
    }
    return update.value !== null
  }

  async function lead() {
    const { user } = useUserStore()
    if (!user.id) return relaunchOnLogin()
    if (globalData.isNewUser) return openOnboarding()
    if (user.isVisit === 1 && ['prod', 'pre'].includes($const.env)) await switchIMUser(user)
    if (!(await isUpdateOffered())) await enterHomeTab()
  }

  let again: ReturnType<typeof setTimeout> | undefined
  /** A lost network can keep away what comes next: it is tried again, at once by a tap on the notice. */
  async function leadOn() {
    if (isLeading) return
    clearTimeout(again)
    isLeading = true
    await lead().catch(() => (again = setTimeout(() => own.isInFront() && leadOn(), AGAIN_AFTER)))
    isLeading = false
  }

  const tell = () => (showNoNetwork.value = !update.value)
  const notice = setTimeout(tell, NO_NETWORK_AFTER)
  // The phone knows already that there is nothing to wait for.
  void probeNetworkType().then(type => type === 'none' && !globalData.isOnLoadApp && tell())
  listen('APP_LOADED', leadOn)
  listen('STARTUP_NO_NETWORK_DONE', leadOn)
  onMounted(() => globalData.isOnLoadApp && leadOn())
  onUnmounted(() => clearTimeout(notice))

  return {
    showNoNetwork,
    update,
    /** The app tries at once, whenever its next attempt was due. */
    clickNoNetwork: () => throttle(() => events.emit('STARTUP_NO_NETWORK'), TAP_PAUSE),
    putOffUpdate() {
      update.value = null
      return enterHomeTab().catch(tell)
    },
  }
}
