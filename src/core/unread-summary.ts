import { commonApi, userApi } from '@/api'
import { createDebounce } from '@/base/timing'
import { useRedDotStore } from '@/stores/red-dots'
import { useUserStore } from '@/stores/user'

/** During the newbie days the tasks are told elsewhere. */
const NEWBIE_DAYS = 7

const flag = (value: unknown) => (value ? 1 : 0)

/** Reads the counters that only the back end knows. A late answer for another role counts nothing. */
export async function refreshUnreadSummary() {
  const { userRole } = useUserStore()
  const userRoleId = userRole.id
  const { data } = await commonApi.getUnreadCount({ userRoleId })
  if (!data || userRole.id !== userRoleId) return
  const isNewbie = data.currentDay >= 1 && data.currentDay <= NEWBIE_DAYS
  useRedDotStore().$patch({
    starReply: data.planetMessageCount,
    expandDeclarationUnread: data.expandDeclarationUnread,
    groupDeclarationUnread: data.groupDeclarationUnread,
    wantApprenticeUnread: data.wantApprenticeUnread,
    wantMasterUnread: data.wantMasterUnread,
    everyActive: isNewbie ? 0 : data.taxBoxCount,
    everyTask: isNewbie ? 0 : data.taxCount,
    newBadgeCount: flag(data.hasNewBadge),
    bondCardUpgradeCount: flag(data.hasBondCardUpgrade),
    newAchievementCount: flag(data.hasNewAchievement),
    followerUnreadCount: data.followerUnreadCount ?? 0,
  })
}

const BURST = 1500
const afterBurst = createDebounce()

/** Achievements and badges come in bursts: one request follows the last of them. */
export const scheduleUnreadSummaryRefresh = () => afterBurst(() => refreshUnreadSummary().catch(() => {}), BURST)

/** What is new in the bag and among the dress-up items of the current role. Never fails. */
export async function refreshBagRedDots() {
  const { userRole } = useUserStore()
  const userRoleId = userRole.id
  if (!userRoleId) return
  const summary = await userApi.getRedDotSummary({ userRoleId }).catch(() => null)
  if (!summary || userRole.id !== userRoleId) return
  const { bagRedList, decorateRedList } = summary.data?.playBagRedDot ?? {}
  useRedDotStore().$patch({ bagRedList: bagRedList ?? [], decorateRedList: decorateRedList ?? [] })
}
