import { expect, it } from 'vitest'
import { ageOn, birthdayOnIdCard, isIdCardNumber, keepIdCardNumber, keepLegalName } from './id-card'

it.each([
  ['11010119900307123X', true],
  ['11010119900307123x', true],
  ['110101199003071234', true],
  ['01010119900307123X', false],
  ['11010119901307123X', false],
  ['11010119900332123X', false],
  ['1101011990030712', false],
])('%s is a number of an identity card: %s', (number, isOne) => expect(isIdCardNumber(number)).toBe(isOne))

it.each([
  ['11010119900307123x', '11010119900307123X'],
  ['1101x', '1101'],
  ['110101 1990-0307-1234', '110101199003071234'],
  ['1101011990030712345', '110101199003071234'],
])('keeps of the typed %s: %s', (typed, kept) => expect(keepIdCardNumber(typed)).toBe(kept))

it('keeps the dot of a compound name', () => expect(keepLegalName('Ai 买买提·艾力1')).toBe('买买提·艾力'))

it.each([
  ['2026-03-06', 7],
  ['2026-03-07', 8],
])('on %s the age is %i', (day, age) => {
  expect(ageOn(birthdayOnIdCard('110101201803071234'), new Date(`${day}T12:00`).getTime())).toBe(age)
})
