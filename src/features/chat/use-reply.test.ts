import { useNewUser } from '@/messaging/fixture'
import { flushPromises, mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { events } from '@/host/events'
import { database } from '@/messaging/store/database'
import type { ShownRow } from './shown-row'
import { useReply, type Reply } from './use-reply'

useNewUser()

function openChat() {
  let reply!: Reply
  const setup = () => void (reply = useReply('R2R-1-2', 'peer'))
  const page = mount({ setup, render: () => null })
  return { reply, close: () => page.unmount() }
}
const row = (id: string) => ({ id, messagekey: `key ${id}`, roleSessionId: 'R2R-1-2', payloadText: id }) as ShownRow
const recall = (id: string) => events.emit('MessageRevoked', { id: `key ${id}`, isAdminRecall: 0, revokeReason: '' })

it('quotes no message that its author has taken back, whether the chat is open or not', async () => {
  const { reply, close } = openChat()
  reply.answer(row('secret'))
  recall('other')
  expect(reply.quote.value.id).toBe('secret')
  recall('secret')
  expect(reply.quote.value).toEqual({})

  reply.answer(row('later'))
  close()
  const again = openChat()
  await flushPromises()
  expect(again.reply.quote.value.id).toBe('later')
  again.close()
  // It has moved in or out of character.
  await database.insertItems({ tableName: 'message', items: [{ id: 'later', isRevoke: 2 }] })
  const moved = openChat()
  await flushPromises()
  expect(moved.reply.quote.value.id).toBe('later')
  moved.close()
  await database.updateItemsById({ tableName: 'message', ids: ['later'], kvs: [{ isRevoke: 1 }] })
  const { quote } = openChat().reply
  await expect.poll(() => quote.value).toEqual({})
})
