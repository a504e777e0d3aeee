import dayjs from 'dayjs'

const ID_CARD = /^[1-9]\d{5}[1-9]\d{3}(0\d|1[0-2])([0-2]\d|3[01])\d{3}[\dX]$/i

export const isIdCardNumber = (number: string) => ID_CARD.test(number)

/** 2018-03-07 */
export const birthdayOnIdCard = (number: string) =>
  [number.slice(6, 10), number.slice(10, 12), number.slice(12, 14)].join('-')

/** Whole years; not a number for a day that is in no calendar. */
export const ageOn = (birthday: string, today = Date.now()) =>
  dayjs(birthday).format('YYYY-MM-DD') === birthday ? dayjs(today).diff(birthday, 'year') : NaN

/** What a typed text has of an identity card number: digits, and an "X" in the 18th place alone. */
export function keepIdCardNumber(typed: string) {
  const characters = typed.toUpperCase().replace(/[^\dX]/g, '')
  if (characters.length <= 17) return characters.replaceAll('X', '')
  return characters.slice(0, 17).replaceAll('X', '') + characters[17]
}

/** What a typed text has of a legal name: Chinese characters, and the "·" of compound names. */
export const keepLegalName = (typed: string) => typed.replace(/[^\u4e00-\u9fa5·]/g, '')
