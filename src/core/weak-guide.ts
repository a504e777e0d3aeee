import { userApi } from '@/api'
import { session } from '@/api/session'
import type { WeakGuideKey } from '@/base/enums'
import { storage } from '@/host/storage'

type GuideKey = (typeof WeakGuideKey)[keyof typeof WeakGuideKey]

/** Guides that somebody is deciding about: no two pages show the same one. */
const deciding = new Set<string>()

/** A hint that a user gets once, however many devices they have. */
export function useWeakGuide(guideKey: GuideKey, roleId = session.roleId) {
  const storageKey = () => `${session.userId()}_${guideKey}_query_result`
  const remember = () => storage.set(storageKey(), { guided: 1 })

  /** 1 seen, 0 not yet, null when nobody can tell. Seen once, it needs no asking. */
  async function queryGuided(): Promise<0 | 1 | null> {
    if (storage.get(storageKey())?.guided === 1) return 1
    const myUserRoleId = roleId()
    if (!myUserRoleId) return null
    try {
      const { data } = await userApi.queryWeakGuide({ guideKeys: [guideKey], myUserRoleId })
      const guided = Number(data?.dataList?.find(state => state.guideKey === guideKey)?.guided ?? NaN)
      if (guided === 1) remember()
      return guided === 0 || guided === 1 ? guided : null
    } catch {
      return null
    }
  }

  /** This device remembers it even when the back end can't be told. */
  async function reportGuided() {
    remember()
    const guideList = [{ guideKey, guided: 1 }]
    await userApi.reportWeakGuide({ guideList, myUserRoleId: roleId() }).catch(() => {})
  }

  /** True when the hint is to be shown now; it then counts as seen. */
  async function tryTrigger() {
    const key = storageKey()
    if (deciding.has(key)) return false
    deciding.add(key)
    const isNew = (await queryGuided()) === 0
    if (isNew) void reportGuided()
    deciding.delete(key)
    return isNew
  }

  return { queryGuided, reportGuided, tryTrigger }
}
