import { reactive } from 'vue'
import { commonApi } from '@/api'
import type { FriendApplication } from '@/api/records/friend'
import type { GroupNotification } from '@/api/records/group'
import type { Activity, OfficialAccount } from '@/api/records/message'
import type { UnreadSummary } from '@/api/records/unread'
import { singleFlight } from '@/base/single-flight'
import { ownKey } from '@/base/storage-keys'
import { storage } from '@/host/storage'
import { getGroupWord } from '@/messages/group-notice'
import { signedInAccount } from '@/messaging/sync/account'
import { useRedDotStore } from '@/stores/red-dots'
import { useUserStore } from '@/stores/user'

/** How the user has last marked an official account, `read` or `unread`; `server`: the back end's count stands. */
export interface OfficialState {
  mode: 'server' | 'read' | 'unread'
  /** The back end's count at that time. */
  baseline: number
  serverUnreadCount: number
  latestMessageMarker: string
}

const countOf = (value: unknown) => Math.max(0, Number(value) || 0)

const officialStatesKey = () => ownKey`chat_official_conversation_state_${useUserStore().user.id}`

export const readOfficialStates = () => storage.record<OfficialState>(officialStatesKey())

export const storeOfficialStates = (states: Record<string, OfficialState>) => storage.set(officialStatesKey(), states)

/** After the user's choice only messages beyond the count of that moment are unread. */
export function resolveOfficialUnread(serverCount: unknown, known?: OfficialState, publishTime?: unknown) {
  const count = countOf(serverCount)
  const marker = String(publishTime ?? '')
  const seen = { serverUnreadCount: count, latestMessageMarker: marker }
  if (known?.mode !== 'read' && known?.mode !== 'unread') {
    return { unreadCount: count, state: { mode: 'server', baseline: count, ...seen } as OfficialState }
  }
  const baseline = Math.min(count, countOf(known.baseline))
  const growth = count - baseline
  const isReplaced = Boolean(known.latestMessageMarker && marker) && known.latestMessageMarker !== marker
  const mode = known.mode === 'read' && !growth && isReplaced ? 'unread' : known.mode
  const unreadCount = mode === 'unread' ? Math.max(1, growth) : growth
  return { unreadCount, state: { mode, baseline, ...seen } as OfficialState }
}

const readSummary = () => singleFlight(`unreadSummary/${useUserStore().user.id}`, () => commonApi.getUnreadSummary())

/** The newest notices and their red dots. The chat home counts the official accounts by itself. */
export function useNotificationSummary({ syncOfficialUnread = true } = {}) {
  const data = reactive({
    activtyNotice: { startTime: '', title: '暂无新活动', unreadCount: 0 } as Partial<Activity> & {
      unreadCount: number
    },
    GroupApplyList: [] as GroupNotification[],
    friendApplyList: [] as FriendApplication[],
  })

  const countOfficialUnread = (accounts: OfficialAccount[] | null | undefined) => {
    const states = readOfficialStates()
    return (accounts ?? []).reduce(
      (sum, { accountId, unreadCount, publishTime }) =>
        sum + resolveOfficialUnread(unreadCount, states[accountId], publishTime).unreadCount,
      0,
    )
  }

  function take(summary: Partial<UnreadSummary>) {
    const { activityMsg, groupNotice, friendReq } = summary
    const msgActivity = summary.activityUnreadCount ?? activityMsg?.unreadCount ?? 0
    Object.assign(data.activtyNotice, activityMsg, { unreadCount: msgActivity })
    data.GroupApplyList = groupNotice?.recentGroupNotice ? [groupNotice.recentGroupNotice] : []
    data.friendApplyList = friendReq?.friendReqLogVo ? [friendReq.friendReqLogVo] : []
    useRedDotStore().$patch({
      msgActivity,
      friendRequest: summary.friendReqUnreadCount ?? friendReq?.unreadCount ?? 0,
      groupActivity: summary.groupNoticeUnreadCount ?? groupNotice?.unreadCount ?? 0,
      ...(syncOfficialUnread && { officialMessageUnread: countOfficialUnread(summary.officialAccountList) }),
    })
  }

  async function update() {
    const reply = await signedInAccount().answer(readSummary())
    take(reply.data ?? {})
    return reply
  }

  return {
    data,
    handleFriendApplicationListUpdated: update,
    handleGroupListUpdated: update,
    fetchAllNotifications: () => update().catch(() => {}),
    getGroupWord,
  }
}
