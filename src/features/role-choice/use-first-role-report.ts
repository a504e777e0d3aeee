import { usePageTracker } from '@/core/use-page-tracker'

/** In set-up of a page where a new user finds the first role: reports the find, and how long it took. */
export function useFirstRoleReport() {
  const { track, trackPageDuration } = usePageTracker()
  return () => {
    track('Beginner_click_3').catch(() => {})
    trackPageDuration('Novice_Time_2').catch(() => {})
  }
}
