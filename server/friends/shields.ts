import { ShieldStatus } from '@/base/enums'
import type { Database } from '../database'
import { Refusal } from '../handler'
import { checkNotHidden } from '../moderation/mutes'
import { checkMayReach, checkMayTie, mayReach } from './teens'

/** The first role refuses the second one's messages. */
const isShielded = (database: Database, userRoleId: string, target: string) =>
  Boolean(
    database.one(
      "select 1 from blocks where userRoleId = ? and targetUserRoleId = ? and kind = 'shield'",
      userRoleId,
      target,
    ),
  )

/** The block between two roles as the first one sees it. */
export function shieldStatus(database: Database, userRoleId: string, peer: string) {
  const byPeer = isShielded(database, peer, userRoleId)
  if (isShielded(database, userRoleId, peer)) return byPeer ? ShieldStatus.MUTUAL : ShieldStatus.BY_ME
  return byPeer ? ShieldStatus.BY_PEER : ShieldStatus.NONE
}

/** Whether the first role can tell the other one anything. */
export const canReach = (database: Database, userRoleId: string, peer: string) =>
  mayReach(database, userRoleId, peer) && shieldStatus(database, userRoleId, peer) === ShieldStatus.NONE

/** Refuses what the first role does to the other without the goodwill of both; `action` is the end of the sentence. */
export function checkNotShielded(database: Database, userRoleId: string, peer: string, action: string) {
  checkMayReach(database, userRoleId, peer)
  checkNotHidden(database, userRoleId)
  const status = shieldStatus(database, userRoleId, peer)
  if (status === ShieldStatus.NONE) return
  throw new Refusal(`${status === ShieldStatus.BY_PEER ? '你已被对方屏蔽' : '对方已被你屏蔽'}，无法${action}`)
}

/** The same for a yes to what the other has asked for. */
export function checkMayAgree(database: Database, userRoleId: string, peer: string, action: string) {
  checkNotShielded(database, userRoleId, peer, action)
  checkMayTie(database, userRoleId, peer, action)
}
