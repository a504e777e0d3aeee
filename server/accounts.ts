/*
 * Finds the account behind a login token, and tells whether a role belongs to an account. Sessions
 * are looked up by the token's SHA-256 digest, not by the token.
 */
import { createHash } from 'node:crypto'
import type { Database } from './database'

export interface Account {
  id: string
  isVisit: 0 | 1
  currentRoleId: string | null
  planetId: string | null
  usableQib: number
  usableStar: number
  adolescentStatus: 0 | 1
  adolescentPassword: string | null
  createdAt: number
}

const digest = (token: string) => createHash('sha256').update(token).digest('hex')

/**
 * An empty token gives null without a query, as does one without a session.
 */
export const accountOfToken = (database: Database, token: string) =>
  (token &&
    database.one<Account>(
      'select accounts.* from sessions join accounts on accounts.id = userId where tokenDigest = ?',
      digest(token),
    )) ||
  null

export const ownsRole = (database: Database, userId: string, userRoleId: string) =>
  Boolean(database.one('select 1 from userRoles where id = ? and userId = ?', userRoleId, userId))
