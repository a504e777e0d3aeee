import { teenRefusals } from '@/base/teen-mode'
import { texts, wordsIn } from '../arguments'
import type { Database } from '../database'
import { Refusal } from '../handler'
import type { Acting } from '../rights'

/** In teen mode a role reaches its friends and the account's own roles, and nobody else. */
export const mayReach = (database: Database, userRoleId: string, peer: string) =>
  !database.one(
    `select 1 from userRoles as me join accounts on accounts.id = me.userId
     where me.id = ?1 and adolescentStatus = 1
       and not exists (select 1 from userRoles where id = ?2 and userId = me.userId)
       and not exists (select 1 from friends where userRoleId = ?1 and friendRoleId = ?2 and endedAt is null)`,
    userRoleId,
    peer,
  )

export function checkMayReach(database: Database, userRoleId: string, peer: string) {
  if (!mayReach(database, userRoleId, peer)) throw new Refusal(teenRefusals.strangers)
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
