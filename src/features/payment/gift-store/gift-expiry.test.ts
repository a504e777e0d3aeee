import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { ref } from 'vue'
import type { Gift } from '@/api/records/gift'
import { GIFT_TYPE } from '@/base/enums'
import { useGiftExpiry } from './gift-expiry'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('counts the last day of a gift down, and reads the list once when it is over, not for what was over before', () => {
  const gift = (expireDay: string, type: number = GIFT_TYPE.GIFT_TASK) => ({ type, expireDay }) as Gift
  const gifts = ref([gift('00:00:02'), gift('01:00:00'), gift('3天'), gift('00:00:00'), gift('x:1'), gift('', 1)])
  const onExpired = vi.fn()
  let expiry!: ReturnType<typeof useGiftExpiry>
  const view = mount({ setup: () => ((expiry = useGiftExpiry(gifts, onExpired)), () => null) })
  const labels = () => gifts.value.map(expiry.timeLeftOf)

  expect(labels()).toEqual(['00:00:02', '01:00:00', '3天', '已过期', '已过期', ''])
  vi.advanceTimersByTime(1000)
  expect(labels().slice(0, 2)).toEqual(['00:00:01', '00:59:59'])
  vi.advanceTimersByTime(5000)
  expect(labels()[0]).toBe('已过期')
  expect(onExpired).toHaveBeenCalledOnce()
  gifts.value = [gift('00:00:00')]
  vi.advanceTimersByTime(5000)
  expect(onExpired).toHaveBeenCalledOnce()
  view.unmount()
})
