import { noticeRows } from '@/api/operations/notices'
import type { MarqueeInfo } from '@/api/records/gift'
import { clockText } from '@/base/clock-text'
import type { Account } from '../accounts/accounts'
import { flag, text } from '../arguments'
import { receivedRequests } from '../friends/friend-requests'
import { newInBag } from '../items/bag'
import { newDecorations } from '../items/decorations'
import { hasDailyCoins, newTypes } from '../items/shelves'
import { countUnreadNotifications, groupNotifications } from '../groups/events'
import { answer } from '../handler'
import { countInteractions, readingOf } from '../posts/interactions'
import { hasNewTitle } from '../roles/titles'
import { countView } from '../tasks/progress'
import { activities, officialAccounts } from './official-accounts'
import { noticesReadAt } from './readings'

const DAY = 86_400_000
const NEWBIE_DAYS = 7
/** Stands for them among the types of decorations. */
const TITLES = 16

/** The day of the account's first week, 0 later. */
function newbieDay({ createdAt }: Account) {
  const day = Math.floor((Date.now() - createdAt) / DAY) + 1
  return day <= NEWBIE_DAYS ? day : 0
}

/** Of the account's first week, in seconds. */
const newbieTimeLeft = ({ createdAt }: Account) =>
  Math.max(0, Math.ceil((createdAt + NEWBIE_DAYS * DAY - Date.now()) / 1000))

export const notices = answer(noticeRows, {
  getUnreadCount(_, call) {
    const { database, account } = call
    const [roleId] = call.roleIds
    countView(call, 'visit')
    return {
      planetMessageCount: roleId
        ? countInteractions(database, roleId, noticesReadAt(database, account, readingOf(roleId)))
        : 0,
      expandDeclarationUnread: 0,
      groupDeclarationUnread: 0,
      wantApprenticeUnread: 0,
      wantMasterUnread: 0,
      taxBoxCount: 0,
      taxCount: 0,
      hasNewBadge: 0,
      hasBondCardUpgrade: 0,
      hasNewAchievement: 0,
      currentDay: newbieDay(account),
    }
  },

  getRedDotSummary(_, { database, account, roleId }) {
    const currentDay = newbieDay(account)
    return {
      playBagRedDot: {
        bagRedList: newInBag(database, account.id),
        decorateRedList: [...newDecorations(database, roleId), ...(hasNewTitle(database, roleId) ? [TITLES] : [])],
      },
      typeNew: newTypes(database, account.id),
      dailyQib: { claimed: hasDailyCoins(database, account.id) },
      isSeven: flag(currentDay > 0),
      isEnd: { isEnd: flag(!currentDay), unRewardNum: 0, expireTime: clockText(newbieTimeLeft(account)) },
      currentDay,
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
