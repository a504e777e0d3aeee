import { chatApi } from '@/api'
import type { FriendApplication } from '@/api/records/friend'
import { ReadMarkerType } from '@/base/enums'
import { createPagedList } from '@/base/paged-list'
import { listen } from '@/host/events'
import { toast } from '@/host/notices'
import { useUserStore } from '@/stores/user'

const PAGE_SIZE = 20

/** The friend requests that the account's roles sent and received, read anew whenever one comes or is answered. */
export function useFriendRequestList() {
  const { user, updateUserAvatarCache } = useUserStore()

  function keepLooks(requests: FriendApplication[]) {
    for (const { itemMap, ...request } of requests) {
      for (const side of ['A', 'B'] as const) {
        const userRoleId = request[`userRoleId${side}`]
        updateUserAvatarCache({
          userRoleId,
          roleHeadIcon: request[`roleHeadIcon${side}`],
          roleName: request[`roleName${side}`],
          itemMap: itemMap?.[userRoleId],
        })
      }
    }
  }

  const list = createPagedList<FriendApplication>({
    async load({ pageNum }) {
      const { data } = await chatApi.getFriendReqList({ pageNum, pageSize: PAGE_SIZE })
      keepLooks(data?.dataList ?? [])
      if (pageNum === 1) {
        const seen = { msgType: ReadMarkerType.FRIEND_REQUESTS, userId: user.id }
        chatApi.newReadMessage(seen).catch(() => {}) // the next reading tells it again
      }
      return data
    },
  })

  /** Answers whether it succeeded. */
  async function ignoreAll(thanks: string) {
    try {
      await chatApi.zovFriendAllIgnore()
    } catch {
      return false // the user has been told
    }
    toast(thanks)
    void list.refresh()
    return true
  }

  listen('TIM_NOTIFY_FRIEND_LIST_UPDATED', () => list.reread())

  return { list, ignoreAll }
}
