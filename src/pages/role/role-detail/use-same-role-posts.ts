import { ref } from 'vue'
import { starApi } from '@/api'
import type { Post } from '@/api/records/post'
import { createPagedList } from '@/base/paged-list'
import { useUserStore } from '@/stores/user'

export const sorts = [
  { label: '热门', sortType: 'heat' },
  { label: '最新', sortType: 'new' },
]

/** What everybody who plays a role has posted. */
export function useSameRolePosts(roleId: string) {
  const { userRole, updateUserAvatarCache } = useUserStore()
  const sort = ref(0)

  const list = createPagedList<Post>({
    async load({ lastSortKey }) {
      const { sortType } = sorts[sort.value]!
      const { data } = await starApi.querySmallRoleList({ roleId, myUserRoleId: userRole.id, lastSortKey, sortType })
      for (const { userRole, itemMap } of data?.dataList ?? []) {
        const { id: userRoleId, roleHeadIcon, roleName } = userRole
        updateUserAvatarCache({ userRoleId, roleHeadIcon, roleName, itemMap })
      }
      return data
    },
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

    /** Shows at once, and takes it back when the back end refuses. */
    async thumb(post: Post) {
      const flip = () => {
        post.isLike = post.isLike ? 0 : 1
        post.likeCount = Math.max(0, post.likeCount + (post.isLike ? 1 : -1))
      }
      const ask = post.isLike ? starApi.unthumbPost : starApi.thumbupPost
      flip()
      await ask({ postId: post.id, userRoleId: userRole.id, requestSource: 1 }).catch(flip)
    },
  }
}
