/*
 * Gathers what a home shows besides the role itself: topics, the numbers under the name, the worn
 * title and a house. The number of followers leaves out hidden roles, and so does the number of
 * those followed. The topic list also serves the handler that adds topics, which checks duplicates
 * and the limit against it.
 */
import type { RoleProfile } from '@/api/records/role'
import type { Database } from '../database'
import { recordId } from '../ids'
import { wornTitle } from '../roles/user-roles'

/**
 * These values are stored in the type column of topicPreferences, so swapping them would turn the
 * likes already stored into dislikes.
 */
export const LIKED = 1
export const DISLIKED = 2

/**
 * The rowid decides between topics added in the same millisecond, so their order stays the same.
 */
export const preferences = (database: Database, userRoleId: string, type: number) =>
  database.all<{ topic: string }>(
    'select topic from topicPreferences where userRoleId = ? and type = ? order by createdAt, rowid',
    userRoleId,
    type,
  )

/** What stands under a role's name. */
export const counts = (database: Database, userRoleId: string) =>
  database.one<Record<'starlightValue' | 'likeCount' | 'followCount' | 'followerCount', number>>(
    `select (select ifnull(sum(worth), 0) from giftLogs where userRoleIdTo = ?1) as starlightValue,
       (select ifnull(sum(likeCount), 0) from posts where userRoleId = ?1) as likeCount,
       (select count(*) from follows join userRoles on userRoles.id = toUserRoleId
        where fromUserRoleId = ?1 and not isHide) as followCount,
       (select count(*) from follows join userRoles on userRoles.id = fromUserRoleId
        where toUserRoleId = ?1 and not isHide) as followerCount`,
    userRoleId,
  )!

/** Nobody has a house yet: each role finds the same free one, in the first community. */
const freeHouse = (userRoleId: string): RoleProfile['houseInfo'] => ({
  hasHouse: 0,
  userHouseId: '',
  appearanceImage: '',
  communityId: '',
  houseNumber: '',
  defaultCommunityId: '1',
  availableHouseNumber: String(1 + (parseInt(recordId(userRoleId).slice(0, 6), 16) % 9999)),
})

/**
 * The free house number comes from the first six hexadecimal digits of a hash of the role's id,
 * modulo 9999, plus 1. It lies between 1 and 9999 and is the same at every call: the digits 00000a
 * would give 11.
 */
export function profileOf(database: Database, userRoleId: string) {
  const { titleName, titleImage } = wornTitle(database, userRoleId)
  return {
    likeTopics: preferences(database, userRoleId, LIKED),
    dislikeTopics: preferences(database, userRoleId, DISLIKED),
    titleDetail: { currentTitleName: titleName, currentTitleImage: titleImage },
    houseInfo: freeHouse(userRoleId),
  }
}
