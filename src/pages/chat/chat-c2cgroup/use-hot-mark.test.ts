import { expect, it } from 'vitest'
import { useHotMark } from './use-hot-mark'

it('shows the banner again only when the group is listed anew', () => {
  const first = useHotMark('900')
  first.tell(true, '2026-01-01 08:00:00')
  expect(first.showsBanner.value).toBe(true)
  first.close()
  const second = useHotMark('900')
  second.tell(true, '2026-01-01 08:00:00')
  expect([second.isHot.value, second.showsBanner.value]).toEqual([true, false])
  second.tell(true, '2026-02-01 08:00:00')
  expect(second.showsBanner.value).toBe(true)
  second.close()
  second.tell(false)
  second.tell(true, '2026-02-01 08:00:00')
  expect(second.showsBanner.value).toBe(true)
})
