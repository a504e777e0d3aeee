import { expect, it } from 'vitest'
import { RedPacketType } from '@/base/enums'
import { emptyForm, refusalOf } from './packet-form'
import { atLeast, wholeNumber } from './whole-number'

const { SINGLE, GROUP_LUCKY, GROUP_EXCLUSIVE } = RedPacketType
const receiver = {} as never

it.each([
  [SINGLE, {}, '金额不能为空或者为零'],
  [SINGLE, { totalAmount: '0' }, '金额不能为空或者为零'],
  [SINGLE, { totalAmount: '4' }, '红包金额不能少于5星钻'],
  [SINGLE, { totalAmount: '5' }, ''],
  [GROUP_LUCKY, { totalAmount: '5' }, '红包个数不能为空或者为零'],
  [GROUP_LUCKY, { totalAmount: '5', totalNum: '6' }, '红包个数不能超过总金额'],
  [GROUP_LUCKY, { totalAmount: '50', totalNum: '9' }, '红包个数不能超过群总人数'],
  [GROUP_LUCKY, { totalAmount: '8', totalNum: '8' }, ''],
  [GROUP_EXCLUSIVE, { totalAmount: '5' }, '请选择发送对象'],
  [GROUP_EXCLUSIVE, { totalAmount: '5', receiver }, ''],
])('a packet of type %i with %o: "%s"', (type, filled, refusal) => {
  expect(refusalOf(type, { ...emptyForm(), ...filled }, { least: 5, members: 8 })).toBe(refusal)
})

it('lets any whole number be typed, and raises a small one when the field is left', () => {
  expect(['15', '007', '1a2', '55', '', '-3.5'].map(typed => wholeNumber(typed, 40))).toEqual([
    ...['15', '7', '12', '40', '', '35'],
  ])
  expect(['1', '15', ''].map(text => atLeast(10, text))).toEqual(['10', '15', ''])
})
