import { ref } from 'vue'
import { starApi } from '@/api'
import type { Post } from '@/api/records/post'
import { createPagedList } from '@/base/paged-list'
import { useUserStore } from '@/stores/user'

export type PostSort = 'heat' | 'new'

/** What everybody who plays a role has posted. */
export function useSameRolePosts(roleId: string) {
  const { userRole, updateUserAvatarCache } = useUserStore()
  const sortType = ref<PostSort>('heat')

  const list = createPagedList<Post>({
    async load({ lastSortKey }) {
      const asked = { roleId, myUserRoleId: userRole.id, lastSortKey, sortType: sortType.value }
      const { data } = await starApi.querySmallRoleList(asked)
      for (const { userRole, itemMap } of data?.dataList ?? []) {
        const { id: userRoleId, roleHeadIcon, roleName } = userRole
        updateUserAvatarCache({ userRoleId, roleHeadIcon, roleName, itemMap })
      }
      return data
    },
  })

  return {
    list,
    sortType,

    switchSort(sort: PostSort) {
      if (sort === sortType.value) return
      sortType.value = sort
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
