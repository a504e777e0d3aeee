import { afterEach, expect, it } from 'vitest'
import { enterFront } from '@/core/prompts/prompt'
import { tellSignedOut } from '@/core/session'
import { events } from '@/host/events'
import { overlays } from '@/components/page-shell/overlay-list'
import './overlays'

afterEach(tellSignedOut)

it('tells of a new level to its end, whatever else is gained meanwhile', () => {
  enterFront({ route: 'pages/chat/chat-home' })
  const [gain, fifth, sixth] = [{ experience: 5 }, { isUpgrade: '1', levelTo: 5 }, { isUpgrade: 1, levelTo: 6 }]
  const told = [gain, fifth, gain, sixth].map(info => {
    events.emit('ROLE_LEVEL_UP', info)
    return overlays.find(({ prompt }) => prompt.state.isOpen)!.prompt.state.content.info
  })
  expect(told).toEqual([gain, fifth, fifth, sixth])
})

it('adds up what is gained while the user writes', () => {
  const field = document.body.appendChild(document.createElement('input'))
  field.focus()
  const up = (levelFrom: number) => ({ experience: 10, isUpgrade: 1, levelFrom, levelTo: levelFrom + 1 })
  for (const info of [{ experience: 5 }, up(4), { experience: 5 }, up(5)]) events.emit('ROLE_LEVEL_UP', info)
  const { info } = overlays.find(({ prompt }) => prompt.state.isOpen)!.prompt.state.content
  expect(info).toEqual({ experience: 30, isUpgrade: 1, levelFrom: 4, levelTo: 6 })
})
