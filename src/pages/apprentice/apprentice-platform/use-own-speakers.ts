import { shallowRef } from 'vue'
import { userApi } from '@/api'
import type { UserRole } from '@/api/records/role'
import { sameId } from '@/base/ids'
import { useUserStore } from '@/stores/user'

const FOR_SQUARE = 2
/** More than anybody may play. */
const ALL = 100

/** In set-up: the user's roles, who may all speak on the square; the current one begins. */
export function useOwnSpeakers() {
  const { userRole: me } = useUserStore()
  const roles = shallowRef<UserRole[]>([])
  const chosen = shallowRef<UserRole>(me)
  return {
    roles,
    chosen,
    async load() {
      const { data } = await userApi.queryUserRoleListV2({ type: FOR_SQUARE, pageNum: 1, pageSize: ALL })
      roles.value = data.dataList ?? []
      return roles.value.find(({ id }) => sameId(id, me.id)) ?? me
    },
  }
}
