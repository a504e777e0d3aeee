import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { enterFront, leaveFront } from '@/core/prompts/prompt'
import { tellSignedOut } from '@/core/session'
import { events } from '@/host/events'
import { overlays } from '@/components/page-shell/overlay-list'
import './overlays'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  tellSignedOut()
  vi.useRealTimers()
})

it('tells of a new level after what was gained with it, also on another page', () => {
  const [chats, planets] = [{ route: 'pages/chat/chat-home' }, { route: 'pages/star/star-home' }]
  const shownOn = (page: object) =>
    overlays.flatMap(({ prompt: { state } }) => (state.isOpen && state.shell === page ? state.content.info : []))
  enterFront(chats)
  const level = { experience: 5, isUpgrade: 1, levelTo: 5 }
  events.emit('ROLE_LEVEL_UP', level)
  expect(shownOn(chats)).toEqual([level])
  leaveFront(chats)
  enterFront(planets)
  vi.advanceTimersByTime(300)
  expect(shownOn(planets)).toEqual([{ ...level, experience: 0 }])
})

it('adds up what each role gains while the user writes', () => {
  const field = document.body.appendChild(document.createElement('input'))
  field.focus()
  const [mine, other] = [{ roleHeadIcon: 'mine.png' }, { roleHeadIcon: 'other.png' }]
  const up = (levelFrom: number) => ({ experience: 10, isUpgrade: 1, levelFrom, levelTo: levelFrom + 1 })
  const gained = [{ experience: 5 }, up(4), { experience: 5 }, up(5)].map(info => ({ ...info, ...mine }))
  gained.splice(2, 0, { ...up(2), ...other })
  for (const info of gained) events.emit('ROLE_LEVEL_UP', info)
  const { prompt } = overlays.find(({ prompt }) => prompt.state.isOpen)!
  expect(prompt.unseen()).toEqual([
    { info: { experience: 30, isUpgrade: 1, levelFrom: 4, levelTo: 6, ...mine } },
    { info: { ...up(2), ...other } },
  ])
  field.remove()
})
