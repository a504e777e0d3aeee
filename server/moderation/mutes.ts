import type { Database } from '../database'
import { Refusal } from '../handler'

/** A role that the operators have silenced, everywhere in the app. */
export function roleMute(database: Database, userRoleId: string) {
  const endsAt =
    database.one<{ endsAt: number }>('select endsAt from roleMutes where userRoleId = ?', userRoleId)?.endsAt ?? 0
  const isImShutup = endsAt > Date.now()
  return { isImShutup, imShutupEndTimeSeconds: isImShutup ? Math.ceil(endsAt / 1000) : 0 }
}

/** Its player has put it away: until it is taken on again it is gone for everybody, and does nothing. */
export const isHidden = (database: Database, userRoleId: string) =>
  Boolean(database.one('select 1 from userRoles where id = ? and isHide', userRoleId))

export const maySpeak = (database: Database, userRoleId: string) =>
  !isHidden(database, userRoleId) && !roleMute(database, userRoleId).isImShutup

export function checkNotHidden(database: Database, userRoleId: string) {
  if (isHidden(database, userRoleId)) throw new Refusal('该角色已被隐藏')
}

export function checkMaySpeak(database: Database, userRoleId: string) {
  checkNotHidden(database, userRoleId)
  if (roleMute(database, userRoleId).isImShutup) throw new Refusal('您已被禁言')
}
