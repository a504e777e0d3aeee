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
