import { ref } from 'vue'
import { starApi } from '@/api'
import { useFeed } from './use-feed'
import { useUserStore } from '@/stores/user'

export const sorts = [
  { label: '热门', sortType: 'heat' },
  { label: '最新', sortType: 'new' },
]

/** What everybody who plays a role has posted. */
export function useSameRolePosts(roleId: string) {
  const { userRole } = useUserStore()
  const sort = ref(0)

  const list = useFeed(lastSortKey => {
    const { sortType } = sorts[sort.value]!
    return starApi.querySmallRoleList({ roleId, myUserRoleId: userRole.id, lastSortKey, sortType })
  })

  return {
    list,
    sort,

    selectSort(index: number) {
      if (index === sort.value) return
      sort.value = index
      list.clear()
      void list.refresh()
    },
  }
}
