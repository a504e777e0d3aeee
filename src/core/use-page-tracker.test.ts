import { beforeEach, expect, it, vi } from 'vitest'
import { mount } from '@vue/test-utils'
import { commonApi } from '@/api'
import { useUserStore } from '@/stores/user'
import { track, usePageTracker } from './use-page-tracker'

const report = vi.spyOn(commonApi, 'eventInfo').mockResolvedValue(undefined as never)
beforeEach(() => {
  report.mockClear()
  vi.useFakeTimers()
  return () => void vi.useRealTimers()
})

it('reports an event once for each user, also one whose report failed', async () => {
  useUserStore().setUser({ id: 'u1' })
  report.mockRejectedValueOnce(new Error('offline'))
  await expect(track('seen')).rejects.toThrow('offline')
  await Promise.all([track('seen'), track('opened', { url: 'x' }), track('opened')])
  useUserStore().setUser({ id: 'u2' })
  await track('opened')
  expect(report.mock.calls.flat()).toEqual([{ event: 'seen' }, { event: 'opened', url: 'x' }, { event: 'opened' }])
})

it('reports the seconds on a page, once there are any', async () => {
  let page!: ReturnType<typeof usePageTracker>
  mount({ setup: () => void (page = usePageTracker()), render: () => null })
  await page.trackPageDuration('stayed')
  vi.advanceTimersByTime(2600)
  await page.trackPageDuration('stayed')
  await page.trackPageDuration('stayed')
  expect(report.mock.calls).toEqual([[{ event: 'stayed', duration: 3 }]])
})
