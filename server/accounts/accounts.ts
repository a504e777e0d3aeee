import { createHash } from 'node:crypto'
import type { Database } from '../database'
import { accountId, loginToken } from '../ids'
import type { World } from '../world'

export interface Account {
  id: string
  isVisit: 0 | 1
  currentRoleId: string | null
  planetId: string | null
  usableQib: number
  usableStar: number
  adolescentStatus: 0 | 1
  adolescentPassword: string | null
  newbieRewardAt: number | null
  newBieSwitch: 0 | 1
  introducedAt: number | null
  isAreaAdmin: 0 | 1
  createdAt: number
}

type Here = Pick<World, 'database' | 'settings'>

export type IdentityKind = 'phone' | 'weixin' | 'qq' | 'apple' | 'visitor'

/** Names a sign-in without giving it away. */
export const digest = (token: string) => createHash('sha256').update(token).digest('hex')

export const accountOfToken = (database: Database, token: string) =>
  (token &&
    database.one<Account>(
      'select accounts.* from sessions join accounts on accounts.id = userId where tokenDigest = ?',
      digest(token),
    )) ||
  null

const accountOf = (database: Database, kind: IdentityKind, identity: string) =>
  database.one<{ userId: string }>('select userId from identities where kind = ? and identity = ?', kind, identity)
    ?.userId

function createAccount({ database, settings }: Here, kind: IdentityKind, identity: string, nickName: string) {
  const id = accountId()
  const isVisit = kind === 'visitor'
  // Visitors can't save what the other way in asks for.
  const newBieSwitch = isVisit || settings.firstRun === 'play'
  database.insert('accounts', { id, isVisit, newBieSwitch, createdAt: Date.now() })
  database.insert('identities', { kind, identity, userId: id, nickName })
  return id
}

/** The login answer. Whoever proves an identity for the first time gets a new account. */
export function logIn(here: Here, kind: IdentityKind, identity: string, nickName = '') {
  const { database } = here
  return database.transaction(() => {
    const userId = accountOf(database, kind, identity) ?? createAccount(here, kind, identity, nickName)
    const userAuth = loginToken()
    database.insert('sessions', { tokenDigest: digest(userAuth), userId, createdAt: Date.now() })
    return { userAuth, userId, isVisit: kind === 'visitor' ? 1 : 0 }
  })
}

export const logOut = (database: Database, token: string) =>
  database.run('delete from sessions where tokenDigest = ?', digest(token))

export const ownsRole = (database: Database, userId: string, userRoleId: string) =>
  Boolean(database.one('select 1 from userRoles where id = ? and userId = ?', userRoleId, userId))
