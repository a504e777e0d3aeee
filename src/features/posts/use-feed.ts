import type { CursorPage } from '@/api/records/common'
import type { Post } from '@/api/records/post'
import { createPagedList } from '@/base/paged-list'
import { useUserStore } from '@/stores/user'
import { usePostListSync } from './use-post-sync'

export type ReadFeed = (lastSortKey: string) => Promise<{ data: CursorPage<Post> | null }>

/** Notes how authors look: avatars everywhere follow. */
export function noteAuthors(posts: Post[]) {
  const { updateUserAvatarCache } = useUserStore()
  for (const { userRole, itemMap } of posts) {
    const { id: userRoleId, roleHeadIcon, roleName } = userRole
    updateUserAvatarCache({ userRoleId, roleHeadIcon, roleName, itemMap })
  }
}

/** In set-up: a list of posts, read by its cursor, that follows what happens to them anywhere in the app. */
export function useFeed(read: ReadFeed) {
  const list = createPagedList<Post>({
    async load({ lastSortKey }) {
      const { data } = await read(lastSortKey)
      noteAuthors(data?.dataList ?? [])
      return data
    },
  })
  usePostListSync(list)
  return list
}
