import { teenRefusals } from '@/base/teen-mode'
import { texts, wordsIn } from '../arguments'
import type { Database } from '../database'
import { Refusal } from '../handler'
import type { Acting } from '../rights'

/** Whom of some roles a role in teen mode can't reach: all but its friends and the account's own roles. */
const strangersAmong = (roles: string) =>
  `select 1 from userRoles as me join accounts on accounts.id = me.userId join (${roles}) as peer
   where me.id = ?1 and adolescentStatus = 1
     and not exists (select 1 from userRoles where id = peer.id and userId = me.userId)
     and not exists (select 1 from friends where userRoleId = ?1 and friendRoleId = peer.id and endedAt is null)`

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
