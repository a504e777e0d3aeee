import { computed, ref } from 'vue'
import { userApi } from '@/api'
import type { Page } from '@/api/records/common'
import type { RoleCategory, UserRole } from '@/api/records/role'
import { createPagedList } from '@/base/paged-list'
import { useUserStore } from '@/stores/user'

export type RoleTab = Pick<RoleCategory, 'id' | 'name' | 'type'> & { icon?: string }

/** Stands among the works that roles come from. */
export const MINE: RoleTab = { id: 'mine', name: '我的', type: 1, icon: '/static/common/mine.png' }

/** The same for those that the back end recommends. */
export const RECOMMENDED: RoleTab = { id: 'recommend', name: '推荐', type: 1, icon: '/static/common/recommend.png' }

const PAGE = 20

/** Reads on until a page is not full. */
export function pagedBy<Item>(
  pageSize: number,
  ask: (page: { pageNum: number; pageSize: number }) => Promise<{ data: Page<Item> }>,
) {
  return createPagedList<Item>({
    async load({ pageNum }) {
      const { data } = await ask({ pageNum, pageSize })
      const dataList = data?.dataList ?? []
      return { dataList, hasMore: dataList.length === pageSize }
    },
  })
}

/** What the user plays. With `expandDeclarationRole` those stand first that are not on the partner square yet. */
export function useOwnRoles(expandDeclarationRole: boolean) {
  const { updateUserAvatarCache } = useUserStore()
  /** Roles can be chosen among once there are two. */
  const hasChoice = ref(false)

  const ownRoles = pagedBy<UserRole>(PAGE, async page => {
    const reply = await userApi.queryUserRoleListV2({ ...page, type: expandDeclarationRole ? 2 : 1 })
    const roles = reply.data?.dataList ?? []
    for (const { id, roleHeadIcon, roleName, itemMap } of roles) {
      updateUserAvatarCache({ userRoleId: id, roleHeadIcon, roleName, itemMap })
    }
    if (page.pageNum === 1 && roles.length > 1) hasChoice.value = true
    return reply
  })
  const isDeclared = (role: UserRole) => Number(expandDeclarationRole && Boolean(role.hasExpandDeclaration))
  const myRoles = computed(() => [...ownRoles.items.value].sort((one, other) => isDeclared(one) - isDeclared(other)))

  return { ownRoles, myRoles, hasChoice }
}
