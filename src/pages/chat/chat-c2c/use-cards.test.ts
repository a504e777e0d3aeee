import { flushPromises, mount } from '@vue/test-utils'
import { defineComponent } from 'vue'
import { expect, it, vi } from 'vitest'
import { readExtra, writeExtra } from '@/base/read-extra'
import { openShell, type PageShell } from '@/components/page-shell/page-shells'
import type { ChatLog } from '@/features/chat/use-chat-log'
import { events } from '@/host/events'
import { PAGE, stack, type OpenPage } from '@/host/page-stack'
import { useCards } from './use-cards'

const confirm = vi.fn<PageShell['confirm']>()
const chat = { id: 7, route: { path: 'pages/chat/chat-c2c' }, query: {} } as OpenPage
stack.value = [chat]

function openChat(rows: object[] = []) {
  const Chat = defineComponent(() => {
    openShell({ isShowingCurrentPage: true, confirm } as unknown as PageShell)
    useCards({ allRows: { value: rows } } as unknown as ChatLog)
    return () => null
  })
  mount(Chat, { global: { provide: { [PAGE as symbol]: chat } } })
}

it('brings the answer to an invitation back to its card, once', async () => {
  openChat()
  const answers = { confirm: vi.fn(), cancel: vi.fn(), dismiss: vi.fn() }
  confirm.mockResolvedValueOnce(1).mockResolvedValueOnce(2).mockResolvedValueOnce(undefined)
  for (const answer of Object.values(answers)) {
    events.emit('SHOW_COLLECTION_INVITE_CONFIRM', { ...answers })
    await flushPromises()
    expect(answer).toHaveBeenCalledOnce()
  }
  stack.value = [chat, { ...chat, id: 8 }]
  events.emit('SHOW_COLLECTION_INVITE_CONFIRM', answers)
  await flushPromises()
  expect(confirm).toHaveBeenCalledTimes(3)
})

it.each([
  ['by its message', { messageId: 'k1' }],
  ['by its row', { messageId: 'gone', dbId: 'r1' }],
])('keeps what a game has come to in its card, found %s', (_, ids) => {
  const card = { id: 'r1', messagekey: 'k1', extra: writeExtra({ gameGroupId: '5', gameStatus: 1 }) }
  const damaged = { id: 'r2', messagekey: 'k2', extra: '{' }
  openChat([card, damaged])
  events.emit('GAME_NSWC_STATUS_CHANGED', { ...ids, gameStatus: 5 })
  events.emit('GAME_NSWC_STATUS_CHANGED', { messageId: 'k2', gameStatus: 5 })
  expect(readExtra(card.extra)).toEqual({ gameGroupId: '5', gameStatus: 5 })
  expect(damaged.extra).toBe('{')
})
