/*
 * Checks the helpers that pick a bond's badge and order its sides, then mounts the witness item
 * and reads its buttons and countdown. Every mounted case starts from one shared bond and
 * overrides only what it is about. The clock is faked at local noon on 1 January 2026, so the time
 * left is exact.
 */
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useUserStore } from '@/stores/user'
import { qualityBadge, sidesOf } from './bond'
import BondWitnessItem, { type WitnessedBond } from './bond-witness-item.vue'

beforeEach(() => void vi.useFakeTimers({ now: new Date(2026, 0, 1, 12) }))
afterEach(() => void vi.useRealTimers())

// A number, its string form and the letters lead to the same badge. Anything without a rank gives
// an empty string, so raw input such as '../x' never becomes part of the path.
it.each([
  ['SR', 'SR'],
  [3, 'SR'],
  ['6', 'UR'],
  [0, undefined],
  [7, undefined],
  ['../x', undefined],
  [undefined, undefined],
])('marks the quality %s by %s', (quality, file) => {
  expect(qualityBadge(quality)).toBe(file ? `/static/relationship/${file}.png` : '')
})

const bond = {
  userId: 'u1',
  userRoleId: 'r1',
  roleName: '孙悟空',
  desc1: '徒弟',
  desc2: '师父',
  positionType: 1,
  receiveUserId: 'u2',
  receiveUserRoleId: 'r2',
  receiveRoleName: '夏洛克·福尔摩斯',
  bondCardName: '同路人',
  drillLevel: 2,
  hasDrillLevel: 3,
  bondCardList: [{}, {}, {}],
} as WitnessedBond

it('sets the sides by their position, each with the title of its place', () => {
  const names = (positionType: number) => sidesOf({ ...bond, positionType }).map(side => [side.desc, side.userRoleId])
  // Only the roles change sides: the titles keep their order, since each belongs to a place and
  // not to a person.
  expect([names(1), names(2)]).toEqual([
    [
      ['徒弟', 'r1'],
      ['师父', 'r2'],
    ],
    [
      ['徒弟', 'r2'],
      ['师父', 'r1'],
    ],
  ])
})

const item = (props: Partial<InstanceType<typeof BondWitnessItem>['$props']>, changes: Partial<WitnessedBond> = {}) =>
  mount(BondWitnessItem, { props: { sourceData: { ...bond, ...changes }, ...props }, shallow: false })

it.each([
  ['of the user, with a star to be had', {}, 'u2', ['升星']],
  ['of the user, with all its stars', {}, 'u9', ['送礼']],
  ['in a ranking, in the middle of its cards', { type: 1, cardIndex: 1 }, 'u1', ['上一张', '下一张', '送礼']],
  ['in a ranking, at its last card', { type: 1, cardIndex: 2 }, 'u1', ['上一张', '送礼']],
])('offers what can be done with a bond %s', (_, props, userId, offered) => {
  useUserStore().setUser({ id: userId })
  const buttons = item(props)
    .findAll('.side button')
    .map(button => button.attributes('aria-label') ?? button.text())
  // The button labelled with the card's own name is left out, as it is no action on the bond.
  expect(buttons.filter(name => name !== '同路人')).toEqual(offered)
})

it('counts down until a released bond is gone for good', async () => {
  // From the faked noon this is 25 hours and 1 second away. Two seconds later the seconds, minutes
  // and hours all have to borrow, giving 0 hours, 59 minutes, 59 seconds.
  const released = item({}, { status: 2, deadTime: '2026-01-02 13:00:01' })
  const left = () => released.find('.released small').text().replace(/\s+/g, ' ')
  expect(left()).toBe('销毁倒计时： 1 天 1 时 0 分 1 秒')
  await vi.advanceTimersByTimeAsync(2000)
  expect(left()).toBe('销毁倒计时： 1 天 0 时 59 分 59 秒')
  await released.find('.released').trigger('click')
  expect(released.emitted('onClick')).toEqual([[3]])
  released.unmount()
  // Unmounting must stop the countdown, or its timer would outlive the item.
  expect(vi.getTimerCount()).toBe(0)
})
