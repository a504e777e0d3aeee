import { expect, it } from 'vitest'
import type { MarqueeInfo } from '@/api/records/gift'
import { marqueeText, type Part } from './marquee-text'

const wukong = { fromRoleName: '悟空', fromPid: '1' }
const alice = { toRoleName: '爱丽丝', toPid: '2' }
const bond = {
  bondName: '挚友',
  applicantRoleName: '悟空',
  applicantPid: '1',
  receiverRoleName: '八戒',
  receiverPid: '3',
  giftName: '花',
}
const named = (part: Part) => (typeof part === 'string' ? part : 'title' in part ? part.title : part.name)
const read = (info: MarqueeInfo, timesIndex = 0) => {
  const { parts, gift, ending, wishes } = marqueeText(info, timesIndex)
  return [...parts.map(named), gift, ending, wishes].join('')
}

it.each<[string, MarqueeInfo, string]>([
  ['a gift', { giftType: 0, ...wukong, ...alice, giftName: '花' }, '悟空送给了爱丽丝花'],
  ['a gift to a bond', { giftType: 0, ...alice, ...bond, fromRoleName: '沙僧' }, '沙僧给悟空与八戒的羁绊挚友赠送了花'],
  ['a gift to an own bond', { giftType: 0, ...wukong, ...bond }, '悟空给自己与八戒的羁绊挚友赠送了花'],
  [
    'a gift to an own bond that the other asked for',
    { giftType: 0, fromRoleName: '八戒', fromPid: '3', ...bond },
    '八戒给自己与悟空的羁绊挚友赠送了花',
  ],
  ['a bond of two', { giftType: 1, ...wukong, ...alice, giftName: '知己' }, '悟空与爱丽丝结成羁绊:知己'],
  [
    'a bond of three',
    {
      giftType: 1,
      ...wukong,
      giftName: '知己',
      receiverList: ['八戒', '沙僧'].map(roleName => ({ roleName, pid: '', head: '' })),
    },
    '悟空与八戒与沙僧结成羁绊:知己',
  ],
  [
    'an apprenticeship',
    { giftType: 2, ...wukong, ...alice, giftName: '茶' },
    '悟空给爱丽丝送上拜师礼:茶恭喜TA们结成师徒关系!',
  ],
  ['anything else', { giftType: 9, ...wukong, ...alice, giftName: '花' }, '悟空爱丽丝花'],
])('tells of %s', (_, info, text) => expect(read(info)).toBe(text))

it.each<[string, MarqueeInfo, string[]]>([
  [
    'take turns',
    { marqueeStyleType: 1, giftCount: 3, defaultCopyList: ['甲', '乙'], defaultCopy: '丙' },
    ['甲', '乙', '甲'],
  ],
  ['are the same for a single gift', { marqueeStyleType: 3, defaultCopyList: ['甲'], defaultCopy: '丙' }, ['丙']],
  ['are left out for small gifts', { marqueeStyleType: 4, defaultCopy: '丙' }, ['']],
])('wishes %s', (_, info, wishes) => {
  expect(wishes.map((__, timesIndex) => marqueeText(info, timesIndex).wishes)).toEqual(wishes)
})
