import { signIn } from '@/messaging/fixture'
import { expect, it } from 'vitest'
import { messageTypes } from '@/base/enums'
import { writeExtra } from '@/base/read-extra'
import { database } from '@/messaging/store/database'
import type { ChatRow } from '@/messages/chat-row'
import { conversationPictures } from './conversation-pictures'

const picture = (name: string, time: number, fields = {}) => ({
  id: `${name}-${time}`,
  time,
  sequence: time,
  roleSessionId: 'R2R-a-b',
  timType: messageTypes.MSG_IMAGE,
  payload: writeExtra({ imageInfoArray: [{ type: 0, sizeType: 1, imageUrl: name }] }),
  isdel: 0,
  isRevoke: 0,
  ...fields,
})

it('pages through what a conversation still shows, oldest first', async () => {
  signIn('viewer')
  const items = [
    picture('second', 2),
    picture('first', 1),
    picture('second', 3, { isRevoke: 2 }),
    picture('revoked', 4, { isRevoke: 1 }),
    picture('deleted', 5, { isdel: 1 }),
    picture('elsewhere', 6, { roleSessionId: 'R2R-a-c' }),
    picture('text', 7, { timType: messageTypes.MSG_TEXT }),
    picture('broken', 8, { payload: '%' }),
  ]
  await database.insertItems({ tableName: 'message', items })
  await database.insertItems({ tableName: 'groupmessage', items: [picture('group', 1, { groupid: '7' })] })
  const open = (row: object) => conversationPictures(row as ChatRow)
  expect(await open({ roleSessionId: 'R2R-a-b' })).toEqual(['first', 'second'])
  expect(await open({ groupid: '7' })).toEqual(['group'])
  expect(await open({})).toEqual([])
})
