import { createHash } from 'node:crypto'
import type { Database } from '../database'
import { Refusal } from '../handler'
import { accountId, loginToken } from '../ids'
import { endLogOffs, FAREWELL, takeBackLogOff } from './log-off'
import type { World } from '../world'

export interface Account {
  id: string
  isVisit: 0 | 1
  currentRoleId: string | null
  planetId: string | null
  usableQib: number
  usableStar: number
  adolescentStatus: 0 | 1
  /** As `teen-mode.ts` keeps it. */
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

export const accountOfSignIn = (database: Database, signIn: string) =>
  database.one<Account>(
    `select accounts.* from sessions join accounts on accounts.id = userId
     where tokenDigest = ? and endedAt is null and (leavingSince is null or leavingSince > ?)`,
    ...[signIn, Date.now() - FAREWELL],
  ) ?? null

/** Its account has logged in anew since. */
export const isReplaced = (database: Database, signIn: string) =>
  Boolean(database.one('select 1 from sessions where tokenDigest = ? and endedAt is not null', signIn))

export const accountOfToken = (database: Database, token: string) =>
  token ? accountOfSignIn(database, digest(token)) : null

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

/**
 * The login answer. Whoever proves an identity for the first time gets a new account. An older login of the account ends:
 * whoever has copied it reads and spends no more.
 */
export function logIn(world: World, kind: IdentityKind, identity: string, nickName = '') {
  const { database } = world
  return database.transaction(() => {
    endLogOffs(world)
    const userId = accountOf(database, kind, identity) ?? createAccount(world, kind, identity, nickName)
    takeBackLogOff(database, userId)
    database.run('update sessions set endedAt = ? where userId = ? and endedAt is null', Date.now(), userId)
    const userAuth = loginToken()
    database.insert('sessions', { tokenDigest: digest(userAuth), userId, createdAt: Date.now() })
    return { userAuth, userId, isVisit: kind === 'visitor' ? 1 : 0 }
  })
}

const ways: Partial<Record<IdentityKind, string>> = { phone: '手机号', weixin: '微信', qq: 'QQ' }

/** One more way into the account. It takes the place of the account's last one of its kind. */
export function bind(world: World, account: Account, kind: IdentityKind, identity: string, nickName: string) {
  const { database } = world
  database.transaction(() => {
    endLogOffs(world)
    const owner = accountOf(database, kind, identity)
    if (owner === account.id) return
    if (owner) throw new Refusal(`该${ways[kind]}已绑定其他账号`)
    const isReplaced = database.run('delete from identities where userId = ? and kind = ?', account.id, kind)
    // Else the old one would open an account without the teen mode.
    if (isReplaced && account.adolescentStatus === 1) throw new Refusal(`青少年模式下不能更换${ways[kind]}`)
    database.insert('identities', { kind, identity, userId: account.id, nickName })
  })
}

export const logOut = (database: Database, token: string) =>
  database.run('delete from sessions where tokenDigest = ?', digest(token))

export const ownsRole = (database: Database, userId: string, userRoleId: string) =>
  Boolean(database.one('select 1 from userRoles where id = ? and userId = ?', userRoleId, userId))
