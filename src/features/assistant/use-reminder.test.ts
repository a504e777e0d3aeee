import { expect, it, vi } from 'vitest'
import type { Banner } from '@/api/records/account'
import { genTimeStr } from '@/base/dates'
import { HOUR } from '@/base/durations'
import { pages } from '@/host/pages'
import { useCommonConfigsStore } from '@/stores/common-configs'
import { useReminder } from './use-reminder'

const activity = (from: number, to: number, fields: Partial<Banner> = {}) =>
  ({
    bizType: 1,
    remindText: '一题来了',
    openType: 1,
    linkUrl: 'pages/star/star-switch',
    startTime: genTimeStr(Date.now() + from * HOUR),
    endTime: genTimeStr(Date.now() + to * HOUR),
    ...fields,
  }) as Banner

it('tells of the main activity while it runs and is new, until somebody has followed it', () => {
  const open = vi.spyOn(pages, 'go').mockResolvedValue(undefined as never)
  const { setConfig } = useCommonConfigsStore()
  const reminder = useReminder()
  const told = (bannerList: Banner[], hasNew: 0 | 1 = 1) => {
    setConfig({ bannerList, hasNew })
    return reminder.words.value
  }
  expect(told([activity(-1, 1, { bizType: 0 }), activity(-1, 1)])).toBe('一题来了')
  expect([told([activity(-1, 1)], 0), told([activity(-2, -1), activity(-1, 1)]), told([activity(1, 2)])]).toEqual([
    '',
    '',
    '',
  ])
  expect(told([activity(-1, 1, { startTime: '' })])).toBe('')

  told([activity(-1, 1)])
  reminder.follow()
  expect([reminder.words.value, open.mock.calls.length]).toEqual(['', 1])
})
