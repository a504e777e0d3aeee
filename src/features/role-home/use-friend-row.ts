import { ref, shallowRef } from 'vue'
import { sameId } from '@/base/ids'
import { listen } from '@/host/events'
import { database } from '@/messaging/store/database'
import type { FriendRow } from '@/messaging/store/tables'
import { useUserStore } from '@/stores/user'

/** In set-up: the current role's friendship with another one, and its own name for that; neither for strangers. */
export function useFriendRow(peerId: string, known = '') {
  const { userRole: me } = useUserStore()
  const friend = shallowRef<FriendRow>()
  const remark = ref(known)

  const where = "status = 'bothway' and userRoleIdA = ? and userRoleIdB = ?"
  database.queryItems({ tableName: 'friend', where, args: [me.id, peerId] }).then(
    ({ items }) => {
      friend.value = items[0]
      remark.value = items[0]?.roleNameBRemark ?? known
    },
    () => {}, // then there is no remark
  )
  listen('FRIEND_REMARK_UPDATED', ({ peerUserRoleId, roleNameBRemark = '' }) => {
    if (sameId(peerUserRoleId, peerId)) remark.value = roleNameBRemark
  })
  return { friend, remark }
}
