import { firstRunKey } from '@/api/onboarding'
import { storage } from '@/host/storage'
import { useUserStore } from '@/stores/user'

type Told = ReturnType<typeof useUserStore>['guideInfo']

/**
 * In set-up of a page that new accounts pass. Whoever comes back after a break goes on there, with all that he has told
 * before; it is forgotten at the end.
 */
export function useFirstRun(page: 'welcome' | 'info' | 'card' | 'chat') {
  const store = useUserStore()
  const key = firstRunKey()
  const keep = (more: Record<string, unknown>) => storage.set(key, { ...storage.record(key), ...more })

  const { gender, birth, hobby } = storage.record<string>(key)
  if (hobby) store.setGuideInfo({ gender, birth, hobby })
  keep({ page })

  return {
    told: store.guideInfo,
    tell(told: Partial<Told>) {
      store.setGuideInfo(told)
      keep(told)
    },
    place: storage.record(key).talk,
    keepPlace: (talk: unknown) => keep({ talk }),
    end: () => storage.remove(key),
  }
}
