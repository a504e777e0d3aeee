import { teenRefusals } from '@/base/teen-mode'
import { texts, wordsIn } from '../arguments'
import type { Database } from '../database'
import { Refusal } from '../handler'
import type { Acting } from '../rights'

/** In SQL: the role is in teen mode. */
export const isTeen = (role: string) =>
  `exists (select 1 from userRoles as player join accounts on accounts.id = player.userId
   where player.id = ${role} and adolescentStatus = 1)`

/**
 * In SQL: the first role is in teen mode, and the other one neither its friend nor one of its account's. What strangers say
 * to a teen waits until the mode has ended, as their messages do on the phone, and they notice nothing.
 */
export const isStrangerToTeen = (role: string, peer: string) =>
  `(${isTeen(role)}
   and ${peer} not in (select own.id from userRoles as teen join userRoles as own using (userId) where teen.id = ${role})
   and ${peer} not in (select friendRoleId from friends as known where known.userRoleId = ${role} and endedAt is null))`

const strangersAmong = (roles: string) => `select 1 from (${roles}) as peer where ${isStrangerToTeen('?1', 'peer.id')}`

/** In teen mode a role reaches its friends and the account's own roles, and nobody else. */
export const mayReach = (database: Database, userRoleId: string, peer: string) =>
  !database.one(strangersAmong('select ?2 as id'), userRoleId, peer)

const inGroup = `
  select userRoleId as id from groupMembers where groupId = ?2
  union all select inviter from games where id = ?2 union all select invitee from games where id = ?2`

/** So it speaks in groups and games of friends alone; where anybody else is, it may listen. */
export const mayReachGroup = (database: Database, userRoleId: string, groupId: string) =>
  !database.one(strangersAmong(inGroup), userRoleId, groupId)

export function checkMayReach(database: Database, userRoleId: string, peer: string) {
  if (!mayReach(database, userRoleId, peer)) throw new Refusal(teenRefusals.strangers)
}

/**
 * For what ties the two, whichever of them is the teen: it may have asked before the mode began. A stranger doesn't hear of
 * the mode.
 */
export function checkMayTie(database: Database, userRoleId: string, peer: string, action: string) {
  checkMayReach(database, userRoleId, peer)
  if (!mayReach(database, peer, userRoleId)) throw new Refusal(`暂时无法${action}`)
}

export function checkMayReachGroup(database: Database, userRoleId: string, groupId: string) {
  if (!mayReachGroup(database, userRoleId, groupId)) throw new Refusal(teenRefusals.strangers)
}

/** Refuses what a row closes in teen mode; `speakers` are the caller's roles that act, or the current one. */
export function checkTeens(
  database: Database,
  { teens, says, others }: Pick<Acting, 'teens' | 'says' | 'others'>,
  speakers: string[],
  args: Record<string, unknown>,
) {
  if (teens === 'friends') {
    const peers = others.flatMap(key => texts([args[key]].flat()))
    for (const speaker of speakers) for (const peer of peers) checkMayReach(database, speaker, peer)
    return
  }
  const isSilent = teens === 'publishing' && says.length > 0 && !wordsIn(says.map(key => args[key]))
  if (teens !== true && !isSilent) throw new Refusal(teenRefusals[teens])
}
