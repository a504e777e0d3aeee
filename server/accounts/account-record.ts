/*
 * Puts together what the app is told about an account. `accountRecord` takes the account's row and
 * asks the database for the rest: role, planet, matches left, logins, friends, real name and
 * guide. It only reads the row it is given, so a caller that has just changed the account must
 * pass a fresh one.
 */
import { HOUR } from '@/base/durations'
import { digest, type Account, type IdentityKind } from './accounts'
import type { Database } from '../database'
import { matchesLeft } from '../matching/random-matches'
import { issueUserSig } from '../messaging/signature'
import { realNameInfo } from '../payment/real-name'
import { planet } from '../planets/planets'
import type { Call } from '../handler'
import { userRole } from '../roles/user-roles'
import { teenMode } from './teen-mode'
import { hasFinishedGuide } from '../tasks/guide-tasks'

const loginTypeNames: Partial<Record<IdentityKind, '手机' | '微信' | 'QQ'>> = {
  phone: '手机',
  weixin: '微信',
  qq: 'QQ',
}

/**
 * `apple` and `visitor` have no name in `loginTypeNames` and drop out through the empty list: an
 * account with `phone` and `apple` shows only `手机`.
 */
const loginTypes = (database: Database, userId: string) =>
  database
    .all<{ kind: IdentityKind; nickName: string }>('select kind, nickName from identities where userId = ?', userId)
    .flatMap(({ kind, nickName }) => {
      const type = loginTypeNames[kind]
      return type ? [{ type, nickName }] : []
    })

/**
 * Counts over all roles of the account, leaving out friendships that have ended. A count gives one
 * row even when nothing matches, which is why the result is taken as present.
 */
const countFriends = (database: Database, userId: string) =>
  database.one<{ count: number }>(
    `select count(*) as count from friends join userRoles on userRoles.id = userRoleId
     where userId = ? and endedAt is null`,
    userId,
  )!.count

/** Who has never taken a role on is new, and on the way in that ends with a chat, who hasn't had that. */
export const isNew = ({ currentRoleId, newBieSwitch, introducedAt }: Account) =>
  !currentRoleId || !(newBieSwitch || introducedAt)

/** The account as the app keeps it, with a fresh way into the messaging service. */
export function accountRecord(
  { database, settings, token }: Pick<Call, 'database' | 'settings' | 'token'>,
  account: Account,
) {
  const { id, isVisit, usableQib, usableStar } = account
  // The signature is issued for the digest of the login token, so the token itself isn't handed
  // on. From `doneNewTask` down, the values are the same for every account.
  return {
    id,
    userSig: issueUserSig(id, digest(token), settings.messagingSecret, settings.messagingHours * HOUR),
    isVisit,
    userRole: userRole(database, account.currentRoleId),
    planet: planet(database, account.planetId),
    usableQib,
    usableStar,
    usableMatchingCount: matchesLeft(database, id),
    ...teenMode(account),
    newBieSwitch: account.newBieSwitch,
    isNew: isNew(account),
    loginTypes: loginTypes(database, id),
    friendCount: countFriends(database, id),
    authStatus: realNameInfo(database, id).authStatus,
    doneTbTask: hasFinishedGuide(database, id) ? 1 : 0,
    doneNewTask: 0,
    isYcNew: 0,
    isIosExamine: 0,
    qibBg: '',
    txImStatus: '',
    txImStatusText: '',
  }
}
