import { ref } from 'vue'
import { userApi } from '@/api'
import type { UserRole } from '@/api/records/role'
import { usePageShell } from '@/components/page-shell/use-page-shell'
import { toast } from '@/host/notices'

interface OwnRoles {
  items: { value: UserRole[] }
  refresh: () => Promise<boolean>
}

const CONFIRM_HIDING = {
  title: '提示',
  content: '删除该角色后，角色将不会再出现在你的身份库中，并且无法被其他人搜索到，确认删除该角色吗？',
}

/** What a long press on an own role offers. One menu is open at a time. */
export function useMyRoleMenu(roles: OwnRoles, onHidden = () => {}) {
  const { askConfirm } = usePageShell()
  const openFor = ref('')
  const close = () => void (openFor.value = '')

  return {
    openFor,
    openOn: ({ id }: UserRole) => void (openFor.value = id),
    close,

    async pin({ id, isTop }: UserRole) {
      close()
      const isPinned = Number(isTop) === 1
      const done = await userApi.setMyRoleTop({ userRoleId: id, type: isPinned ? 1 : 0 }).catch(() => null)
      if (!done) return
      toast(isPinned ? '取消置顶成功!' : '置顶成功!')
      await roles.refresh()
    },

    async hide({ id }: UserRole) {
      close()
      if (roles.items.value.length <= 1) return toast('为保证您的演绎体验，至少保留一个角色')
      if (!(await askConfirm(CONFIRM_HIDING))) return
      const done = await userApi.hideMyRole({ id }).catch(() => null)
      if (!done) return
      toast('删除成功!')
      onHidden()
      await roles.refresh()
    },
  }
}
