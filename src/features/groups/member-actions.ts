import { chatApi } from '@/api'
import type { GroupMember } from '@/api/records/group'
import { GroupPermissionType } from '@/base/enums'
import { genR2RSid, sameId } from '@/base/ids'
import { serviceTime } from '@/base/service-clock'
import { toSeconds } from '@/base/to-seconds'
import { usePageShell } from '@/components/page-shell/use-page-shell'
import { ps } from '@/core/navigation'
import { refusalOf } from '@/core/teen-mode'
import { toast } from '@/host/notices'
import { pages } from '@/host/pages'
import type { GroupMemberRow } from '@/messaging/store/tables'
import { useUserStore } from '@/stores/user'
import { useAgreement } from './use-agreement'
import { actingRole } from './use-group'

const { ADMIN, OWNER } = GroupPermissionType

const PACKET = 'pages/red-packet/send-red-packet'

const rights: number[] = [ADMIN, OWNER]
/** Nobody acts on whoever has the same rank. */
export const ranksAbove = (one: number, other: number) => rights.includes(one) && one > other

/** Whom something is done to: a member as the back end lists it, or what is known of one. */
export type Target = Pick<GroupMember, 'permissionType' | 'shutupEndTime'> & {
  groupUser: Pick<GroupMember['groupUser'], 'id' | 'userId' | 'roleName' | 'roleHeadIcon' | 'pid'>
}

type Choice = { name: string; img?: string; act: () => unknown }

/** What members can do to one another: the rank of the acting role decides. */
export function useMemberActions(groupId: string) {
  const { chooseActions } = usePageShell()
  const agrees = useAgreement()
  const { user, isClosedToTeen } = useUserStore()

  const isMuted = ({ shutupEndTime }: Target) => Boolean(shutupEndTime) && toSeconds(shutupEndTime) > serviceTime()

  async function openMute(handlerUserRoleId: string, disposedUserRoleId: string) {
    await pages.open('pages/chat/chat-Prohibitionmember', { groupId, handlerUserRoleId, disposedUserRoleId })
  }

  /** What the acting role does to a member, once it may. */
  function deedsOf(me: GroupMemberRow, { groupUser, permissionType }: Target) {
    const pair = { groupId, handlerUserRoleId: me.userroleid, disposedUserRoleId: groupUser.id }
    const isAdmin = permissionType === ADMIN

    const appoint = async () => (await agrees('设置管理员', '确定设置该成员为管理员吗?')) && chatApi.setAdmin(pair)
    const dismiss = async () => (await agrees('取消管理员', '确定取消该成员为管理员吗?')) && chatApi.cancelAdmin(pair)
    const remove = async () => {
      if (isAdmin) return toast('请先取消管理员身份')
      if (!(await agrees('移出角色', '是否确定将该角色移出群聊'))) return
      await chatApi.removeUserRole(pair)
      toast('移除成功！')
    }
    const unmute = async () => {
      await chatApi.cancelMuteTime(pair)
      toast('解除禁言成功！')
    }
    const sendPacket = () =>
      pages.open(PACKET, {
        packetType: 3,
        sid: groupId,
        merole: { id: me.userroleid, roleHeadIcon: me.avatar, roleName: me.userrolename, pid: me.userpid },
        designatedUserRoleId: groupUser.id,
        designatedUserRoleName: groupUser.roleName,
        designatedUserRoleAvatar: groupUser.roleHeadIcon ?? '',
        designatedUserPid: groupUser.pid ?? '',
        designatedUserId: groupUser.userId ?? '',
      })

    const mute = () => openMute(me.userroleid, groupUser.id)
    return { isAdmin, appoint, dismiss, remove, mute, unmute, sendPacket }
  }

  async function choose(choices: Choice[]) {
    const choice = await chooseActions({ items: choices })
    await choices.find(({ name }) => choice && name === choice.name)?.act()
  }

  return {
    choose,
    deedsOf,
    isMuted,

    /** In a list of the members. */
    async openActions(target: Target, permission: number) {
      const { groupUser, permissionType } = target
      if (sameId(groupUser.userId, user.id)) return toast('不可以操作自己~')
      const me = await actingRole(groupId)
      if (!me) return toast('请选择一个在本群扮演的角色')
      const { isAdmin, appoint, dismiss, remove, mute, unmute, sendPacket } = deedsOf(me, target)
      const isClosed = isClosedToTeen(genR2RSid([me.userroleid, groupUser.id]))
      await choose([
        ...(permission === OWNER && (isAdmin || !isClosed)
          ? [isAdmin ? { name: '取消管理员', act: dismiss } : { name: '设为管理员', act: appoint }]
          : []),
        ...(ranksAbove(permission, permissionType)
          ? [
              { name: '角色移出群聊', act: remove },
              isMuted(target) ? { name: '取消禁言', act: unmute } : { name: '禁言', act: mute },
            ]
          : []),
        { name: '举报', act: () => ps.gotoJubao({ userRoleId: groupUser.id, userFromRoleId: me.userroleid }) },
        ...(refusalOf(PACKET) ? [] : [{ name: '专属红包', act: sendPacket }]),
      ])
    },
  }
}
