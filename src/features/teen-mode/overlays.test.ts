import { beforeEach, expect, it, vi } from 'vitest'
import { DAY } from '@/base/durations'
import { enterFront } from '@/core/prompts/prompt'
import { useUserMarks } from '@/stores/user-marks'
import { useUserStore } from '@/stores/user'
import { offerTeenMode, teenModeHint } from './overlays'

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2026, 11, 22, 12) })
  localStorage.clear()
  enterFront({ route: 'pages/chat/chat-home' })
  useUserStore().setUser({ id: 'u1', adolescentStatus: 0, isAdult: null, newBieSwitch: 0 })
  return () => void vi.useRealTimers()
})

async function isOffered() {
  void offerTeenMode()
  await vi.advanceTimersByTimeAsync(200)
  const { isOpen } = teenModeHint.state
  teenModeHint.end()
  return isOpen
}

it('points to the teen mode once a day', async () => {
  const offered = []
  for (const pause of [0, 1000, DAY]) {
    vi.setSystemTime(Date.now() + pause)
    offered.push(await isOffered())
  }
  expect(offered).toEqual([true, false, true])
})

it.each([
  ['who is in it', () => useUserStore().setUser({ adolescentStatus: 1 })],
  ['known to be adult', () => useUserStore().setUser({ isAdult: true })],
  ['signed out', () => useUserStore().setUser({ id: '' })],
  ['who has gone on to another page', () => enterFront({ route: 'pages/chat/chat-c2c' })],
  [
    'who is still shown around',
    () => {
      useUserStore().setUser({ newBieSwitch: 1 })
      useUserMarks().setUserInfoGuideMark(true)
    },
  ],
])('does not point to the teen mode for somebody %s', async (_, change) => {
  change()
  expect(await isOffered()).toBe(false)
})
