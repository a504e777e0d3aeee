import { expect, it, vi } from 'vitest'
import { closeShell, enterFront } from '@/core/prompts/prompt'
import { tellSignedOut } from '@/core/session'
import { events } from '@/host/events'
import { overlays } from '@/components/page-shell/overlay-list'
import './overlays'

it('keeps those that had to make way, or whose page was closed, for another turn of the same account', () => {
  vi.useFakeTimers()
  const page = { route: 'pages/chat/chat-home' }
  enterFront(page)
  for (const achievementTitle of ['一', '二', '三']) events.emit('RECEIVE_ACHIEVEMENT_FINISH', { achievementTitle })
  const { prompt, answers } = overlays[0]!
  const show = () => {
    vi.advanceTimersByTime(300)
    return prompt.state.shell && prompt.state.content.next().achievementTitle
  }
  const leave = (...unread: object[]) => {
    answers.close!(unread)
    prompt.closed()
  }
  expect(show()).toBe('一')
  leave()
  expect(show()).toBe('二')
  leave({ achievementTitle: '二' })
  expect(show()).toBe('二')
  closeShell(page)
  enterFront({ route: 'pages/star/star-home' })
  expect(show()).toBe('三')
  leave()
  expect(prompt.state.isOpen).toBe(false)
  events.emit('RECEIVE_ACHIEVEMENT_FINISH', { achievementTitle: '四' })
  expect(show()).toBe('四')
  tellSignedOut()
  leave({ achievementTitle: '四' }) // with its page: the next account has not earned it
  expect(prompt.state.isOpen).toBe(false)
  vi.useRealTimers()
})
