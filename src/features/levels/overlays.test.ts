import { expect, it } from 'vitest'
import { enterFront } from '@/core/prompts/prompt'
import { events } from '@/host/events'
import { overlays } from '@/components/page-shell/overlay-list'
import './overlays'

it('tells of a new level to its end, whatever else is gained meanwhile', () => {
  enterFront({ route: 'pages/chat/chat-home' })
  const [gain, fifth, sixth] = [{ experience: 5 }, { isUpgrade: '1', levelTo: 5 }, { isUpgrade: 1, levelTo: 6 }]
  const told = [gain, fifth, gain, sixth].map(info => {
    events.emit('ROLE_LEVEL_UP', info)
    return overlays.find(({ prompt }) => prompt.state.isOpen)!.prompt.state.content.info
  })
  expect(told).toEqual([gain, fifth, fifth, sixth])
})
