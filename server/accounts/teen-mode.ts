import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto'
import type { Database } from '../database'
import { Refusal } from '../handler'
import type { Account } from './accounts'
import { tryOut } from './tries'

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

/**
 * The first password is anybody's to set. A later one comes together with the old: nothing that a guardian typed before
 * is left for the child to use. The same once more will do too, as when the answer to a change got lost.
 */
export function setPassword(database: Database, account: Account, password: string, oldPassword: string) {
  if (!/^\d{4}$/.test(password)) throw new Refusal('请输入4位数字密码')
  const isProven = () => [oldPassword, password].some(known => known && isGuardian(database, account, known))
  if (account.adolescentPassword && !isProven()) throw new Refusal('请先验证原密码')
  database.run('update accounts set adolescentPassword = ? where id = ?', sealed(password), account.id)
}
