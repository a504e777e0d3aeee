import { defineStore } from 'pinia'
import './pinia'

const none = () => ({
  followCircleCount: 0,
  starReply: 0,
  officialMessageUnread: 0,
  msgActivity: 0,
  msgSystem: 0,
  friendRequest: 0,
  /** Unread messages of one-to-one and group conversations. */
  friendChatUnread: 0,
  groupActivity: 0,
  expandDeclarationUnread: 0,
  groupDeclarationUnread: 0,
  wantApprenticeUnread: 0,
  wantMasterUnread: 0,
  /** Unread greetings from roles that are not friends. */
  kuolieChatUnread: 0,
  everyTask: 0,
  everyActive: 0,
  growingTask: 0,
  newbieTask: 0,
  signTask: 0,
  advanceTask: 0,
  advanceTaskCommunityTaskCount: 0,
  advanceTaskMainTaskCount: 0,
  followerUnreadCount: 0,
  shopTypeNewCount: 0,
  newBadgeCount: 0,
  bondCardUpgradeCount: 0,
  newAchievementCount: 0,
  /** Item types with something new in the bag, and among the dress-up items. */
  bagRedList: [] as (number | string)[],
  decorateRedList: [] as (number | string)[],
  /** The device is new to the account: much that waits in its chats is still to be counted. */
  isFirstCount: false,
})

type RedDots = ReturnType<typeof none>
type Counter = { [Name in keyof RedDots]: RedDots[Name] extends number ? Name : never }[keyof RedDots]

export const chatCounters: Counter[] = [
  'friendChatUnread',
  'starReply',
  'officialMessageUnread',
  'friendRequest',
  'msgSystem',
  'kuolieChatUnread',
  'msgActivity',
  'groupActivity',
]
const partnerSquare: Counter[] = [
  'expandDeclarationUnread',
  'groupDeclarationUnread',
  'wantApprenticeUnread',
  'wantMasterUnread',
]
const my: Counter[] = [
  'everyTask',
  'everyActive',
  'growingTask',
  'newbieTask',
  'signTask',
  'followerUnreadCount',
  'shopTypeNewCount',
  'newBadgeCount',
  'bondCardUpgradeCount',
  'newAchievementCount',
]

const sum = (dots: RedDots, counters: Counter[]) => counters.reduce((total, name) => total + dots[name], 0)

/** What waits for the user, by subject, and what that makes behind a tab or a way in. */
export const useRedDotStore = defineStore('redDots', {
  state: none,
  getters: {
    ofChats: dots => (dots.isFirstCount ? 0 : sum(dots, chatCounters)),
    ofPartnerSquare: dots => sum(dots, partnerSquare),
    ofMine: dots => sum(dots, my) + (dots.decorateRedList.length ? 1 : 0),
  },
})
