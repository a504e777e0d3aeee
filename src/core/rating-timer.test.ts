import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { userApi } from '@/api'
import { MINUTE } from '@/base/durations'
import { events } from '@/host/events'
import { storage } from '@/host/storage'
import { clearRatingTriggerData } from '@/stores/rating-trigger'
import { checkRatingTrigger, showScoreModalTimer } from './rating-timer'

const shown = vi.fn()
const ask = vi.spyOn(userApi, 'checkTriggeSecure')
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

beforeEach(() => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  localStorage.clear()
  shown.mockClear()
  events.off('showScoreModal')
  events.on('showScoreModal', shown)
  events.off('showScoreModalTimer')
  events.on('showScoreModalTimer', showScoreModalTimer)
  ask.mockReset().mockResolvedValue({ code: 200, message: '', data: { canShow: true, delaySeconds: 5 } } as never)
})
afterEach(() => void vi.useRealTimers())

it('asks for a rating after the delay, once for all moments that wait for it', async () => {
  await Promise.all([checkRatingTrigger('3'), checkRatingTrigger(4)])
  await checkRatingTrigger(5)
  expect(ask).toHaveBeenCalledOnce()
  await pass(3000)
  showScoreModalTimer() // the app has come back: the delay begins anew
  await pass(4999)
  expect(shown).not.toHaveBeenCalled()
  await pass(1)
  expect(shown).toHaveBeenCalledOnce()
})

it('asks nobody who has signed out since', async () => {
  await checkRatingTrigger(3)
  clearRatingTriggerData()
  await pass(MINUTE)
  expect(shown).not.toHaveBeenCalled()
})

it('asks nobody who has answered since the start', async () => {
  storage.set('scoreModalVisable', '1')
  await checkRatingTrigger(3)
  await pass(MINUTE)
  expect(shown).not.toHaveBeenCalled()
})
