import { DAY, MINUTE } from '@/base/durations'
import { endApprenticeshipsOf } from '../apprenticeship/apprenticeships'
import type { Database } from '../database'
import { leaveAllGroups } from '../groups/leaving'
import type { World } from '../world'

/** For so long a login takes it back. */
const THINKING_TIME = 15 * DAY
/** The app still tells its user what will happen; after this the device is signed out, whatever it did. */
export const FAREWELL = 5 * MINUTE

/** The account is to be forgotten. Its other devices are signed out at once: gives their sign-ins. */
export const beginLogOff = (database: Database, userId: string, ownSession: string) =>
  database.transaction(() => {
    database.run('update accounts set leavingSince = ifnull(leavingSince, ?) where id = ?', Date.now(), userId)
    return database
      .all<{ tokenDigest: string }>(
        'delete from sessions where userId = ? and tokenDigest <> ? returning tokenDigest',
        ...[userId, ownSession],
      )
      .map(({ tokenDigest }) => tokenDigest)
  })

/** Its user has come back. */
export function takeBackLogOff(database: Database, userId: string) {
  const wasLeaving = database.run(
    'update accounts set leavingSince = null where id = ? and leavingSince is not null',
    userId,
  )
  if (wasLeaving) database.run('delete from sessions where userId = ?', userId)
}

/** What others have of it, such as its messages in their chats, stays theirs. */
function forget(world: World, userId: string) {
  const { database } = world
  const ownRoles = 'select id from userRoles where userId = ?1'
  leaveAllGroups(
    world,
    database.all<{ id: string }>(ownRoles, userId).map(({ id }) => id),
  )
  for (const table of ['identities', 'sessions', 'realNames', 'addresses', 'assistantRounds']) {
    database.run(`delete from ${table} where userId = ?`, userId)
  }
  database.run(`delete from posts where userRoleId in (${ownRoles})`, userId)
  database.run(
    `update friends set endedAt = ?2, updatedAt = ?2, isFollow = 0
     where endedAt is null and (userRoleId in (${ownRoles}) or friendRoleId in (${ownRoles}))`,
    ...[userId, Date.now()],
  )
  database.run(
    `update bonds set releasedAt = ?2
     where releasedAt is null and id in (select bondId from bondMembers where userRoleId in (${ownRoles}))`,
    ...[userId, Date.now()],
  )
  endApprenticeshipsOf(database, userId)
  database.run("update userRoles set isHide = 1, pinnedAt = null, signature = '', tags = '' where userId = ?", userId)
  database.run(
    'update accounts set leavingSince = null, currentRoleId = null, adolescentPassword = null where id = ?',
    userId,
  )
}

/** Forgets the accounts whose users have not come back. Whoever had one begins anew with the same phone number. */
export function endLogOffs(world: World) {
  const { database } = world
  const due = database.all<{ id: string }>('select id from accounts where leavingSince < ?', Date.now() - THINKING_TIME)
  for (const { id } of due) database.transaction(() => forget(world, id))
}
