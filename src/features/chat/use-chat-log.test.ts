import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { h, nextTick, type SetupContext } from 'vue'
import { useSharedAudio } from '@/features/chat-message/use-shared-audio'
import { events } from '@/host/events'
import type { Message } from '@/messaging/client/types'
import type { ShownRow } from './shown-row'
import { useChatLog, type ChatLog } from './use-chat-log'

const rowAt = (time: number) =>
  ({ id: `m${time}`, messagekey: `key${time}`, sequence: time, time }) as unknown as ShownRow

function openLog(stored: ShownRow[], scrollToNewest = () => {}) {
  const View = {
    setup: (_: object, { expose }: SetupContext) => (expose({ scrollToNewest, isAtNewest: () => false }), () => null),
  }
  const from = (time: number) => stored.filter(row => row.time >= time).sort((a, b) => a.time - b.time)
  let log!: ChatLog
  mount({
    setup() {
      log = useChatLog({
        source: {
          newest: async limit => from(0).slice(-limit),
          before: async () => [],
          after: async ({ time }, limit) => from(time).slice(0, limit),
          fetchBefore: async () => ({ rows: [], end: true }),
        },
        concerns: ({ conversationID }) => conversationID === 'C2Cpeer',
        prepare: row => row,
      })
      return () => h(View, { ref: 'chatView' })
    },
  })
  return log
}

const receive = (time: number, more: Partial<Message> = {}) =>
  events.emit('TIM_MESSAGE_RECEIVED', [{ conversationID: 'C2Cpeer', flow: 'in', time, ...more } as Message])

it('shows a message that comes long after later ones', async () => {
  const stored = [100, 200, 300].map(rowAt)
  const log = openLog(stored)
  await log.open()
  stored.push(rowAt(150))
  receive(150)
  await expect.poll(() => log.rows.value.map(({ time }) => time)).toEqual([100, 150, 200, 300])
  await expect.poll(() => log.unseen.value).toBe(1)
})

it('counts for who reads the past what others say in this conversation', async () => {
  const log = openLog(Array.from({ length: 50 }, (_, index) => rowAt(index + 1)))
  await log.openAt({ time: 1 })
  receive(51)
  receive(52, { flow: 'out' })
  receive(53, { conversationID: 'C2Cother' })
  events.emit('TIM_MESSAGE_RECEIVED', [{ conversationID: 'C2Cpeer', flow: 'in', time: 40 } as Message], 'changed')
  expect(log.unseen.value).toBe(1)
})

it('leads who writes in the past to the newest messages once they are there', async () => {
  const scrollToNewest = vi.fn(() => expect(log.rows.value.map(({ time }) => time)).toEqual([...newest, 51]))
  const stored = Array.from({ length: 50 }, (_, index) => rowAt(index + 1))
  const newest = stored.slice(-30).map(({ time }) => time)
  const log = openLog(stored, scrollToNewest)
  await log.openAt({ time: 1 })
  log.list.add({ ...rowAt(51), _tempId: 'temp' } as never)
  await expect.poll(() => scrollToNewest.mock.results.map(({ type }) => type)).toEqual(['return'])
})

it.each<[string, (log: ChatLog, row: ShownRow) => unknown]>([
  ['taken back', (_, { messagekey: id }) => events.emit('MessageRevoked', { id, isAdminRecall: 0, revokeReason: '' })],
  ['deleted', (log, row) => log.remove(row)],
])('ends a voice that is %s, with no other message', async (_, lose) => {
  vi.spyOn(HTMLMediaElement.prototype, 'play').mockResolvedValue()
  const [log, other] = [openLog([1000, 1001].map(rowAt)), openLog([1002].map(rowAt))]
  await Promise.all([log.open(), other.open()])
  const [voice, text] = log.rows.value
  const { playing, toggle } = useSharedAudio()
  toggle(voice!, 'https://m.test/voice.m4a')
  await nextTick()
  lose(log, text!)
  lose(other, other.rows.value[0]!)
  await nextTick()
  expect(playing.value).toBe(voice!.messagekey)
  lose(log, voice!)
  await nextTick()
  expect(playing.value).toBe('')
})
