import { onUnmounted, ref } from 'vue'
import type { Role } from '@/api/records/role'
import { RoleChooserMode } from '@/base/enums'
import { adoptAsker, ps } from '@/core/navigation'
import { switchToRole, type PickedRole } from './role-switch'
import { page, pages } from '@/host/pages'
import { useFirstRoleReport } from './use-first-role-report'

/** Leaves the closing chooser its motion before who waits learns that nothing was picked. */
const RELEASE_AFTER = 500

type ShownRole = Pick<Role, 'id'> & Partial<Role> & { avatar?: string; isHide?: number }

/** What every page does that offers roles: it knows why it was opened, makes the pick, and answers who waits. */
export function useRoleChooser() {
  const { id, query } = page(
    'pages/role/role-choose',
    'pages/role/role-choose-new',
    'pages/role/role-choose-horizontal-division',
    'pages/role/role-choose-force',
  )
  const configIsNew = query.new === '1'
  const configCloseable = query.close === '1'

  const stack = pages.stack()
  adoptAsker(stack[stack.findIndex(opened => opened.id === id) - 1]?.id)
  const { resolver } = ps.chooseRoleHolder
  onUnmounted(() => setTimeout(() => resolver?.(null), RELEASE_AFTER))

  const reportFirstRole = useFirstRoleReport()
  /** The id of the role that is being taken on. */
  const picking = ref('')

  async function pick(role: PickedRole) {
    picking.value = role.id
    try {
      await switchToRole(role, { configIsNew, configCloseable }, reportFirstRole)
    } catch {
      // The user has been told, or has picked another one; the chooser stays open for another try.
    } finally {
      if (picking.value === role.id) picking.value = ''
    }
  }

  function modeFor({ isHide }: ShownRole) {
    const { cb, resolver } = ps.chooseRoleHolder
    if (isHide) return RoleChooserMode.RESKIN_HIDDEN
    return cb === RoleChooserMode.PICK_ONLY && resolver ? RoleChooserMode.PICK_ONLY : RoleChooserMode.GO_HOME
  }

  const openDetail = (role: ShownRole) =>
    pages.open('pages/role/role-detail', {
      roleId: role.id,
      avatar: role.headIcon || role.avatar || undefined,
      isHide: role.isHide ? 1 : 0,
      new: configIsNew ? 1 : 0,
      closeable: configCloseable ? 1 : 0,
      cb: modeFor(role),
    })

  return { configIsNew, configCloseable, picking, pick, openDetail }
}
