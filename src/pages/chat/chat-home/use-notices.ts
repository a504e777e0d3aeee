import { computed, ref, shallowRef } from 'vue'
import { chatApi } from '@/api'
import type { GroupNotification } from '@/api/records/group'
import type { Activity, OfficialAccount } from '@/api/records/message'
import { ReadMarkerType } from '@/base/enums'
import { readableTime } from '@/base/readable-time'
import { ownKey } from '@/base/storage-keys'
import { createDebounce } from '@/base/timing'
import { toSeconds } from '@/base/to-seconds'
import {
  readOfficialStates,
  resolveOfficialUnread,
  storeOfficialStates,
  useNotificationSummary,
} from '@/core/notification-summary'
import { listen } from '@/host/events'
import { storage } from '@/host/storage'
import { getGroupWord } from '@/messages/group-notice'
import type { Listed } from '@/messaging/conversations/chat-list'
import { signedInAccount } from '@/messaging/sync/account'
import { useRedDotStore } from '@/stores/red-dots'
import { useUserStore } from '@/stores/user'

type Kind = 'activity' | 'group' | 'official'

/** What stands among the conversations and is none. */
export interface Notice extends Listed {
  info_type: Kind
  picture: string
  title: string
  text: string
  timeText: string
  unread: number
  /** Of an official account. */
  account?: OfficialAccount
}

/** The newest of each kind: kept on the device, so that the list stands still when the back end answers. */
interface Newest {
  activity?: Pick<Activity, 'title' | 'startTime'>
  group?: GroupNotification
  accounts: OfficialAccount[]
}

/** What the user did with a kind of notices. Hidden ones come back with the next one, which has another time. */
interface Choice {
  info_type: Kind
  isTop: 0 | 1
  has_del: 0 | 1
  lastTime: number
}

/** Where older apps kept the choices of all accounts together. */
const SHARED_CHOICES = 'chat_home_info_type'
/** In ms: several notices may tell of one change. */
const TOGETHER = 150
const PINNED = 1
const NOT_PINNED = 2

const choiceOf = (choices: Choice[], kind: Kind) => choices.find(choice => choice.info_type === kind)

/** Activities and group notices, the newest of each, and the official accounts. */
export function useNotices() {
  const store = useUserStore()
  const redDots = useRedDotStore()
  const summary = useNotificationSummary({ syncOfficialUnread: false })
  const newestKey = ownKey`chat_home_notices_${store.user.id}`
  const choicesKey = ownKey`chat_home_info_type_${store.user.id}`
  const newest = shallowRef<Newest>({ accounts: [], ...storage.record(newestKey) })
  /** False on a device that has never asked: what is missing there may still come. */
  const hasAsked = ref(Boolean(storage.get(newestKey)))
  const choices = shallowRef(storage.list<Choice>(storage.get(choicesKey) ? choicesKey : SHARED_CHOICES))
  const officialStates = shallowRef(readOfficialStates())

  function keep(found: Partial<Newest>) {
    newest.value = { ...newest.value, ...found }
    storage.set(newestKey, newest.value)
  }

  function keepStates(states: typeof officialStates.value) {
    officialStates.value = states
    storeOfficialStates(states)
    redDots.$patch({ officialMessageUnread: accounts.value.reduce((sum, { unread }) => sum + unread, 0) })
  }

  function choose(kind: Kind, choice: Partial<Choice>) {
    const known = choiceOf(choices.value, kind) ?? { info_type: kind, isTop: 0, has_del: 0, lastTime: 0 }
    choices.value = [...choices.value.filter(other => other.info_type !== kind), { ...known, ...choice }]
    storage.set(choicesKey, choices.value)
  }

  const accounts = computed(() =>
    newest.value.accounts.map((account): Notice & { account: OfficialAccount } => ({
      id: `official-account-${account.accountId}`,
      info_type: 'official',
      isTop: account.pinStatus === PINNED,
      time: toSeconds(account.publishTime),
      picture: account.accountAvatar,
      title: account.accountName,
      text: account.latestTaskName,
      timeText: readableTime(account.publishTime),
      unread: unreadOf(account),
      account,
    })),
  )
  const unreadOf = ({ accountId, unreadCount, publishTime }: OfficialAccount) =>
    resolveOfficialUnread(unreadCount, officialStates.value[accountId], publishTime).unreadCount

  function noticeOf(kind: 'activity' | 'group', date: string, content: Pick<Notice, 'title' | 'text' | 'unread'>) {
    const time = toSeconds(date)
    const choice = choiceOf(choices.value, kind)
    if (choice?.has_del && choice.lastTime === time) return []
    const picture = `/static/chat/${kind}_icon.png`
    const look = { picture, timeText: readableTime(date), ...content }
    return [{ id: `info_type_${kind}`, info_type: kind, isTop: Boolean(choice?.isTop), time, ...look }]
  }

  const notices = computed((): Notice[] => {
    const { activity, group } = newest.value
    const { msgActivity, groupActivity } = redDots
    return [
      ...(activity?.startTime
        ? noticeOf('activity', activity.startTime, { title: '活动通知', text: activity.title, unread: msgActivity })
        : []),
      // A request to join is news again once it has been answered.
      ...(group
        ? noticeOf('group', group.approveTime || group.time, {
            title: '群通知',
            text: getGroupWord(group),
            unread: groupActivity,
          })
        : []),
      ...accounts.value,
    ]
  })

  async function readSummary() {
    await summary.handleGroupListUpdated()
    const { activtyNotice, GroupApplyList } = summary.data
    const { title = '', startTime = '' } = activtyNotice
    keep({ group: GroupApplyList[0], ...(startTime && { activity: { title, startTime } }) })
  }

  async function loadOfficialAccounts() {
    const { data } = await signedInAccount().answer(chatApi.queryOfficialAccountList())
    keep({ accounts: data ?? [] })
    const known = readOfficialStates()
    const states = newest.value.accounts.map(({ accountId, unreadCount, publishTime }) => [
      accountId,
      resolveOfficialUnread(unreadCount, known[accountId], publishTime).state,
    ])
    keepStates(Object.fromEntries(states))
  }

  function setOfficialReadState({ accountId, unreadCount, publishTime }: OfficialAccount, isRead: boolean) {
    const seen = { baseline: unreadCount, serverUnreadCount: unreadCount, latestMessageMarker: publishTime ?? '' }
    keepStates({ ...officialStates.value, [accountId]: { mode: isRead ? 'read' : 'unread', ...seen } })
  }

  async function togglePin({ info_type, isTop, account }: Notice) {
    if (!account) return choose(info_type, { isTop: isTop ? 0 : 1 })
    const pinStatus = isTop ? NOT_PINNED : PINNED
    try {
      await chatApi.setOfficialAccountPin({ accountId: account.accountId, status: pinStatus })
    } catch {
      return // the user has been told
    }
    keep({ accounts: newest.value.accounts.map(other => (other === account ? { ...other, pinStatus } : other)) })
  }

  function hide({ info_type, time, unread }: Notice) {
    choose(info_type, { has_del: 1, lastTime: time })
    if (!unread) return
    // The chat tab would go on counting what nobody can find.
    const isActivity = info_type === 'activity'
    redDots.$patch(isActivity ? { msgActivity: 0 } : { groupActivity: 0 })
    const msgType = isActivity ? ReadMarkerType.ACTIVITY : ReadMarkerType.GROUP_NOTICES
    chatApi.newReadMessage({ msgType, userId: store.user.id }).catch(() => {}) // the next summary counts them again
  }

  /** Never fails: what is shown stays. */
  async function refresh() {
    await Promise.allSettled([readSummary(), loadOfficialAccounts()])
    hasAsked.value = true
  }

  const onNotice = () => void readSummary().catch(() => {}) // the last ones stay
  const soon = createDebounce()
  listen('GroupNotifications', onNotice)
  listen('Groupupdate', () => soon(onNotice, TOGETHER))
  listen('TIM_NOTIFY_FRIEND_LIST_UPDATED', onNotice)

  return {
    notices,
    hasAsked,
    refresh,
    setOfficialReadState,
    togglePin,
    hide,
  }
}
