import { userApi } from '@/api'
import type { ApprenticeDeclaration } from '@/api/records/apprenticeship'
import type { Declaration, GroupDeclaration } from '@/api/records/explore'
import { FriendAddSource, FromRoleType } from '@/base/enums'
import { genR2RSid, greetingId, sameId } from '@/base/ids'
import { timeout } from '@/base/timing'
import { usePageShell } from '@/components/page-shell/use-page-shell'
import { ps } from '@/core/navigation'
import { FROM_SQUARE, useMasterApplication } from '@/features/apprenticeship/use-master-application'
import { toast } from '@/host/notices'
import { page } from '@/host/pages'
import { sendTextMessage } from '@/messages/kinds/talk/send'
import { roleRefOf } from '@/messages/roles'
import { useShieldStatus } from '@/messaging/send/shield-status'
import { useUserStore } from '@/stores/user'
import { lists, type Entries, type ListKey } from './lists'
import type { useConditions } from './use-conditions'

type Entry = Entries[ListKey]

const GREETING = '你好呀，看到你的拜师宣言，想和你聊聊~'
/** Seconds after which it counts as sent: the chat then shows what has become of it. */
const PATIENCE = 2

const [AS_DISCIPLE, AS_MASTER] = [1, 2]

/** In set-up: what a tap on a declaration does. */
export function useAnswers(
  { allows, mayTeach }: Pick<ReturnType<typeof useConditions>, 'allows' | 'mayTeach'>,
  removed: (key: ListKey) => Promise<unknown>,
) {
  const { userRole: me, user, friend } = useUserStore()
  const own = page('pages/apprentice/apprentice-platform')
  const { askConfirm, chooseActions } = usePageShell()
  const askMaster = useMasterApplication(FROM_SQUARE)

  const sidWith = ({ userRoleId }: { userRoleId: string }) => genR2RSid([me.id, userRoleId])
  /** They may have become friends since the list was read. */
  const isFriend = (entry: Entry) =>
    Boolean('isFriend' in entry && entry.isFriend) || friend.sids.includes(sidWith(entry))
  const isMine = (entry: Entry) =>
    'isMine' in entry ? Boolean(entry.isMine) : sameId(entry.userRoleId, me.id) || sameId(entry.userId, user.id)

  async function greet(pupil: ApprenticeDeclaration) {
    const { declarationId, userId, userRoleId, userRoleName, avatarUrl: userHeadIcon, userNum, pid } = pupil
    const pair = { sourceUserRoleId: me.id, targetUserRoleId: userRoleId }
    if (await useShieldStatus().interceptShieldedUser({ ...pair, action: '打招呼' })) return
    const [meRole, peerRole] = [roleRefOf(me), { userHeadIcon, userNum, userRoleId, userRoleName, pid }]
    const greeting = sendTextMessage({
      toId: userId,
      fromRole: meRole,
      toRole: peerRole,
      roleType: FromRoleType.SKIN_OFF,
      text: GREETING,
      // Whoever comes back to the same words has greeted already, and goes on to the chat.
      ID: greetingId(declarationId, me.id),
    })
    try {
      await Promise.race([greeting, timeout(PATIENCE)])
    } catch {
      return toast('消息发送失败，请稍后重试')
    }
    await own.open('pages/chat/chat-c2c', {
      sid: sidWith(pupil),
      nickname: '',
      chatObj: { meRole, peerRole, peerUserId: userId },
      pagefrom: 'apprentice-platform',
      peerPid: pid,
    })
  }

  async function join(other: ApprenticeDeclaration, asMaster: boolean) {
    if (!me.id) return toast('请先选择角色')
    if (sameId(other.userRoleId, me.id)) return toast('不能操作自己的宣言')
    if (asMaster && !(await mayTeach(me.id))) return
    const { data } = await userApi.checkApprenticeCondition({
      masterUserRoleId: asMaster ? me.id : other.userRoleId,
      discipleUserRoleId: asMaster ? other.userRoleId : me.id,
      checkType: asMaster ? AS_MASTER : AS_DISCIPLE,
    })
    if (!allows(data, asMaster ? '你无法收TA为徒' : '你无法拜TA为师')) return
    if (asMaster) await greet(other)
    else await askMaster({ ...other, roleName: other.userRoleName, roleHeadIcon: other.avatarUrl })
  }

  function meet(entry: Declaration) {
    if (isFriend(entry)) return ps.gotoChatDetail('pages/chat/chat-c2c', { sid: sidWith(entry) })
    const application = { id: entry.userRoleId, meRoleId: me.id, addSource: FriendAddSource.KUOLIE_SQUARE }
    return own.open('pages/kuolie/kuolie-add-friend', application)
  }

  function enter({ groupId: id, isInGroup }: GroupDeclaration) {
    if (isInGroup) return ps.gotoChatDetail('pages/chat/chat-c2cgroup', { sid: id })
    return own.open('pages/chat/chat-c2cgroup-materials', {
      id,
      ingroup: 1,
      userChoose: 1,
      from: 'apprentice-platform',
    })
  }

  async function remove(key: ListKey, entry: Entry) {
    const name = 'groupName' in entry ? entry.groupName : entry.userRoleName
    const content = `确定将“${name || '该角色'}”的${lists[key].entry}移除吗？`
    if (!(await askConfirm({ title: '温馨提示', content, confirmText: '确认' }))) return
    await lists[key].remove(entry)
    toast('删除成功')
    await removed(key)
  }

  return {
    isFriend,
    isMine,
    answer(key: ListKey, entry: Entry) {
      if (isMine(entry)) return remove(key, entry)
      if (key === 'kuolie') return meet(entry as Declaration)
      if (key === 'group') return enter(entry as GroupDeclaration)
      return join(entry as ApprenticeDeclaration, key === 'disciple')
    },
    async report(key: ListKey, { declarationId: businessId }: Entry) {
      const choice = await chooseActions({ items: [{ name: '举报', icon: 'jubao' }] })
      if (choice) await own.open('pages/common/jubao', { type: lists[key].reportedAs, userRoleId: '', businessId })
    },
  }
}
