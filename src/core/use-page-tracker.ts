import { onMounted } from 'vue'
import { commonApi } from '@/api'
import { pages } from '@/host/pages'
import { useUserStore } from '@/stores/user'

/** Events that were reported in this run of the app, by name and user. */
const reported = new Set<string>()

/** Each event once per user and run. */
export async function track(event: string, fields: Record<string, unknown> = {}) {
  const key = `${event}-${useUserStore().user.id}`
  if (reported.has(key)) return
  reported.add(key)
  await commonApi.eventInfo({ event, ...fields })
}

/** Reports to the operators how new users take their first steps, and for how long. */
export function usePageTracker() {
  let enteredAt = 0
  let hasSentDuration = false

  function resetTimer() {
    enteredAt = Date.now()
    hasSentDuration = false
  }
  onMounted(resetTimer)

  /** In whole seconds. */
  const getCurrentDuration = () => (enteredAt ? Math.round((Date.now() - enteredAt) / 1000) : 0)

  return {
    track,
    async trackPageDuration(event: string) {
      const duration = getCurrentDuration()
      if (duration <= 0 || hasSentDuration) return
      await track(event, { duration })
      hasSentDuration = true
    },
    resetTimer,
    getCurrentDuration,
    getPageRoute: () => pages.stack().at(-1)?.route ?? '',
  }
}
