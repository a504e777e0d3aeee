import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { chatApi } from '@/api'
import { MINUTE } from '@/base/durations'
import { PAGE, type OpenPage } from '@/host/page-stack'
import * as state from '@/messaging/conversations/chat-state'
import { useReadMarks } from './use-read-marks'

it('has read what was on the screen when the app is put away, and nothing that comes later', () => {
  vi.useFakeTimers()
  vi.spyOn(chatApi, 'newReadMessage').mockResolvedValue({} as never)
  const mark = vi.spyOn(state, 'markConversationAsRead').mockResolvedValue(true)
  const listeners = { show: new Set<() => void>(), hide: new Set<() => void>(), unload: new Set<() => void>() }
  const tell = (what: keyof typeof listeners) => listeners[what].forEach(listener => listener())
  let markRead = () => {}
  const page = { setup: () => ({ markRead } = useReadMarks('sid', false, () => ({ msgType: 1 }))) && (() => null) }
  mount(page, { global: { provide: { [PAGE as symbol]: { listeners } as Partial<OpenPage> } } })

  markRead()
  tell('show')
  vi.advanceTimersByTime(2000)
  expect(mark).not.toHaveBeenCalled()
  tell('hide')
  expect(mark).toHaveBeenCalledOnce()

  markRead()
  vi.advanceTimersByTime(MINUTE)
  expect(mark).toHaveBeenCalledOnce()
  tell('show')
  vi.advanceTimersByTime(6000)
  expect(mark).toHaveBeenCalledTimes(2)
})
