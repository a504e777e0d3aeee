import { useNewUser } from '../fixture'
import { expect, it, vi } from 'vitest'
import { readExtra } from '@/base/read-extra'
import { messaging } from '../current-client'
import { database } from '../store/database'
import { markRedPacketClaimed } from './change-card'

useNewUser()

it.each([
  ['message', { conversationID: 'C2Cpeer', roleSessionId: 'chat' }],
  ['groupmessage', { conversationID: 'GROUP7', groupid: '7' }],
] as const)('marks a claimed packet for everybody and in the own %s table', async (tableName, place) => {
  const modifyMessage = vi.fn().mockResolvedValue({})
  messaging.client = { modifyMessage } as never
  const extra = JSON.stringify({ redPacketId: '5', bless: "It's yours, 100%" })
  await database.insertItems({
    tableName,
    items: [{ id: 'row', sequence: '3', random: '4', time: 5, extra, ...place }],
  })
  const read = async () =>
    (await database.queryItemsbykey({ tableName, key: 'id', keyvalue: 'row' })).items[0] as Parameters<
      typeof markRedPacketClaimed
    >[0]

  await markRedPacketClaimed(await read())

  const claimed = { redPacketId: '5', bless: "It's yours, 100%", isClaimed: true }
  expect(readExtra((await read()).extra)).toEqual(claimed)
  const { cloudCustomData, ...message } = modifyMessage.mock.lastCall![0]
  expect(message).toEqual({ conversationID: place.conversationID, sequence: 3, random: 4, time: 5 })
  expect(readExtra(JSON.parse(cloudCustomData).extra)).toEqual(claimed)
})
