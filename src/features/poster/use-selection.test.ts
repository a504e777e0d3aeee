import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { taskApi, userApi } from '@/api'
import { MINUTE } from '@/base/durations'
import { useChatStore } from '@/stores/chat'
import { useSelection } from './use-selection'

const shown = vi.hoisted(() => ({
  askConfirm: vi.fn(),
  saveToAlbum: vi.fn(),
  makePoster: vi.fn(),
}))
vi.mock('@/components/page-shell/use-page-shell', () => ({ usePageShell: () => shown }))
vi.mock('@/host/media', () => shown)
vi.mock('./make-poster', () => shown)

beforeEach(() => {
  setActivePinia(createPinia())
  vi.spyOn(taskApi, 'doSevenTask').mockResolvedValue({} as never)
  vi.spyOn(userApi, 'getUserUsingItemList').mockResolvedValue({} as never)
  vi.useFakeTimers()
})
afterEach(() => void vi.useRealTimers())

it('asks who waits for long whether to go on, and keeps no picture that was given up', async () => {
  const finish: ((path: string) => void)[] = []
  shown.makePoster.mockImplementation(() => new Promise(resolve => finish.push(resolve)))
  useChatStore().setMessageSelectData({
    chatList: [{ id: 'a' } as never],
    triggeredMsgId: 'a',
    sessionInfo: { sid: 's', meRoleId: 'me', isGroup: false, showMsgType: '' },
  })
  let save!: ReturnType<typeof useSelection>['save']
  mount({ setup: () => void ({ save } = useSelection()), template: '<i />' })

  const patient = save()
  shown.askConfirm.mockResolvedValueOnce(true)
  await vi.advanceTimersByTimeAsync(MINUTE)
  finish[0]!('first.png')
  expect(await patient).toBe('first.png')

  const hasty = save()
  shown.askConfirm.mockResolvedValueOnce(false)
  await vi.advanceTimersByTimeAsync(MINUTE)
  finish[1]!('second.png')
  expect(await hasty).toBeUndefined()
  expect(shown.saveToAlbum.mock.calls).toEqual([['first.png']])
  await vi.advanceTimersByTimeAsync(120_000)
  expect(shown.askConfirm).toHaveBeenCalledTimes(2)
})
