/*
 * Keeps which role has its menu open, and carries out pinning and deletion from that menu. Both
 * close the menu first, turn a failed request into null and stop there, and reread the caller's
 * list only after success. Deletion keeps a strict order: the guard for the last role, the reading
 * of what would be lost, the question, the request, then the toast, `onHidden` and the refresh.
 */
import { ref } from 'vue'
import { chatApi, userApi } from '@/api'
import type { UserRole } from '@/api/records/role'
import { GroupPermissionType } from '@/base/enums'
import { sameId } from '@/base/ids'
import { useAction } from '@/components/controls/use-action'
import { usePageShell } from '@/components/page-shell/use-page-shell'
import { toast } from '@/host/notices'

interface OwnRoles {
  items: { value: UserRole[] }
  refresh: () => Promise<boolean>
}

const LOSSES = '删除该角色后，角色将不会再出现在你的身份库中，并且无法被其他人搜索到'

/** The role leaves its groups for good, and those that it owns pass to somebody else or end. */
async function lossesOf(roleId: string) {
  const { dataList } = (await chatApi.queryMyJoinedGroupList({ pageNum: 1, pageSize: 1000 })).data
  // One entry is left for each place that this role holds; groups in which only other roles of the
  // user sit drop out.
  const places = dataList.flatMap(({ groupName, myGroupMember }) =>
    myGroupMember
      .filter(({ groupUser }) => sameId(groupUser.id, roleId))
      .map(({ permissionType }) => ({ groupName, isOwner: permissionType === GroupPermissionType.OWNER })),
  )
  if (!places.length) return LOSSES
  const owned = places.flatMap(({ groupName, isOwner }) => (isOwner ? `“${groupName}”` : []))
  const handedOn = owned.length ? `，由TA担任群主的${owned.join('、')}将转让给其他成员，没有其他成员时解散` : ''
  // With two places, one of them as owner of 茶会, this adds 退出所在的2个群聊 and then names “茶会” as handed
  // on. Without ownership `handedOn` is empty and the count ends the text.
  return `${LOSSES}，还会退出所在的${places.length}个群聊${handedOn}`
}

/** What a long press on an own role offers. One menu is open at a time. */
export function useMyRoleMenu(roles: OwnRoles, onHidden = () => {}) {
  const { askConfirm } = usePageShell()
  const { act } = useAction()
  const openFor = ref('')
  const close = () => void (openFor.value = '')

  return {
    openFor,
    openOn: ({ id }: UserRole) => void (openFor.value = id),
    close,

    async pin({ id, isTop }: UserRole) {
      close()
      const isPinned = Number(isTop) === 1
      // `type` carries the state before the tap: 1 for a role that is pinned now, 0 for one that
      // is not.
      const done = await userApi.setMyRoleTop({ userRoleId: id, type: isPinned ? 1 : 0 }).catch(() => null)
      if (!done) return
      toast(isPinned ? '取消置顶成功!' : '置顶成功!')
      await roles.refresh()
    },

    async hide({ id }: UserRole) {
      close()
      // Counts the roles loaded into the list, before anything is requested.
      if (roles.items.value.length <= 1) return toast('为保证您的演绎体验，至少保留一个角色')
      let losses = ''
      // The text leaves the callback through `losses`. A falsy result ends the deletion here, so
      // the user is not asked to agree to losses that could not be read.
      if (!(await act(async () => (losses = await lossesOf(id))))) return
      if (!(await askConfirm({ title: '提示', content: `${losses}，确认删除该角色吗？` }))) return
      const done = await userApi.hideMyRole({ id }).catch(() => null)
      if (!done) return
      toast('删除成功!')
      // The caller hears of the deletion before the list is read again, and does not wait for that
      // read.
      onHidden()
      await roles.refresh()
    },
  }
}
