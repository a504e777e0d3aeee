import { beforeEach, expect, it, vi } from 'vitest'
import { userApi } from '@/api'
import { enterFront } from '@/core/prompts/prompt'
import { cardOffer } from '@/features/role-card/prompts'
import { useUserMarks } from '@/stores/user-marks'
import { useUserStore } from '@/stores/user'
import { newbieGift } from './dialogs'
import { welcome } from './welcome'

beforeEach(() => {
  useUserStore().setUser({ id: 'u1', newBieSwitch: 1, isVisit: 0 })
  useUserMarks().setUserTaskBeginnerMark(true)
  enterFront({ route: 'pages/star/star-home' })
})

it('gives the gift once, and asks for a card until the user has done with it', async () => {
  let receivedReward = false
  const ask = vi.spyOn(userApi, 'queryNewbieReward')
  ask.mockImplementation(async () => ({ data: { receivedReward, rewardConfig: {} } }) as never)
  const grant = vi.spyOn(userApi, 'grantReward').mockRejectedValueOnce(new Error('offline'))
  await expect(welcome()).rejects.toThrow('offline')
  expect(newbieGift.state.isOpen).toBe(false) // nobody is shown what he doesn't get

  grant.mockImplementation(async () => void (receivedReward = true) as never)
  const first = welcome()
  await vi.waitFor(() => expect(newbieGift.state.isOpen).toBe(true))
  expect([newbieGift.state.isOpen, cardOffer.state.isOpen]).toEqual([true, false])
  newbieGift.end()
  await vi.waitFor(() => expect(cardOffer.state.isOpen).toBe(true))
  cardOffer.end() // it could not be shown
  await first

  const second = welcome()
  await vi.waitFor(() => expect(cardOffer.state.isOpen).toBe(true))
  cardOffer.end(true)
  await second
  await welcome()
  expect([newbieGift.state.isOpen, cardOffer.state.isOpen]).toEqual([false, false])
  expect(grant).toHaveBeenCalledTimes(2)
  expect(useUserMarks().getNewUserCompleteMark2()).toBe(true) // the guide of the chat home follows
})
