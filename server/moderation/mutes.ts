import type { Database } from '../database'
import { Refusal } from '../handler'

/** A role that the operators have silenced, everywhere in the app. */
export function roleMute(database: Database, userRoleId: string) {
  const endsAt =
    database.one<{ endsAt: number }>('select endsAt from roleMutes where userRoleId = ?', userRoleId)?.endsAt ?? 0
  const isImShutup = endsAt > Date.now()
  return { isImShutup, imShutupEndTimeSeconds: isImShutup ? Math.ceil(endsAt / 1000) : 0 }
}

export function checkNotMuted(database: Database, userRoleId: string) {
  if (roleMute(database, userRoleId).isImShutup) throw new Refusal('您已被禁言')
}
