import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { userApi } from '@/api'
import type { Gift } from '@/api/records/gift'
import { CurrencyType, GIFT_TYPE } from '@/base/enums'
import { pages } from '@/host/pages'
import { useUserStore } from '@/stores/user'
import { insufficientBalance } from '@/features/payment/prompts'
import type { GiftReceiver, GiftTab } from '../prompts'
import { useGiving } from './use-giving'

const [give, buy] = vi.hoisted(() => [vi.fn(), vi.fn()])
vi.mock('../deeds', () => ({ giveGift: give }))
vi.mock('@/features/payment/deeds', () => ({ buyItem: buy }))

const entry = (id: string, fields: Partial<Gift>) =>
  ({ id, giftName: id, type: GIFT_TYPE.GIFT_SHOP, currencyType: CurrencyType.QIB, ...fields }) as Gift
const card = { type: GIFT_TYPE.BOND_CARD, currencyValue: 66, qib: 66 }

/** What the back end holds, by tab. */
let shelves: Record<number, Gift[]>
const leave = vi.fn()
const open = vi.fn()

async function openPanel(tabOptions: GiftTab[] = ['礼物', '羁绊', '背包'], userRoleIdTo = 'peer') {
  const giving = useGiving({ occasion: { giveType: 1, userRoleIdTo }, tabOptions }, leave)
  await flushPromises()
  const choose = async (tab: GiftTab, id: string) => {
    giving.tab.value = tab
    await flushPromises()
    giving.select({ id } as Gift)
  }
  return { ...giving, choose }
}

beforeEach(() => {
  vi.restoreAllMocks()
  give.mockReset().mockResolvedValue({ data: {} })
  buy.mockReset().mockResolvedValue({})
  leave.mockReset()
  open.mockReset()
  shelves = {
    1: [entry('rose', { qib: 10 })],
    2: [entry('rose', { qib: 10, usableGiftCount: 4 }), entry('card', { ...card, usableGiftCount: 1 })],
    3: [entry('card', card)],
  }
  useUserStore().setUser({ usableQib: 66, usableStar: 0 })
  useUserStore().setUserRole({ id: 'me' })
  vi.spyOn(userApi, 'getGiftOverview').mockImplementation((async ({ tabType }: { tabType: number }) => ({
    data: { dataList: shelves[tabType], hasMore: 0 },
  })) as never)
  vi.spyOn(userApi, 'queryWallet').mockResolvedValue({ data: { usableQib: 66, usableStar: 0 } } as never)
  vi.spyOn(userApi, 'queryCheckBindBond').mockResolvedValue({} as never)
  vi.spyOn(pages, 'here').mockReturnValue({ open, isInFront: () => true } as never)
})

it('gives what the bag holds and no more, and opens on what is left of it', async () => {
  const panel = await openPanel()
  await panel.choose('背包', 'rose')
  expect([panel.setCount(5), panel.setCount(0), panel.setCount(NaN), panel.count.value]).toEqual([
    false,
    false,
    false,
    1,
  ])
  expect(panel.setCount(3)).toBe(true)
  await panel.give()
  const given = expect.objectContaining({ tabType: 2, giftId: 'rose', giftCount: 3 })
  expect(give).toHaveBeenCalledWith(given, { name: 'rose' })
  expect(leave).toHaveBeenCalledWith(expect.objectContaining({ giftCount: 3 }))

  shelves[2] = [entry('rose', { qib: 10, usableGiftCount: 1 })]
  const again = await openPanel()
  expect([again.tab.value, again.selected.value?.id, again.count.value]).toEqual(['背包', 'rose', 1])
  await again.give()
  expect((await openPanel(undefined, 'another')).selected.value).toBeUndefined()
  again.dismiss()
  const anew = await openPanel()
  expect([anew.tab.value, anew.selected.value, anew.count.value]).toEqual(['礼物', undefined, 0])
})

it('opens in a group on the last gift only for the member who got it', async () => {
  async function openFor(id?: string) {
    const group = { id: 'group', receiver: id ? ({ id } as GiftReceiver) : undefined, chooseReceiver: vi.fn() }
    const giving = useGiving({ occasion: { giveType: 1 }, group }, leave)
    await flushPromises()
    return giving
  }
  for (const next of ['alice', 'hatter', undefined]) {
    const panel = await openFor('alice')
    panel.select({ id: 'rose' } as Gift)
    await panel.give()
    expect((await openFor(next)).selected.value?.id).toBe(next === 'alice' ? 'rose' : undefined)
  }
})

it('sells nothing to who has no role to give it', async () => {
  useUserStore().setUser({ isVisit: 0, usableQib: 0 })
  const offer = vi.spyOn(insufficientBalance, 'raise').mockResolvedValue(undefined)
  const offers: number[] = []
  for (const meRole of [{}, { userRoleId: 'role' }]) {
    const giving = useGiving({ occasion: { giveType: 2, userRoleIdTo: 'peer' }, meRole }, leave)
    await flushPromises()
    giving.select({ id: 'rose' } as Gift)
    giving.setCount(7)
    await giving.give()
    offers.push(offer.mock.calls.length)
  }
  expect([offers, give.mock.calls]).toEqual([[0, 1], []])
})

it('keeps the choice when a gift is refused', async () => {
  give.mockRejectedValue(new Error('offline'))
  const panel = await openPanel()
  await panel.choose('礼物', 'rose')
  panel.setCount(6)
  await panel.give()
  expect(leave).not.toHaveBeenCalled()
  expect([panel.selected.value?.id, panel.count.value]).toEqual(['rose', 6])
})

it.each<[GiftTab, number]>([
  ['羁绊', 1],
  ['背包', 0],
])('leads from a card of "%s" to the bond, having bought %i', async (tab, bought) => {
  const panel = await openPanel()
  await panel.choose(tab, 'card')
  await panel.give()
  expect(buy).toHaveBeenCalledTimes(bought)
  expect(open).toHaveBeenCalledWith('pages/relationship/relationship-apply', expect.anything())
})

it('sells no card for a bond that can’t be', async () => {
  vi.spyOn(userApi, 'queryCheckBindBond').mockRejectedValue({ message: '你们还不是好友' })
  const panel = await openPanel()
  await panel.choose('羁绊', 'card')
  await panel.give()
  expect([buy.mock.calls, open.mock.calls]).toEqual([[], []])
})
