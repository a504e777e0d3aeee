import { expect, it, vi } from 'vitest'
import { userApi } from '@/api'
import { CurrencyType, ResultCode } from '@/base/enums'
import { useUserStore } from '@/stores/user'
import { buy } from './buy'
import { changedPrice, insufficientBalance } from './prompts'

const shown = { price: 10, currencyType: CurrencyType.QIB }
const dearer = { price: 12, currencyType: CurrencyType.QIB }
const refusal = (now: typeof shown) => ({ code: ResultCode.PRICE_CHANGED, message: '', data: now })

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
  expect(question).toHaveBeenCalledWith({ before: shown, now: dearer })
  expect(request.mock.calls.flat()).toEqual(asked)
})
