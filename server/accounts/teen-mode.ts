import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto'
import type { Database } from '../database'
import { Refusal } from '../handler'
import { digest, type Account } from './accounts'
import { tryOut } from './tries'

/** For so long after the old password somebody may set a new one. In ms. */
const PROVEN_FOR = 5 * 60_000

export const teenMode = ({ adolescentStatus, adolescentPassword }: Account) => ({
  adolescentStatus,
  isSetPassword: Boolean(adolescentPassword),
})

const BYTES = 32
const hash = (password: string, salt: string) => scryptSync(password, salt, BYTES)

/** The salt and the hash, joined by a colon. */
function sealed(password: string) {
  const salt = randomBytes(16).toString('hex')
  return `${salt}:${hash(password, salt).toString('hex')}`
}

function isPassword(password: string, kept: string | null) {
  const [salt = '', known = ''] = (kept ?? '').split(':')
  return known.length === 2 * BYTES && timingSafeEqual(hash(password, salt), Buffer.from(known, 'hex'))
}

/** Whoever knows the account's password. Only so many may guess. */
export const isGuardian = (database: Database, { id, adolescentPassword }: Account, password: string) =>
  tryOut(database, id, 'teenPassword', () => isPassword(password, adolescentPassword))

export const noteGuardian = (database: Database, token: string) =>
  database.run('update sessions set guardianAt = ? where tokenDigest = ?', Date.now(), digest(token))

/** Who has switched the mode gives the phone to the child: the check before it is worth nothing any more. */
export const switchMode = (database: Database, { id }: Account, adolescentStatus: 0 | 1) =>
  database.transaction(() => {
    database.run('update accounts set adolescentStatus = ? where id = ?', adolescentStatus, id)
    database.run('update sessions set guardianAt = null where userId = ?', id)
  })

/**
 * The first password is anybody's to set. A later one takes a check of the old one on the same sign-in, each time; the
 * same once more is such a check itself, as when the answer to a change got lost.
 */
export function setPassword(database: Database, account: Account, password: string, token: string) {
  if (!/^\d{4}$/.test(password)) throw new Refusal('请输入4位数字密码')
  if (account.adolescentPassword) {
    const isProven = database.run(
      'update sessions set guardianAt = null where tokenDigest = ? and guardianAt > ?',
      ...[digest(token), Date.now() - PROVEN_FOR],
    )
    if (!isProven && !isGuardian(database, account, password)) throw new Refusal('请先验证原密码')
  }
  database.run('update accounts set adolescentPassword = ? where id = ?', sealed(password), account.id)
}
