import { afterEach, expect, it, vi } from 'vitest'
import { globalData } from '@/base/global-data'
import { events } from '@/host/events'
import { marquee } from './marquee'
import { closeShell, enterFront, leaveFront } from '@/core/prompts/prompt'
import { tellSignedOut } from '@/core/session'

const chat = { route: 'pages/chat/chat-home' }

afterEach(() => {
  closeShell(chat)
  tellSignedOut()
  vi.useRealTimers()
})

/** Lets each announcement pass and tells what was shown. */
async function watch(showings: number) {
  const seen = []
  for (let count = 0; count < showings; count++) {
    const { isOpen, content } = marquee.state
    seen.push(isOpen && `${content!.info.giftName}${content!.timesIndex}`)
    marquee.end()
    marquee.closed()
    await vi.advanceTimersByTimeAsync(1000)
  }
  return seen
}

it('shows each announcement as often as its gift was given, in order; what a page misses the next one shows', async () => {
  vi.useFakeTimers()
  enterFront(chat)
  events.emit('SHOW_GLOBAL_MARQUEE', { giftName: 'A', giftCount: 2 }, 0, 'l1')
  events.emit('SHOW_GLOBAL_MARQUEE', { giftName: 'B' }, 1, 'l1')
  expect(await watch(1)).toEqual(['A0'])
  leaveFront(chat)
  events.emit('SHOW_GLOBAL_MARQUEE', { giftName: 'unseen' }, 0, 'l1')
  enterFront(chat)
  await vi.advanceTimersByTimeAsync(300)
  expect(await watch(3)).toEqual(['A1', 'B0', false])
})

it('lets no heap of gifts keep the next announcement waiting for long', async () => {
  vi.useFakeTimers()
  enterFront(chat)
  events.emit('SHOW_GLOBAL_MARQUEE', { giftName: 'A', giftCount: 9999 }, 0, 'l1')
  events.emit('SHOW_GLOBAL_MARQUEE', { giftName: 'B' }, 0, 'l1')
  expect((await watch(11)).slice(-2)).toEqual(['A9', 'B0'])
})

it('keeps quiet for newcomers, and after a sign-out', async () => {
  vi.useFakeTimers()
  enterFront(chat)
  globalData.isNewUser = true
  events.emit('SHOW_GLOBAL_MARQUEE', { giftName: 'A' }, 0, 'l1')
  globalData.isNewUser = false
  expect(marquee.state.isOpen).toBe(false)
  events.emit('SHOW_GLOBAL_MARQUEE', { giftName: 'B', giftCount: 9 }, 0, 'l1')
  tellSignedOut()
  await vi.advanceTimersByTimeAsync(5000)
  expect(marquee.state.isOpen).toBe(false)
})
