import { useNewUser } from '../fixture'
import { expect, it } from 'vitest'
import { writeExtra } from '@/base/read-extra'
import { database } from '../store/database'
import { signedInAccount } from './account'
import { refreshLastMessages } from './last-messages'

useNewUser()

it.each([
  ['the newest message left', [{ isdel: 1 }, { isdel: 0 }, { isdel: 1 }], { lastText: '第1句', lastTime: 1 }],
  ['nothing once all are deleted', [{ isdel: 1 }], { lastText: '  ', lastTime: 9 }],
  ['what it did when none is on the device', [], { lastText: '从前', lastTime: 9 }],
])('a conversation shows %s', async (_, messages, shown) => {
  const chat = { id: 'chat', conversationID: 'C2Cpeer', lastText: '从前', lastTime: 9, unread: 1, isdel: 0 }
  await database.insertItems({ tableName: 'conversation', items: [chat] })
  const rows = messages.map((row, time) => ({
    id: `m${time}`,
    roleSessionId: 'chat',
    timType: 'TIMTextElem',
    msgFrom: 'peer',
    isRead: 1,
    time,
    payload: writeExtra({ text: `第${time}句` }),
    imMsgZovType: '1',
    ...row,
  }))
  if (rows.length) await database.insertItems({ tableName: 'message', items: rows })

  await refreshLastMessages(signedInAccount(), ['chat'])

  const { items } = await database.queryItemsbykey({ tableName: 'conversation', key: 'id', keyvalue: 'chat' })
  expect(items[0]).toMatchObject({ ...shown, unread: 0 })
})
