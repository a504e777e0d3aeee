import { afterEach, expect, it, vi } from 'vitest'
import { pay } from '@/host/pay'
import { ONLY_IN_APP, openRecharge, rechargePanel, tips } from './prompts'

afterEach(() => vi.restoreAllMocks())

it('offers nothing for money where none is taken, and says so at once', async () => {
  const offer = vi.spyOn(rechargePanel, 'raise').mockResolvedValue(60)
  const tell = vi.spyOn(tips, 'raise').mockResolvedValue(undefined)
  const isOffered = vi.spyOn(pay, 'isOffered').mockReturnValue(false)
  expect(await openRecharge(60)).toBe(0)
  expect(tell).toHaveBeenCalledWith({ title: '这里不能付款', content: ONLY_IN_APP })
  expect(offer).not.toHaveBeenCalled()

  isOffered.mockReturnValue(true)
  expect(await openRecharge(60)).toBe(60)
})
