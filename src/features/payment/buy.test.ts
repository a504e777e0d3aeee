import { expect, it, vi } from 'vitest'
import { userApi } from '@/api'
import { noteDelay } from '@/base/delays'
import { CurrencyType, ResultCode } from '@/base/enums'
import { useUserStore } from '@/stores/user'
import { buy } from './buy'
import { changedPrice, insufficientBalance, mixedPayment } from './prompts'
import { skipMixedPayConfirmToday } from './skip-mixed-confirm'

const mayBePaid = vi.hoisted(() => vi.fn(() => false))
vi.mock('@/messaging/deeds/deed', () => ({ mayBePaid }))

const shown = { price: 10, currencyType: CurrencyType.QIB }
const dearer = { price: 12, currencyType: CurrencyType.QIB }
const refusal = (now: object) => ({ code: ResultCode.PRICE_CHANGED, message: '', data: now })

it.each([
  ['sells at the price of now', true, 100, 'bought', [shown, dearer]],
  ['sells nothing to who declines', false, 100, 'cancelled', [shown]],
  ['offers 星钻 to who is short of the new price', true, 11, 'cancelled', [shown]],
])('asks again when the price has changed, and %s', async (_, agrees, usableQib, outcome, asked) => {
  useUserStore().setUser({ usableQib, usableStar: 0 })
  vi.spyOn(userApi, 'queryWallet').mockResolvedValue({ data: { usableQib, usableStar: 0 } } as never)
  const question = vi.spyOn(changedPrice, 'raise').mockResolvedValue(agrees || undefined)
  vi.spyOn(insufficientBalance, 'raise').mockResolvedValue(undefined)
  const request = vi.fn(async () => 'a hat').mockRejectedValueOnce(refusal(dearer))

  expect((await buy(shown, request)).outcome).toBe(outcome)
  expect(question).toHaveBeenCalledWith({ before: shown, now: dearer }, expect.anything())
  expect(request.mock.calls.flat()).toEqual(asked.map(price => ({ ...price, starLimit: 0 })))
})

it('asks nothing of who has gone on since the answer was lost', async () => {
  useUserStore().setUser({ usableQib: 100, usableStar: 0 })
  const question = vi.spyOn(changedPrice, 'raise').mockClear()
  const request = async () => {
    noteDelay()
    throw refusal(dearer)
  }
  expect((await buy(shown, request)).outcome).toBe('failed')
  expect(question).not.toHaveBeenCalled()
})

const left = { usableQib: 6, usableStar: 50 }
it.each([
  ['who agrees', { agrees: true }, 'bought', [0, 4], 1],
  ['who declines', {}, 'cancelled', [0], 1],
  ['who wants no questions today', { isSilent: true }, 'bought', [10], 0],
  ['who can’t be told the true amounts', { agrees: true, isLost: true }, 'failed', [0], 0],
])(
  'spends no more 星钻 than agreed when 云栖币 have gone meanwhile: %s',
  async (_, { agrees, isSilent, isLost }: Record<string, boolean>, outcome, limits, questions) => {
    useUserStore().setUser({ id: `${agrees} ${isSilent}`, usableQib: 100, usableStar: 50 })
    if (isSilent) skipMixedPayConfirmToday()
    const wallet = vi.spyOn(userApi, 'queryWallet').mockResolvedValue({ data: left } as never)
    if (isLost) wallet.mockRejectedValue({ code: 500, message: '' })
    const question = vi.spyOn(mixedPayment, 'raise').mockClear()
    question.mockResolvedValue(agrees || undefined)
    const request = vi.fn(async ({ starLimit }: { starLimit: number }) => {
      if (starLimit < 4) throw refusal({ ...shown, starCost: 4 })
    })

    expect((await buy(shown, request)).outcome).toBe(outcome)
    expect(request.mock.calls.map(([{ starLimit }]) => starLimit)).toEqual(limits)
    expect(question.mock.calls.map(([costs]) => costs)).toEqual(Array(questions).fill({ qibCost: 6, starCost: 4 }))
  },
)

const poor = { code: ResultCode.FAIL, message: '余额不足', data: null }
it.each([
  ['none for what may have been paid for, its answer lost', true, undefined, 'bought', 0],
  ['them once that was something else', true, refusal({ ...shown, starCost: 10 }), 'cancelled', 1],
  ['them once that was something else, which takes no 星钻', true, poor, 'cancelled', 1],
  ['them for anything at another price', false, undefined, 'cancelled', 1],
])('offers 星钻 to who is short of a price: %s', async (_, isPaid, failure, outcome, offers) => {
  useUserStore().setUser({ usableQib: 0, usableStar: 0 })
  vi.spyOn(userApi, 'queryWallet').mockResolvedValue({ data: { usableQib: 0, usableStar: 0 } } as never)
  mayBePaid.mockReturnValue(isPaid)
  const offer = vi.spyOn(insufficientBalance, 'raise').mockClear().mockResolvedValue(undefined)
  const request = vi.fn(async () => 'a hat')
  if (failure) request.mockRejectedValueOnce(failure)
  expect((await buy(shown, request)).outcome).toBe(outcome)
  expect(offer).toHaveBeenCalledTimes(offers)
})
