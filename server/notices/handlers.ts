import { noticeRows } from '@/api/operations/notices'
import type { MarqueeInfo } from '@/api/records/gift'
import { clockText } from '@/base/clock-text'
import { unclaimed } from '../achievements/achievements'
import { flag, text } from '../arguments'
import { hasNewBadge } from '../badges/badges'
import type { Database } from '../database'
import { receivedRequests } from '../friends/friend-requests'
import { countUnread } from '../declarations/declarations'
import { newInBag } from '../items/bag'
import { newDecorations } from '../items/decorations'
import { hasDailyCoins, newTypes } from '../items/shelves'
import { countUnreadNotifications, groupNotifications } from '../groups/events'
import { answer, type Call } from '../handler'
import { countInteractions, readingOf } from '../posts/interactions'
import { hasNewTitle } from '../roles/titles'
import { CLAIMABLE, dayOf } from '../tasks/daily-tasks'
import { hasFinishedGuide } from '../tasks/guide-tasks'
import { countWaiting, firstDays, newcomerDays } from '../tasks/newcomer-tasks'
import { countView } from '../tasks/progress'
import { countNewFans } from '../friends/follows'
import { signInState } from '../tasks/sign-in'
import { activities, officialAccounts } from './official-accounts'
import { noticesReadAt } from './readings'

/** Stands for them among the types of decorations. */
const TITLES = 16

/** The day of the account's first week, in which it has other tasks than those of every day; 0 at any other time. */
function firstWeek(call: Pick<Call, 'settings' | 'account'>) {
  const { isSeven, day } = firstDays(call, call.account)
  return isSeven ? day : 0
}

/** How many of its tasks of today, and of its boxes, a role could claim now. */
function countClaimable(database: Database, roleId: string) {
  const { tasks, boxes } = dayOf(database, roleId)
  const isClaimable = ({ status }: { status: number }) => status === CLAIMABLE
  return { taxCount: tasks.filter(isClaimable).length, taxBoxCount: boxes.filter(isClaimable).length }
}

export const notices = answer(noticeRows, {
  getUnreadCount(_, call) {
    const { database, account } = call
    const [roleId] = call.roleIds
    countView(call, 'visit')
    return {
      planetMessageCount: roleId
        ? countInteractions(database, roleId, noticesReadAt(database, account, readingOf(roleId)))
        : 0,
      expandDeclarationUnread: roleId ? countUnread(database, roleId, 'friends') : 0,
      groupDeclarationUnread: roleId ? countUnread(database, roleId, 'group') : 0,
      wantApprenticeUnread: roleId ? countUnread(database, roleId, 'master') : 0,
      wantMasterUnread: roleId ? countUnread(database, roleId, 'disciple') : 0,
      ...(roleId ? countClaimable(database, roleId) : { taxCount: 0, taxBoxCount: 0 }),
      hasNewBadge: flag(roleId && hasNewBadge(database, roleId)),
      hasBondCardUpgrade: 0,
      hasNewAchievement: flag(roleId && unclaimed(database, roleId).length > 0),
      followerUnreadCount: roleId ? countNewFans(database, roleId) : 0,
      currentDay: firstWeek(call),
    }
  },

  getRedDotSummary(_, call) {
    const { database, account, roleId } = call
    const { isSeven, day, secondsLeft } = firstDays(call, account)
    const { taxCount, taxBoxCount } = countClaimable(database, roleId)
    return {
      playBagRedDot: {
        bagRedList: newInBag(database, account.id),
        decorateRedList: [...newDecorations(database, roleId), ...(hasNewTitle(database, roleId) ? [TITLES] : [])],
      },
      typeNew: newTypes(database, account.id),
      dailyQib: { claimed: hasDailyCoins(database, account.id) },
      badgeWall: { hasNew: flag(hasNewBadge(database, roleId)) },
      unclaimedCount: { enabled: 1, hasUnclaimed: flag(unclaimed(database, roleId).length > 0) },
      isSeven: flag(isSeven),
      isEnd: {
        isEnd: flag(!day),
        unRewardNum: countWaiting(newcomerDays(call, isSeven ? 7 : 3)),
        expireTime: clockText(secondsLeft),
      },
      signinStatus: signInState(call).status,
      taskRedDot: flag(taxCount > 0),
      taskBoxRedDot: flag(taxBoxCount > 0),
      doneTbTask: flag(hasFinishedGuide(database, account.id)),
      currentDay: firstWeek(call),
    }
  },

  getUnreadSummary(_, { database, account }) {
    const news = activities(database, account)
    const requests = receivedRequests(database, account.id)
    const groupNoticeUnreadCount = countUnreadNotifications(database, account)
    const friendReqUnreadCount = requests.filter(({ hasNew }) => hasNew).length
    return {
      activityMsg: news.dataList[0] ? { ...news.dataList[0], unreadCount: news.unreadCount } : null,
      activityUnreadCount: news.unreadCount,
      friendReq: { friendReqLogVo: requests[0] ?? null, unreadCount: friendReqUnreadCount },
      friendReqUnreadCount,
      groupNotice: {
        recentGroupNotice: groupNotifications(database, account.id)[0] ?? null,
        unreadCount: groupNoticeUnreadCount,
      },
      groupNoticeUnreadCount,
      officialAccountList: officialAccounts(database, account),
    }
  },

  queryMarqueeInfo: ({ giftLogId }, { database }) =>
    database.one<MarqueeInfo>(
      `select marqueeStyleType, icon, giftName, giftCount, '心意已送达，愿此刻的欢喜长长久久' as defaultCopy,
         sender.roleHeadIcon as fromRoleHead, senderRole.name as fromRoleName, sender.pid as fromPid,
         receiver.roleHeadIcon as toRoleHead, receiverRole.name as toRoleName, receiver.pid as toPid
       from giftLogs
       join gifts on gifts.id = giftId
       join userRoles as sender on sender.id = userRoleIdFrom join roles as senderRole on senderRole.id = sender.roleId
       join userRoles as receiver on receiver.id = userRoleIdTo
       join roles as receiverRole on receiverRole.id = receiver.roleId
       where giftLogs.id = ? and marqueeStyleType is not null`,
      text(giftLogId),
    ) ?? null,
})
