import { markRaw, shallowReactive } from 'vue'
import { userApi } from '@/api'
import { MINUTE } from '@/base/durations'
import { DeletionStatus, ItemType } from '@/base/enums'
import { withoutQuery } from '@/base/picture-address'
import { timeout } from '@/base/timing'

/** What a role wears, as lists and the worn-items request give it. */
export interface WornItemsRecord {
  userRoleId: string
  roleHeadIcon?: string
  roleName?: string
  /** The worn item's resource by item type. */
  itemMap?: Record<string, string>
  titleName?: string | null
  titleImage?: string | null
  deletionStatus?: number
}

export interface AvatarCacheEntry {
  userRoleId: string
  avatar: string
  avatarFrame: string
  nickname: string
  chatBubble: string
  titleName: string
  titleImage: string
  /** Only worn-items requests tell titles for sure: other lists leave them out. */
  isTitleLoaded: boolean
  deletionStatus: number
  lastUpdateTime: number
  expireTime: number
}

const REFRESH_DELAY = 5000
const TITLE_REFRESH_DELAY = 5000
const LIFETIME = 30 * MINUTE
const SOON = 5 * MINUTE
const BATCH_SIZE = 100
const BATCH_PAUSE = 200

const hasLooks = (entry: AvatarCacheEntry, looks: Partial<AvatarCacheEntry>) =>
  Object.entries(looks).every(([key, value]) => entry[key as keyof AvatarCacheEntry] === value)

const fetchWornItems = async (userRoleIds: string[]): Promise<WornItemsRecord[]> => {
  const records = (await userApi.getUserUsingItemList({ userRoleIds })).data?.dataList
  return Array.isArray(records) ? records : []
}

/**
 * The looks of every role that the app shows. It answers at once from memory, a stale entry included, and gathers
 * what must be asked for into a few requests.
 */
export function createAvatarCache() {
  const entries = shallowReactive(new Map<string, AvatarCacheEntry>())
  const cache = markRaw({
    avatarMap: entries,
    avatarMapReactive: entries,
    /** Ids that were asked for at least once. */
    fetchedUserIds: new Set<string>(),
    /** A page's own request for many roles runs. */
    isBatchFetching: false,
    refreshingUserIds: new Set<string>(),
    pendingRefreshIds: new Set<string>(),
    refreshTimer: undefined as ReturnType<typeof setTimeout> | undefined,
    REFRESH_DELAY,
    TITLE_REFRESH_DELAY,
  })
  const { refreshingUserIds, pendingRefreshIds, fetchedUserIds } = cache

  const lifetimeFromNow = () => ({ lastUpdateTime: Date.now(), expireTime: Date.now() + LIFETIME })
  const isAvatarCacheExpired = (entry?: AvatarCacheEntry | null) => !entry?.expireTime || Date.now() > entry.expireTime
  const expiresSoon = (entry: AvatarCacheEntry) => !isAvatarCacheExpired(entry) && entry.expireTime - Date.now() <= SOON

  function updateUserAvatarCache(record: WornItemsRecord, fromFetch = false) {
    const id = record?.userRoleId
    const previous = entries.get(id)
    // Once a role is gone for good, older lists must not bring it back.
    if (!id || previous?.deletionStatus === DeletionStatus.DELETING_DONE) return
    const hasTitle = 'titleName' in record || 'titleImage' in record
    const title = hasTitle ? record : previous
    const looks = {
      userRoleId: id,
      avatar: withoutQuery(record.roleHeadIcon),
      avatarFrame: record.itemMap?.[ItemType.AVATAR_FRAME] || '',
      nickname: record.roleName || '',
      chatBubble: record.itemMap?.[ItemType.CHAT_BUBBLE] || 'default',
      titleName: title?.titleName || '',
      titleImage: title?.titleImage || '',
      isTitleLoaded: fromFetch || hasTitle || (previous?.isTitleLoaded ?? false),
      deletionStatus: record.deletionStatus ?? DeletionStatus.NORMAL,
    }
    // A new entry draws every row of the role anew.
    if (previous && hasLooks(previous, looks)) Object.assign(previous, lifetimeFromNow())
    else entries.set(id, { ...looks, ...lifetimeFromNow() })
    fetchedUserIds.add(id)
    refreshingUserIds.delete(id)
  }

  /** With `isAnew` also those that are being asked for: that answer may be older than what a role has just put on. */
  async function refreshAvatarBatch(userRoleIds: string[], isAnew = false) {
    const ids = userRoleIds.filter(id => isAnew || !refreshingUserIds.has(id))
    ids.forEach(id => refreshingUserIds.add(id))
    for (let start = 0; start < ids.length; start += BATCH_SIZE) {
      if (start) await timeout(BATCH_PAUSE / 1000)
      const batch = ids.slice(start, start + BATCH_SIZE)
      try {
        // An id that the answer leaves out stays marked: it has nothing to tell and is not asked for again.
        for (const record of await fetchWornItems(batch)) updateUserAvatarCache(record, true)
      } catch {
        batch.forEach(id => refreshingUserIds.delete(id))
      }
    }
  }

  function scheduleRefreshUserAvatar(userRoleId: string, delay = REFRESH_DELAY) {
    if (refreshingUserIds.has(userRoleId) || pendingRefreshIds.has(userRoleId)) return false
    pendingRefreshIds.add(userRoleId)
    cache.refreshTimer ??= setTimeout(() => {
      const ids = [...pendingRefreshIds]
      pendingRefreshIds.clear()
      cache.refreshTimer = undefined
      void refreshAvatarBatch(ids)
    }, delay)
    return true
  }

  /** The cached entry, fresh or stale, or null; asks for a new one when that is due. */
  function getUserAvatarInfo(userRoleId: string) {
    const entry = entries.get(userRoleId) ?? null
    if (!entry?.isTitleLoaded) scheduleRefreshUserAvatar(userRoleId, TITLE_REFRESH_DELAY)
    else if (isAvatarCacheExpired(entry)) scheduleRefreshUserAvatar(userRoleId)
    return entry
  }

  /** One request for those of a page of roles that are missing or stale. */
  async function updateAvatarCacheBatch(userRoleIds: string[]) {
    const ids = userRoleIds.filter(id => isAvatarCacheExpired(entries.get(id)) && !refreshingUserIds.has(id))
    if (!ids.length) return
    ids.forEach(id => refreshingUserIds.add(id))
    try {
      for (const record of await fetchWornItems(ids)) updateUserAvatarCache(record, true)
    } catch (error) {
      ids.forEach(id => refreshingUserIds.delete(id))
      throw error
    }
  }

  async function forceUpdateUserAvatar(userRoleId: string) {
    try {
      const [record] = await fetchWornItems([userRoleId])
      if (record) updateUserAvatarCache(record, true)
      return record ?? null
    } catch {
      return null
    }
  }

  function edit(userRoleId: string, changes: Partial<AvatarCacheEntry>) {
    const entry = entries.get(userRoleId)
    if (!entry || entry.deletionStatus === DeletionStatus.DELETING_DONE) return
    entries.set(userRoleId, { ...entry, ...changes })
  }

  /** After the user has put on or taken off an item. */
  function updateAvatarFrameCache(userRoleId: string, itemType: number, value?: string, avatar?: string) {
    const worn: Partial<AvatarCacheEntry> = {}
    if (itemType === ItemType.AVATAR_FRAME) Object.assign(worn, { avatarFrame: value || '' }, avatar && { avatar })
    if (itemType === ItemType.CHAT_BUBBLE) worn.chatBubble = value || 'default'
    edit(userRoleId, { ...worn, ...lifetimeFromNow() })
  }

  const updateUserTitleCache = (userRoleId: string, titleName?: string, titleImage?: string) =>
    edit(userRoleId, {
      titleName: titleName || '',
      titleImage: titleImage || '',
      isTitleLoaded: true,
      ...lifetimeFromNow(),
    })

  function clearUserAvatarCache(userRoleId: string) {
    for (const known of [entries, fetchedUserIds, refreshingUserIds, pendingRefreshIds]) known.delete(userRoleId)
  }

  function cleanExpiredAvatarCache() {
    const expired = [...entries.values()].filter(isAvatarCacheExpired)
    expired.forEach(entry => clearUserAvatarCache(entry.userRoleId))
    return expired.length
  }

  function getAvatarCacheStats() {
    const all = [...entries.values()]
    const expiredCount = all.filter(isAvatarCacheExpired).length
    return {
      totalCount: all.length,
      expiredCount,
      soonExpireCount: all.filter(expiresSoon).length,
      validCount: all.length - expiredCount,
      refreshingCount: refreshingUserIds.size,
    }
  }

  async function refreshSoonExpireAvatarCache() {
    const due = [...entries.values()]
      .filter(entry => expiresSoon(entry) && !refreshingUserIds.has(entry.userRoleId))
      .map(entry => entry.userRoleId)
    await refreshAvatarBatch(due)
    return due.length
  }

  function resetAvatarCache() {
    for (const known of [entries, fetchedUserIds, refreshingUserIds, pendingRefreshIds]) known.clear()
    cache.isBatchFetching = false
    clearTimeout(cache.refreshTimer)
    cache.refreshTimer = undefined
  }

  return {
    userAvatarCache: cache,
    updateUserAvatarCache,
    getUserAvatarInfo,
    scheduleRefreshUserAvatar,
    refreshAvatarBatch,
    updateAvatarCacheBatch,
    forceUpdateUserAvatar,
    updateAvatarFrameCache,
    updateUserTitleCache,
    clearUserAvatarCache,
    isAvatarCacheExpired,
    cleanExpiredAvatarCache,
    getAvatarCacheStats,
    refreshSoonExpireAvatarCache,
    resetAvatarCache,
    /** A new head picture of the current role; the entry's age stays. */
    replaceAvatar: (userRoleId: string, address: string) => {
      const entry = entries.get(userRoleId)
      if (entry) entries.set(userRoleId, { ...entry, avatar: withoutQuery(address) })
    },
  }
}
