import { computed, ref } from 'vue'
import { userApi } from '@/api'
import { useUserStore } from '@/stores/user'

const PAGE_SIZE = 10

/** The account's roles, those played last first. Reopened soon, a chooser shows what it had without asking. */
export function useOwnRoles(planetId: () => string) {
  const store = useUserStore()
  const isBusy = ref(false)

  async function loadMore() {
    const planet = planetId()
    const known = store.getMyRoleListCache(planet)
    if (isBusy.value || known?.noMore) return
    isBusy.value = true
    const pageNum = known?.pageNum ?? 1
    try {
      const { data } = await userApi.getMyRoleList({
        pageNum,
        pageSize: PAGE_SIZE,
        planetId: planet,
        isLastUserSort: 1,
      })
      const page = data?.dataList ?? []
      store.setMyRoleListCache(planet, {
        list: [...(known?.list ?? []), ...page],
        noMore: page.length < PAGE_SIZE,
        pageNum: pageNum + 1,
      })
    } catch {
      // The user has been told; the next scroll asks again.
    } finally {
      isBusy.value = false
    }
  }

  if (!store.getMyRoleListCache(planetId())) void loadMore()
  return { roles: computed(() => store.myRoleListCache.planetMap[planetId()]?.list ?? []), isBusy, loadMore }
}
