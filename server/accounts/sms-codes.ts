import { randomInt } from 'node:crypto'
import { MINUTE } from '@/base/durations'
import type { Database } from '../database'
import { Refusal } from '../handler'
import { recordId } from '../ids'

const LIFETIME = 5 * MINUTE
const TRIES = 5
/** For all codes of a phone that one address has asked for, as long as they are kept: or a thief would ask for ever new ones. */
const TRIES_A_PHONE = 15
/** So many codes in that time: to one phone from one address, from one address, and to one phone. */
const MOST = { pair: 6, address: 30, phone: 30 }
/** A phone that lost the answer to its login sends the code again. */
const REPEATABLE = MINUTE

interface SmsCode {
  address: string
  msgId: string
  code: string
  sentAt: number
  tries: number
}

/** Each code costs the operator a text message, and its receiver a disturbance. */
function checkPace(database: Database, phone: string, address: string) {
  const sent = database.one<Record<keyof typeof MOST, number>>(
    `select count(*) filter (where phone = ?1 and address = ?2) as pair, count(*) filter (where address = ?2) as address,
       count(*) filter (where phone = ?1) as phone from smsCodes`,
    ...[phone, address],
  )!
  if (sent.pair >= MOST.pair || sent.address >= MOST.address || sent.phone >= MOST.phone) {
    throw new Refusal('获取验证码太频繁，请稍后再试')
  }
}

/** Gives the id that the login sends back with the code. */
export function issueSmsCode(database: Database, phone: string, codeType: string, address: string) {
  database.run('delete from smsCodes where sentAt < ?', Date.now() - 2 * LIFETIME)
  if (address) checkPace(database, phone, address)
  const msgId = recordId()
  const code = String(randomInt(1e6)).padStart(6, '0')
  database.insert('smsCodes', { msgId, phone, codeType, code, address, sentAt: Date.now() })
  return { msgId, code }
}

/** A code works for one login, for the phone and purpose it was sent for. Every refusal tells the user what to do. */
export function redeemSmsCode(database: Database, sent: Record<'msgId' | 'phone' | 'codeType' | 'code', string>) {
  const known = database.one<SmsCode>(
    'select * from smsCodes where msgId = ? and phone = ? and codeType = ?',
    sent.msgId,
    sent.phone,
    sent.codeType,
  )
  if (!known || known.sentAt < Date.now() - LIFETIME) throw new Refusal('验证码已失效，请重新获取')
  if (known.tries >= TRIES) throw new Refusal('错误次数过多，请重新获取验证码')
  // What others have tried elsewhere keeps nobody out.
  const ofPhone = database.one<{ tries: number }>(
    'select sum(tries) as tries from smsCodes where phone = ? and address = ?',
    ...[sent.phone, known.address],
  )
  if (ofPhone!.tries >= TRIES_A_PHONE) throw new Refusal('错误次数过多，请稍后再试')
  if (known.code !== sent.code) {
    database.run('update smsCodes set tries = tries + 1 where msgId = ?', known.msgId)
    throw new Refusal('验证码错误')
  }
  const lastRepeat = Math.min(known.sentAt, Date.now() - LIFETIME + REPEATABLE)
  database.run('update smsCodes set sentAt = ? where msgId = ?', lastRepeat, known.msgId)
}
