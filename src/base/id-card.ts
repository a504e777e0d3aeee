import dayjs from 'dayjs'

const ID_CARD = /^[1-9]\d{5}[1-9]\d{3}(0\d|1[0-2])([0-2]\d|3[01])\d{3}[\dX]$/i

export const isIdCardNumber = (number: string) => ID_CARD.test(number)

/** Whole years since the birthday that the number names. */
export function ageOnIdCard(number: string, today = Date.now()) {
  const [, year, month, day] = /^.{6}(\d{4})(\d\d)(\d\d)/.exec(number)!
  return dayjs(today).diff(`${year}-${month}-${day}`, 'year')
}

/** What a typed text has of an identity card number: digits, and an "X" in the 18th place alone. */
export function keepIdCardNumber(typed: string) {
  const characters = typed.toUpperCase().replace(/[^\dX]/g, '')
  if (characters.length <= 17) return characters.replaceAll('X', '')
  return characters.slice(0, 17).replaceAll('X', '') + characters[17]
}

/** What it has of a legal name. Compound names are written with a "·". */
export const keepLegalName = (typed: string) => typed.replace(/[^\u4e00-\u9fa5·]/g, '')
