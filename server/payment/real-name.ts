import { ageOn, birthdayOnIdCard, isIdCardNumber } from '@/base/id-card'
import type { Database } from '../database'
import { Refusal } from '../handler'

interface RealName {
  realName: string
  maskedNumber: string
  birthday: string
}

const realNameOf = (database: Database, userId: string) =>
  database.one<RealName>('select * from realNames where userId = ?', userId)

/** Years, by the identity that the user has given; undefined before. */
export function ageOfUser(database: Database, userId: string) {
  const known = realNameOf(database, userId)
  return known && ageOn(known.birthday)
}

const ADULT = 18
const VERIFIED = 1

export function realNameInfo(database: Database, userId: string) {
  const known = realNameOf(database, userId)
  if (!known) return { authStatus: 0 }
  const age = ageOn(known.birthday)
  const { maskedNumber: idCardNo } = known
  const realName = known.realName.replace(/(?<=.)./gu, '*')
  return { authStatus: VERIFIED, realName, idCardNo, age, isAdult: age >= ADULT }
}

/**
 * Takes the identity for the user's own; the authority that knows better is not to be asked from here. An adult may
 * give another one later. A minor may not: the limits would end with it. Answers whether it can be one at all.
 */
export function verifyRealName(database: Database, userId: string, realName: string, number: string) {
  const birthday = isIdCardNumber(number) ? birthdayOnIdCard(number) : ''
  const age = ageOn(birthday)
  if (!realName || !(age >= 0 && age < 150)) return false
  const maskedNumber = number[0] + '*'.repeat(16) + number[17]!.toUpperCase()
  const known = realNameOf(database, userId)
  if (known?.realName === realName && known.maskedNumber === maskedNumber && known.birthday === birthday) return true
  if (known && ageOn(known.birthday) < ADULT) throw new Refusal('未成年人的实名信息不能更换')
  database.run(
    `insert into realNames (userId, realName, maskedNumber, birthday) values (?, ?, ?, ?)
     on conflict do update set realName = excluded.realName, maskedNumber = excluded.maskedNumber,
       birthday = excluded.birthday`,
    userId,
    realName,
    maskedNumber,
    birthday,
  )
  return true
}
