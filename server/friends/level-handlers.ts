/*
 * Answers how close two roles are: the level to celebrate, the present standing, the table of
 * milestones and the gifts that went between them. ownPair puts the caller's role first for the
 * friendship checks, while the standing and the gifts keep A and B as the app sent them.
 */
import { friendRows } from '@/api/operations/friends'
import { text, whole } from '../arguments'
import { checkFriendship } from './friends'
import { friendshipInfo, friendshipLevel, milestones } from './friendship-levels'
import { answer } from '../handler'
import { ownPair } from './own-pair'

export const friendshipLevels = answer(friendRows, {
  // Asking also writes: it marks the level as told to the first role, which therefore has to be
  // the caller's.
  queryFriendShipLevelUpInfo: ({ userRoleIdA, userRoleIdB }, call) =>
    friendshipLevel(call.database, ...ownPair(call, userRoleIdA, userRoleIdB)),

  queryFriendShipInfo({ userRoleIdA, userRoleIdB }, call) {
    checkFriendship(call.database, ...ownPair(call, userRoleIdA, userRoleIdB))
    return friendshipInfo(call.database, text(userRoleIdA), text(userRoleIdB))
  },

  queryFriendShipRuleNode: () => ({ dataList: milestones }),

  /** Type 1: what B gave A; 2: what A gave B. */
  queryFriendShipGiftList({ userRoleIdA, userRoleIdB, type }, call) {
    ownPair(call, userRoleIdA, userRoleIdB)
    const [a, b] = [text(userRoleIdA), text(userRoleIdB)]
    // A type other than 1 counts as 2.
    const [giver, receiver] = whole(type, 1) === 1 ? [b, a] : [a, b]
    const given = call.database.all<{
      giftId: string
      giftName: string
      imageUrl: string
      giftNum: number
      qib: number
    }>(
      `select giftId, giftName, icon as imageUrl, sum(giftCount) as giftNum, sum(worth) as qib
       from giftLogs join gifts on gifts.id = giftId where userRoleIdFrom = ? and userRoleIdTo = ?
       group by giftId order by qib desc`,
      giver,
      receiver,
    )
    // The worth of each gift serves the order and the total and is then dropped from the list. Two
    // pieces worth 20 together and three worth 5 give totals of 5 and 25; without gifts both are
    // 0.
    return {
      giftDetailList: given.map(({ qib: _, ...gift }) => gift),
      totalGiftNum: given.reduce((sum, { giftNum }) => sum + giftNum, 0),
      totalQib: given.reduce((sum, { qib }) => sum + qib, 0),
    }
  },
})
