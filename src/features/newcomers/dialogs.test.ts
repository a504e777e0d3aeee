import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { enterFront, leaveFront } from '@/core/prompts/prompt'
import { tellSignedOut } from '@/core/session'
import { newcomersGuide } from './dialogs'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  tellSignedOut()
  vi.useRealTimers()
})

it('shows nobody the way to the tasks who is in a chat', () => {
  const [chat, home] = [{ route: 'pages/chat/chat-c2c' }, { route: 'pages/my/my-home' }]
  enterFront(chat)
  void newcomersGuide.raise({})
  vi.advanceTimersByTime(5000)
  expect(newcomersGuide.state.shell).toBeUndefined()
  leaveFront(chat)
  enterFront(home)
  vi.advanceTimersByTime(300)
  expect(newcomersGuide.state.shell).toBe(home)
})
