import { reactive } from 'vue'
import type { UserRole } from '@/api/records/role'
import { MINUTE } from '@/base/durations'

interface RoleListPage {
  list: UserRole[]
  noMore: boolean
  pageNum: number
}

const LIFETIME = 5 * MINUTE

/** The account's roles in a planet as a chooser last showed them, so that it reopens without a request. */
export function createRoleListCache() {
  const myRoleListCache = reactive({ planetMap: {} as Record<string, RoleListPage & { cachedAt: number }> })
  return {
    myRoleListCache,
    getMyRoleListCache(planetId = '') {
      const page = myRoleListCache.planetMap[planetId]
      if (page && Date.now() - page.cachedAt <= LIFETIME) return page
      delete myRoleListCache.planetMap[planetId]
      return null
    },
    setMyRoleListCache(planetId = '', { list, noMore, pageNum }: RoleListPage) {
      myRoleListCache.planetMap[planetId] = { list: [...list], noMore, pageNum, cachedAt: Date.now() }
    },
    resetMyRoleListCache() {
      myRoleListCache.planetMap = {}
    },
  }
}
