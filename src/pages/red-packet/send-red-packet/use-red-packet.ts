import { computed, reactive, ref, shallowRef } from 'vue'
import { chatApi } from '@/api'
import type { GroupInfo } from '@/api/records/group'
import { CurrencyType, RedPacketType } from '@/base/enums'
import { timeout } from '@/base/timing'
import { useAction } from '@/components/controls/use-action'
import type { ExclusiveReceiver } from '@/core/queries'
import { buy } from '@/features/payment/buy'
import { givePacketToGroup, givePacketToRole } from '@/features/red-packets/deeds'
import { listen } from '@/host/events'
import { toast } from '@/host/notices'
import { page, pages, readQuery } from '@/host/pages'
import { useChatStore } from '@/stores/chat'
import { useUserStore } from '@/stores/user'
import { emptyForm, refusalOf } from './packet-form'

const { SINGLE, GROUP_LUCKY, GROUP_EXCLUSIVE } = RedPacketType

/** In seconds: the user reads that it is sent. */
const SEEN = 0.5

/** A packet that is being filled in, paid and told of in its chat. */
export function useRedPacket() {
  const { back, query } = page('pages/red-packet/send-red-packet')
  const sender = readQuery(query.merole)
  const peer = readQuery(query.peerRole)
  const asked = Number(query.packetType ?? SINGLE)
  const groupId = asked === SINGLE ? undefined : query.sid

  const packetType = ref<number>(groupId && asked !== GROUP_EXCLUSIVE ? GROUP_LUCKY : asked)
  // An amount for everybody is not one for somebody.
  const forms = reactive({ shared: emptyForm(), exclusive: emptyForm() })
  const form = computed(() => (packetType.value === GROUP_EXCLUSIVE ? forms.exclusive : forms.shared))

  const least = ref(0)
  const group = shallowRef<GroupInfo | null>()
  chatApi.redPacketConfig().then(
    ({ data }) => (least.value = data.lowAmount),
    () => {}, // the back end refuses what is too little
  )
  if (groupId) {
    chatApi.getgroupdetails({ groupId }).then(
      ({ data }) => (group.value = data),
      () => {}, // it knows its members too
    )
  }

  const choose = (receiver: ExclusiveReceiver) => void (forms.exclusive.receiver = receiver)
  if (query.designatedUserRoleId) {
    choose({
      designatedUserRoleId: query.designatedUserRoleId,
      designatedUserRoleName: query.designatedUserRoleName ?? '',
      designatedUserRoleAvatar: query.designatedUserRoleAvatar ?? '',
      designatedUserPid: query.designatedUserPid ?? '',
      designatedUserId: query.designatedUserId ?? '',
    })
  }
  listen('selectedExclusiveMember', choose)

  function give(bless: string) {
    const { totalAmount, totalNum, grabRedRoleLevel, receiver } = form.value
    const { id: userRoleId, roleHeadIcon: userHeadIcon, roleName: userRoleName, pid } = sender
    const from = {
      fromRole: { userRoleId, userHeadIcon, userRoleName, pid },
      roleType: useChatStore().chatReplyData.roleType,
    }
    const packet = { userRoleId, totalAmount: Number(totalAmount), bless }
    if (!groupId) {
      const to = { ...from, toId: query.peerUserId!, toRole: peer }
      return givePacketToRole({ ...packet, toUserRoleId: peer.userRoleId }, { to, bless })
    }
    const to = { ...from, toId: groupId, group: { id: groupId, groupName: group.value?.groupName ?? '' } }
    if (packetType.value === GROUP_EXCLUSIVE) {
      const one = { toUserRoleId: receiver!.designatedUserRoleId, subType: GROUP_EXCLUSIVE, totalNum: 1 }
      return givePacketToGroup({ ...packet, groupId, ...one }, { to, bless, receiver })
    }
    const level = grabRedRoleLevel ? { grabRedRoleLevel: Number(grabRedRoleLevel) } : {}
    return givePacketToGroup({ ...packet, groupId, totalNum: Number(totalNum), ...level }, { to, bless })
  }

  const { act, isBusy: isSending } = useAction()
  async function send() {
    const refusal = refusalOf(packetType.value, form.value, { least: least.value, members: group.value?.existLimit })
    if (refusal) return toast(refusal)
    const bless = form.value.bless.trim() || '恭喜发财'
    const price = { price: Number(form.value.totalAmount), currencyType: CurrencyType.STAR }
    const purchase = await buy(price, () => give(bless))
    if (purchase.outcome !== 'bought') return
    toast('红包发送成功')
    await timeout(SEEN)
    await back()
  }

  return {
    sender,
    groupId,
    packetType,
    forms,
    form,
    least,
    group,
    isSending,
    send: () => act(send),
    chooseReceiver() {
      const senderUserId = useUserStore().user.id
      void pages.open('pages/chat/chat-choose-member', { groupId: groupId!, meRoleId: sender.id!, senderUserId })
    },
    /** Of the tabs of a group. */
    tabs: [
      { title: '拼手气红包', type: GROUP_LUCKY },
      { title: '专属红包', type: GROUP_EXCLUSIVE },
    ],
  }
}
