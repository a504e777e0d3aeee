import { signIn } from '../fixture'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { chatApi, userApi } from '@/api'
import { messageRowId } from '@/messages/message'
import { groupHistoryMessage, historyMessage } from '../../../server/messaging/history'
import type { LogEntry } from '../../../server/messaging/log'
import { startWorld, textTo, type World } from '../../../server/messaging/test-world'
import { useUserRoleListStore } from '@/stores/user-role-list'
import type { MessagingClient } from '../client/types'
import { messaging } from '../current-client'
import { database } from '../store/database'
import { readPositions, syncConversations } from './one-to-one'
import { signedInAccount } from './account'
import { MessageSync } from './message-sync'

const reply = (data: unknown) => ({ code: 200, message: '', data }) as any
let world: World
let one: MessagingClient
let two: MessagingClient

beforeEach(async () => {
  world = await startWorld({ sendLimit: { count: 1e6, within: 1 } })
  one = await world.login('u1')
  two = await world.login('u2')
  signIn('u1', 'r1')
  vi.spyOn(userApi, 'queryUserRoleIds').mockResolvedValue(reply(['r1']))
  vi.spyOn(chatApi, 'getconversationstate').mockResolvedValue(reply({ dataList: [] }))
  messaging.client = one
})
afterEach(() => world.close())

const entries = (conversation: string) =>
  world.database.all<LogEntry>('select * from chatMessages where conversation = ? order by position', conversation)

const syncFromService = async () => {
  const { conversationList } = (await one.listConversations()).data
  const conversations = conversationList.filter(({ type }) => type === 'C2C')
  const positions = new Map([['C2Cu2', { time: 0, sequence: 0 }]])
  await syncConversations(signedInAccount(), one, conversations, positions, () => {})
}

it('the store holds what the service does, once and in its order, from whichever source it came', async () => {
  const draft = (from: string, to: string, text: string) =>
    textTo(to, text, from, { toUserRoleId: to.replace('u', 'r') })
  for (let index = 0; index < 120; index++) {
    await two.sendMessage(two.createTextMessage(draft('u2', 'u1', `来${index}`)))
    const sent = await one.sendMessage(one.createTextMessage(draft('u1', 'u2', `去${index}`)))
    if (index % 3 === 0) await MessageSync.syncMessagesFromIM([sent.data.message])
  }
  const log = entries('u1:u2')
  await syncFromService()
  const read = async () => (await database.queryRecentMessageList({ sid: 'R2R-r1-r2', limit: 1000 })).items
  const rows = await read()
  expect(rows.map(row => row.id)).toEqual(log.map(entry => messageRowId({ ...entry, conversationID: 'C2Cu2' })))

  await MessageSync.syncMessagesFromZovServer(log.map(historyMessage))
  expect(await read()).toEqual(rows)
})

it('a new device gets nothing that its user has deleted', async () => {
  const three = await world.login('u3')
  signIn('u3', 'r3')
  useUserRoleListStore().resetUserRoleIds()
  vi.spyOn(userApi, 'queryUserRoleIds').mockResolvedValue(reply(['r3']))
  const list = vi.spyOn(three, 'listMessages')
  const say = async (...texts: string[]) => {
    for (const text of texts)
      await two.sendMessage(two.createTextMessage(textTo('u3', text, 'u2', { toUserRoleId: 'r3' })))
  }
  const sync = async () => {
    const { conversationList } = (await three.listConversations()).data
    const account = signedInAccount()
    await syncConversations(account, three, conversationList, await readPositions(account), () => {})
    return (await database.queryRecentMessageList({ sid: 'R2R-r2-r3' })).items.map(row => row.payloadText)
  }
  const { history } = world.service

  await say('一', '二')
  history.clearFor('u3', 'R2R-r2-r3')
  expect([await sync(), await sync()]).toEqual([[], []])
  expect(list).toHaveBeenCalledOnce()
  await say('三', '四')
  history.deleteFor('u3', entries('u2:u3')[2]!)
  expect(await sync()).toEqual(['四'])
  expect((await two.listMessages({ conversationID: 'C2Cu3', direction: 0 })).data.messageList).toHaveLength(4)
})

it('a group message is the same from the service and from the back end', async () => {
  await one.createGroup({ groupID: '900', name: '茶馆' })
  const draft = textTo('900', '早', 'u2', { imMsgZovType: 2 }, 'GROUP')
  await two.sendMessage(two.createTextMessage(draft))
  const { messageList } = (await one.listGroupMessages({ groupID: '900' })).data
  await MessageSync.syncGroupMessagesFromIM(messageList)
  const read = async () => (await database.queryRecentGroupMessageList({ sid: '900' })).items
  const rows = await read()
  expect(rows.map(row => row.payloadText).at(-1)).toBe('早')
  await MessageSync.syncgroupmsgFromZovServer(entries('GROUP900').map(groupHistoryMessage))
  expect(await read()).toEqual(rows)
})
