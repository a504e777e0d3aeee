import { expect, it, vi } from 'vitest'
import { enterFront } from '@/core/prompts/prompt'
import { events } from '@/host/events'
import { overlays } from '@/components/page-shell/overlay-list'
import './overlays'

it('keeps those that had to make way for another turn', () => {
  vi.useFakeTimers()
  enterFront({ route: 'pages/chat/chat-home' })
  for (const achievementTitle of ['一', '二']) events.emit('RECEIVE_ACHIEVEMENT_FINISH', { achievementTitle })
  const { prompt, answers } = overlays[0]!
  const show = () => {
    vi.advanceTimersByTime(300)
    return prompt.state.shell && prompt.state.content.next().achievementTitle
  }
  const leave = () => {
    answers.close!()
    prompt.closed()
  }
  expect(show()).toBe('一')
  leave()
  expect(show()).toBe('二')
  leave()
  expect(prompt.state.isOpen).toBe(false)
  vi.useRealTimers()
})
