import { useUserStore } from '@/stores/user'

let missing = new Set<string>()

/** Asks for the looks of a role that the app has not met. What a whole screen misses goes into one request. */
export function requestAvatar(roleId: string) {
  const { userAvatarCache, refreshAvatarBatch } = useUserStore()
  if (!roleId || userAvatarCache.avatarMap.has(roleId)) return
  missing.add(roleId)
  if (missing.size > 1) return
  setTimeout(() => {
    const ids = [...missing]
    missing = new Set()
    void refreshAvatarBatch(ids)
  })
}
