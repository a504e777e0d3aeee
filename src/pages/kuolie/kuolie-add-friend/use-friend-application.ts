import { computed, shallowRef, watch } from 'vue'
import { chatApi, userApi } from '@/api'
import { countEvent } from '@/api/count-event'
import type { UserRole } from '@/api/records/role'
import { FriendAddSource, RoleChooserMode } from '@/base/enums'
import { timeout } from '@/base/timing'
import { useAction } from '@/components/controls/use-action'
import { useDraft } from '@/components/controls/use-draft'
import { useRecord } from '@/components/controls/use-record'
import { acceptRequest } from '@/features/friend-requests/answers'
import { ps } from '@/core/navigation'
import { events } from '@/host/events'
import { toast } from '@/host/notices'
import { page } from '@/host/pages'
import { useShieldStatus } from '@/messaging/send/shield-status'
import { useUserStore } from '@/stores/user'

/** What the page is opened for, as `verifyStatus`. */
export const Purpose = { ASK: 0, ANSWER: 1, WAIT: 2 } as const

export const LONGEST_WORDING = 50
const ACTION = '添加好友'
/** In seconds: time to read the toast. */
const LEAVE_AFTER = 0.5

const sourceNames: Record<number, string> = {
  [FriendAddSource.KUOLIE_MATCH]: '扩列',
  [FriendAddSource.FATE_MATCH]: '缘分匹配',
  [FriendAddSource.MANUAL_SEARCH]: '主动搜索',
}

const greetingOf = ({ roleName, pid }: UserRole) => `你好，我是${roleName}（${pid}）`
const readRole = async (id: string) => (await userApi.queryUserRoleDetail({ id })).data

/** A friend request: written and sent, received and accepted, or on its way. */
export function useFriendApplication() {
  const { query, back } = page('pages/kuolie/kuolie-add-friend')
  const { id: targetId = '', requestId = '', addWording = '', meRoleId = '' } = query
  const purpose = Number(query.verifyStatus) || Purpose.ASK
  const addSource = Number(query.addSource) || FriendAddSource.MANUAL_SEARCH
  const canSwitch = purpose === Purpose.ASK && query.fromKuolieChat !== 'true'
  const { userRole } = useUserStore()
  const { interceptShieldedUser } = useShieldStatus()

  const record = useRecord(
    async () => {
      const [target, sender] = await Promise.all([readRole(targetId), meRoleId ? readRole(meRoleId) : userRole])
      return { target, sender }
    },
    { once: true },
  )
  const target = computed(() => record.data.value?.target)
  /** The user has chosen another one. */
  const otherSender = shallowRef<UserRole>()
  const sender = computed(() => otherSender.value ?? (meRoleId ? record.data.value?.sender : userRole))
  const isOwn = (text: string) => text.trim() && (!sender.value || text !== greetingOf(sender.value))
  const draft = purpose === Purpose.ASK ? useDraft(`friend-request-${targetId}`, '', isOwn) : useDraft('', addWording)
  const text = computed({ get: () => draft.content, set: text => (draft.content = text) })
  const { act, isBusy: isSending } = useAction()

  const greet = () => {
    if (purpose === Purpose.ASK && sender.value) text.value = greetingOf(sender.value)
  }

  watch(record.data, () => text.value || greet())

  const isBlocked = () =>
    interceptShieldedUser({
      targetUserRoleId: targetId,
      sourceUserRoleId: sender.value?.id ?? meRoleId,
      action: ACTION,
    })

  async function start() {
    if (!draft.isRestored) greet()
    // Sending checks the block again.
    if (purpose === Purpose.ASK && (await isBlocked().catch(() => false))) await back()
  }

  /** Answers whether the request is on its way. */
  async function send() {
    if (!target.value) await record.reload()
    if (!target.value || !sender.value || (await isBlocked())) return false
    if (text.value.length > LONGEST_WORDING) {
      toast(`验证信息不能超过${LONGEST_WORDING}字`)
      return false
    }
    const request = { addWording: text.value, userRoleIdFrom: sender.value.id, userRoleIdTo: targetId, addSource }
    const { message } = await chatApi.friendApply({ ...request, requestId: draft.id })
    events.emit('FRIEND_REQUEST_SENT', {
      userRoleIdA: sender.value.id,
      userRoleIdB: targetId,
      addSource,
      addWording: text.value,
    })
    await draft.clear()
    toast(message || '发送成功')
    countEvent('Applyfriend_total')
    return true
  }

  async function answerOrSend() {
    if (!(await (purpose === Purpose.ANSWER ? acceptRequest(requestId) : send()))) return
    if (purpose !== Purpose.ANSWER) await timeout(LEAVE_AFTER)
    await back()
  }

  async function switchRole() {
    if (!canSwitch || isSending.value) return
    const choice = await ps.goToChooseRole({ cb: RoleChooserMode.RETURN_SWITCHED, disabledRoleId: targetId })
    if (!choice) return
    otherSender.value = choice.data
    greet()
  }

  void start()

  return {
    purpose,
    target,
    sender,
    text,
    record,
    isSending,
    canSwitch,
    switchRole,
    clickBtn: () => (purpose === Purpose.WAIT ? toast('等待对方验证中') : act(answerOrSend)),
    /** Who answers a request sends none. */
    showsSender: !requestId,
    label:
      purpose === Purpose.ASK
        ? '填写验证信息'
        : addSource in sourceNames
          ? `来自【${sourceNames[addSource]}】的好友申请`
          : '好友验证消息',
  }
}
