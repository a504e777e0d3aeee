import { userApi } from '@/api'
import { session } from '@/api/session'
import type { WeakGuideKey } from '@/base/enums'
import { ownKey, type StorageKey } from '@/base/storage-keys'
import { storage } from '@/host/storage'

type GuideKey = (typeof WeakGuideKey)[keyof typeof WeakGuideKey]

/** Guides that somebody is deciding about: no two pages show the same one. */
const deciding = new Set<string>()

interface Options {
  /** Who asks; the current role unless given. */
  getMyUserRoleId?: () => string | undefined
  /** Where earlier versions of the app noted that the hint was seen. */
  legacyStorageKey?: StorageKey
  /** Keeps a "not yet" too, instead of asking the back end again. */
  cacheZero?: boolean
  /** Shows the hint every time, for whoever works on it. */
  debug?: boolean
}

/** A hint that a user gets once, however many devices they have. */
export function useWeakGuide(
  guideKey: GuideKey,
  { getMyUserRoleId = session.roleId, legacyStorageKey, cacheZero, debug }: Options = {},
) {
  const storageKey = () => ownKey`${session.userId()}_${guideKey}_query_result`
  const remember = (guided: number) => storage.set(storageKey(), { guided })

  /** 1 seen, 0 not yet, null when nobody can tell. */
  async function queryGuided(): Promise<0 | 1 | null> {
    const myUserRoleId = getMyUserRoleId()
    if (!myUserRoleId) return null
    const isFinal = (guided: unknown) => guided === 1 || (guided === 0 && cacheZero)
    const known = storage.get(storageKey())?.guided
    if (isFinal(known)) return known
    try {
      const { data } = await userApi.queryWeakGuide({ guideKeys: [guideKey], myUserRoleId })
      const guided = Number(data?.dataList?.find(state => state.guideKey === guideKey)?.guided ?? NaN)
      if (isFinal(guided)) remember(guided)
      return guided === 0 || guided === 1 ? guided : null
    } catch {
      return null
    }
  }

  /** Answers whether the back end knows it now; this device does in any case. */
  async function reportGuided(guided = 1) {
    remember(guided)
    const myUserRoleId = getMyUserRoleId()
    if (!myUserRoleId) return false
    return userApi.reportWeakGuide({ guideList: [{ guideKey, guided }], myUserRoleId }).then(
      () => true,
      () => false,
    )
  }

  async function decide() {
    if (legacyStorageKey && storage.get(legacyStorageKey)) {
      if (await reportGuided()) storage.remove(legacyStorageKey)
      return false
    }
    const isNew = (await queryGuided()) === 0
    if (isNew) void reportGuided()
    return isNew
  }

  /** True when the hint is to be shown now; it then counts as seen. */
  async function tryTrigger() {
    if (debug) return true
    const key = storageKey()
    if (deciding.has(key)) return false
    deciding.add(key)
    return decide().finally(() => deciding.delete(key))
  }

  return { queryGuided, reportGuided, tryTrigger }
}
