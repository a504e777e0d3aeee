import { BadgeCategory, CustomMessageType } from '@/base/enums'
import type { Database } from '../database'
import { dateText } from '../date-text'
import { userRoleRow } from '../roles/user-roles'
import { timesDone, type Merit } from '../tasks/merits'
import type { World } from '../world'
import { badges, type BadgeEntry } from './chains'

/** When the role has won each badge that it has. */
export const wonBadges = (database: Database, userRoleId: string) =>
  new Map(
    database
      .all<{ badgeId: string; wonAt: number }>(
        'select badgeId, wonAt from ownedBadges where userRoleId = ?',
        userRoleId,
      )
      .map(({ badgeId, wonAt }) => [badgeId, wonAt]),
  )

/** Its player has not been congratulated on all of them. */
export const hasNewBadge = (database: Database, userRoleId: string) =>
  Boolean(database.one('select 1 from ownedBadges where userRoleId = ? and not isAnnounced', userRoleId))

export const ofCategory = (category: number) =>
  badges.filter(badge => category === BadgeCategory.ALL || badge.category === category)

/** Where there is a riddle, only the player (`isOwn`) of a role that has won it reads what was to be done. */
export const badgeRecord = (
  { id, groupId, name, icon, category, task, riddle }: BadgeEntry,
  isOwn: boolean,
  wonAt?: number,
) => ({
  badgeId: id,
  groupId,
  name,
  icon,
  badgeType: category,
  content: wonAt && isOwn ? task : (riddle ?? task),
  hasObtain: wonAt ? (1 as const) : (0 as const),
  ...(wonAt && { obtainTime: dateText(wonAt) }),
})

/** Gives the role what it has earned by this merit; answers whether that was anything new. */
export function earnBadges(database: Database, userRoleId: string, merit: Merit, wonAt = Date.now()) {
  const within = badges.filter(badge => badge.merit === merit)
  const times = within.length ? timesDone(database, [userRoleId], merit) : 0
  const won = within.filter(
    badge =>
      badge.times <= times &&
      database.run(
        'insert or ignore into ownedBadges (userRoleId, badgeId, wonAt) values (?, ?, ?)',
        ...[userRoleId, badge.id, wonAt],
      ),
  )
  return won.length > 0
}

/** After each merit: whoever plays the role finds a mark at once, or on coming back. */
export function winBadges({ database, messaging }: Pick<World, 'database' | 'messaging'>, role: string, merit: Merit) {
  if (!earnBadges(database, role, merit)) return
  const { userId: userID } = userRoleRow(database, role)!
  if (!messaging.online().includes(userID)) return
  messaging.pushNotice({ userID, customData: { imMsgZovType: CustomMessageType.BADGE_REACH } })
}
