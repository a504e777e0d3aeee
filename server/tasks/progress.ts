import { CustomMessageType } from '@/base/enums'
import type { RoleLevelUpInfo } from '@/base/app-events'
import { reachAchievements } from '../achievements/achievements'
import { winBadges } from '../badges/badges'
import type { Database } from '../database'
import { today } from '../date-text'
import type { Call } from '../handler'
import { levelAt } from '../roles/levels'
import type { World } from '../world'
import { merits, type Merit } from './merits'
import { giveLevelGifts } from './level-gifts'

/** Less experience than this comes with every line and like: a word about each would be in the way. */
const WORTH_TELLING = 5

/** Gives a role experience, and what comes with a new level. */
export function gainExperience(database: Database, userRoleId: string, experience: number) {
  const [role] = database.all<{ experience: number; userId: string; roleHeadIcon: string }>(
    'update userRoles set experience = experience + ? where id = ? returning experience, userId, roleHeadIcon',
    experience,
    userRoleId,
  )
  if (!role) throw new Error(`No role ${userRoleId}`)
  const [from, to] = [levelAt(role.experience - experience), levelAt(role.experience)]
  return { ...role, from, to, isNewLevel: to > from, card: giveLevelGifts(database, role.userId, from, to) }
}

/** For gains that no answer tells of: whoever plays the role sees them at once, or not at all. */
export function tellOfGain(
  { messaging }: Pick<World, 'messaging'>,
  { userId: userID, roleHeadIcon, from, to, isNewLevel, card }: ReturnType<typeof gainExperience>,
  experience?: number,
) {
  if (!messaging.online().includes(userID)) return
  const extra: RoleLevelUpInfo = {
    experience,
    isUpgrade: isNewLevel ? '1' : '0',
    levelFrom: from,
    levelTo: to,
    roleHeadIcon,
    ...(card && { businessType: 1, ...card }),
  }
  messaging.pushNotice({
    userID,
    customData: { imMsgZovType: CustomMessageType.ROLE_LEVEL_UP, extra: JSON.stringify(extra) },
  })
}

/**
 * The one place that hears what a role has done: `count(call, roleId, 'like', post.id)`. Tasks, experience and all that
 * can be won go by it. With a subject the merit counts once a day for that subject, however often it is taken back.
 * What can be made, deleted and made again names its number among those that are there.
 */
export function count(
  world: Pick<World, 'database' | 'messaging'>,
  userRoleId: string,
  merit: Merit,
  subject?: string,
) {
  const { database } = world
  const day = today()
  database.transaction(() => {
    if (subject !== undefined) {
      const isNew = database.run(
        'insert or ignore into meritSubjects (day, userRoleId, merit, subject) values (?, ?, ?, ?)',
        ...[day, userRoleId, merit, subject],
      )
      if (!isNew) return
      database.run('delete from meritSubjects where day < ?', day)
    }
    const [{ number }] = database.all<{ number: number }>(
      `insert into merits (userRoleId, merit, day, number) values (?, ?, ?, 1)
       on conflict do update set number = number + 1 returning number`,
      ...[userRoleId, merit, day],
    ) as [{ number: number }]
    winBadges(world, userRoleId, merit)
    reachAchievements(world, userRoleId, merit)
    const rule = merits[merit]
    if (!rule || number > rule.num) return
    const gain = gainExperience(database, userRoleId, rule.experience)
    if (gain.isNewLevel || rule.experience >= WORTH_TELLING) tellOfGain(world, gain, rule.experience)
  })
}

/** One account plays both. */
export const areOneUsers = (database: Database, userRoleId: string, other: string) =>
  Boolean(
    database.one(
      'select 1 from userRoles as own join userRoles as other on other.userId = own.userId where own.id = ? and other.id = ?',
      ...[userRoleId, other],
    ),
  )

/** The same for what a role has done to another one. Among the roles of one account it wins nothing. */
export function countBetween(
  world: Pick<World, 'database' | 'messaging'>,
  userRoleId: string,
  other: string,
  merit: Merit,
  subject?: string,
) {
  if (!areOneUsers(world.database, userRoleId, other)) count(world, userRoleId, merit, subject)
}

/** The same for what a user has looked at, in whichever role it is. */
export function countView(call: Call, merit: Merit, subject = '') {
  const roleId = call.caller?.currentRoleId
  if (roleId) count(call, roleId, merit, subject)
}
