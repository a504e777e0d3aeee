import { network } from '@/host/app'
import { useUserStore } from '@/stores/user'

/** Between two requests, in ms: while a list scrolls, row after row comes. */
const PAUSE = 300

const missing = new Set<string>()
let timer: ReturnType<typeof setTimeout> | undefined
let askedAt = -PAUSE

async function ask() {
  timer = undefined
  askedAt = performance.now()
  const ids = [...missing]
  missing.clear()
  const { userAvatarCache, refreshAvatarBatch } = useUserStore()
  await refreshAvatarBatch(ids)
  const { avatarMap, refreshingUserIds } = userAvatarCache
  // What has failed goes with the next request.
  for (const id of ids) if (!avatarMap.has(id) && !refreshingUserIds.has(id)) missing.add(id)
}
const askSoon = () => void (timer ??= setTimeout(ask, askedAt + PAUSE - performance.now()))

network.onChange(({ isConnected }) => isConnected && missing.size && askSoon())

/** Asks for the looks of a role that the app has not met. What a whole screen misses goes into one request. */
export function requestAvatar(roleId: string) {
  if (!roleId || useUserStore().userAvatarCache.avatarMap.has(roleId)) return
  missing.add(roleId)
  askSoon()
}
