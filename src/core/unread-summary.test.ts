import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { commonApi } from '@/api'
import { useRedDotStore } from '@/stores/red-dots'
import { useUserStore } from '@/stores/user'
import { refreshUnreadSummary, scheduleUnreadSummaryRefresh } from './unread-summary'

const ask = vi.spyOn(commonApi, 'getUnreadCount')
const answer = (data: object) => ({ code: 200, message: '', data }) as never

beforeEach(() => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  useUserStore().setUserRole({ id: 'r1' })
  ask.mockReset()
})
afterEach(() => void vi.useRealTimers())

it.each([
  [7, 0],
  [8, 3],
  [undefined, 3],
])('counts the daily tasks on day %s of an account as %i', async (currentDay, everyTask) => {
  ask.mockResolvedValue(answer({ currentDay, taxCount: 3, hasNewBadge: true, planetMessageCount: 2 }))
  await refreshUnreadSummary()
  expect(useRedDotStore()).toMatchObject({ everyTask, newBadgeCount: 1, newAchievementCount: 0, starReply: 2 })
})

it('keeps what waits for one role from the next one', async () => {
  ask.mockImplementation(async () => {
    useUserStore().setUserRole({ id: 'r2' })
    return answer({ planetMessageCount: 2 })
  })
  await refreshUnreadSummary()
  expect(useRedDotStore().starReply).toBe(0)
})

it('asks once after a burst of badges', async () => {
  ask.mockResolvedValue(answer({}))
  for (let badge = 0; badge < 5; badge++) {
    scheduleUnreadSummaryRefresh()
    await vi.advanceTimersByTimeAsync(200)
  }
  await vi.advanceTimersByTimeAsync(1299)
  expect(ask).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1)
  expect(ask).toHaveBeenCalledOnce()
})
