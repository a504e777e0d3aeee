import { expect, it } from 'vitest'
import { events } from '@/host/events'
import { mediaPreview } from './media-prompt'
import { enterFront } from '@/core/prompts/prompt'

it('opens no empty viewer over the page', () => {
  enterFront({ route: 'pages/chat/chat-home' })
  const opens = (mediaList: unknown) => {
    events.emit('SHOW_MEDIA_PREVIEW', { mediaList } as never)
    return mediaPreview.state.isOpen
  }
  expect([undefined, [], [{ url: '/a.png' }]].map(opens)).toEqual([false, false, true])
})
