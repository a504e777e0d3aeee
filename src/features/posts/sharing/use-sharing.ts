import { computed, ref, shallowRef, watch, type Ref } from 'vue'
import type { Post } from '@/api/records/post'
import type { UserRole } from '@/api/records/role'
import { FromRoleType } from '@/base/enums'
import { genR2RSid } from '@/base/ids'
import { useAction } from '@/components/controls/use-action'
import { toast } from '@/host/notices'
import { sendPostMessage } from '@/messages/kinds/shares/send'
import { sendTextMessage } from '@/messages/kinds/talk/send'
import { roleRefOf } from '@/messages/roles'
import { listFriendConversationPeers, listGroupsOfRole } from '@/messaging/friend-peers'
import type { SendContext } from '@/messaging/send/context'
import { useShieldStatus } from '@/messaging/send/shield-status'
import { useUserStore } from '@/stores/user'

/** A friend or a group of the role that sends. */
export interface Receiver {
  /** Of the conversation. */
  sid: string
  name: string
  face: string
  /** That of the friend. */
  pid?: string
  lastTime: number
  to: Pick<SendContext, 'toId' | 'toRole' | 'group' | 'needSensitiveWord'>
}

const MOST = 9

async function friendsOf(userRoleId: string): Promise<Receiver[]> {
  const friends = await listFriendConversationPeers(userRoleId)
  return friends.map(({ peerUserId, lastTime, ...peer }) => ({
    sid: genR2RSid([userRoleId, peer.peerUserRoleId]),
    name: peer.peerUserRoleName,
    face: peer.peerUserHeadIcon,
    pid: peer.peerPid,
    lastTime: Number(lastTime) || 0,
    to: {
      toId: peerUserId,
      toRole: {
        userHeadIcon: peer.peerUserHeadIcon,
        userNum: peer.peerUserNum,
        userRoleId: peer.peerUserRoleId,
        userRoleName: peer.peerUserRoleName,
        pid: peer.peerPid,
      },
    },
  }))
}

async function groupsOf(userRoleId: string): Promise<Receiver[]> {
  const groups = await listGroupsOfRole(userRoleId)
  return groups.map(({ id, name, avatar, lastTime }) => ({
    sid: id,
    name,
    face: avatar,
    lastTime: Number(lastTime) || 0,
    to: { toId: id, group: { id, name }, needSensitiveWord: true },
  }))
}

/** Whom a post goes to, from whom and with which words. */
export function useSharing(post: () => Post, words: Ref<string>) {
  const sender = shallowRef<UserRole>(useUserStore().userRole)
  /** The latest first; undefined until they are known. */
  const receivers = shallowRef<Receiver[]>()
  const chosen = ref(new Set<string>())
  const { act, isBusy: isSending } = useAction()
  const { interceptShieldedUser } = useShieldStatus()

  watch(
    sender,
    async ({ id }) => {
      receivers.value = undefined
      chosen.value.clear()
      const all = await Promise.all([friendsOf(id), groupsOf(id)]).catch(() => [[]])
      if (id === sender.value.id) receivers.value = all.flat().sort((one, other) => other.lastTime - one.lastTime)
    },
    { immediate: true },
  )

  const isRefused = ({ to }: Receiver) =>
    to.toRole &&
    interceptShieldedUser({
      targetUserRoleId: to.toRole.userRoleId,
      sourceUserRoleId: sender.value.id,
      action: '分享',
    }).catch(() => true) // the user has been told

  async function toggle(receiver: Receiver) {
    const { sid } = receiver
    if (isSending.value || chosen.value.delete(sid)) return
    const { id } = sender.value
    if (await isRefused(receiver)) return
    if (id !== sender.value.id) return
    if (chosen.value.size < MOST) chosen.value.add(sid)
    else toast(`最多选择${MOST}个好友`)
  }

  async function sendTo({ to }: Receiver) {
    const context = { ...to, fromRole: roleRefOf(sender.value) }
    await sendPostMessage({ ...context, post: post() })
    // It tells of its own failure.
    if (words.value.trim()) void sendTextMessage({ ...context, text: words.value, roleType: FromRoleType.SKIN_OFF })
  }

  async function sendToAll(wanted: Receiver[]) {
    const reached: Receiver[] = []
    for (const receiver of wanted) {
      try {
        await sendTo(receiver)
        reached.push(receiver)
        chosen.value.delete(receiver.sid)
      } catch {
        // The user is told below how many it were.
      }
    }
    const missed = chosen.value.size
    if (wanted.length > 1) {
      toast(`已成功分享给${reached.length}位好友${missed ? `，分享失败了${missed}位` : '!'}`)
    } else if (missed) toast('分享失败')
    return reached
  }

  /** Answers who got the post. Those whom it has not reached stay chosen, for another try. */
  async function send() {
    const wanted = receivers.value?.filter(({ sid }) => chosen.value.has(sid)) ?? []
    let reached: Receiver[] = []
    if (wanted.length) await act(async () => (reached = await sendToAll(wanted)))
    return reached
  }

  return { sender, receivers, chosen: computed(() => chosen.value), isSending, toggle, send }
}
