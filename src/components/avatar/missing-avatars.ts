import { useUserStore } from '@/stores/user'

/** Between two requests, in ms: while a list scrolls, row after row comes. */
const PAUSE = 300

let missing = new Set<string>()
let askedAt = -PAUSE

/** Asks for the looks of a role that the app has not met. What a whole screen misses goes into one request. */
export function requestAvatar(roleId: string) {
  const { userAvatarCache, refreshAvatarBatch } = useUserStore()
  if (!roleId || userAvatarCache.avatarMap.has(roleId)) return
  missing.add(roleId)
  if (missing.size > 1) return
  setTimeout(
    () => {
      const ids = [...missing]
      missing = new Set()
      askedAt = performance.now()
      void refreshAvatarBatch(ids)
    },
    askedAt + PAUSE - performance.now(),
  )
}
