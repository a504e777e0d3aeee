import { messageTypes } from '@/base/enums'
import { fromRow } from '@/messages/message'
import { pictureOf } from '@/messages/pictures'
import { database } from '@/messaging/store/database'
import type { ChatRow } from '@/messages/chat-row'

const REVOKED = 1

async function storedRows(chat: ChatRow) {
  const inGroup = 'groupid' in chat
  const conversation = inGroup ? chat.groupid : chat.roleSessionId
  if (!conversation) return []
  const { items } = await database.queryItems({
    tableName: inGroup ? 'groupmessage' : 'message',
    where: `${inGroup ? 'groupid' : 'roleSessionId'} = ? and timType = ?`,
    args: [conversation, messageTypes.MSG_IMAGE],
  })
  return items as ChatRow[]
}

/** The originals of all pictures of a message's conversation, oldest first; none when they can't be read. */
export async function conversationPictures(chat: ChatRow): Promise<string[]> {
  const rows = await storedRows(chat).catch(() => [])
  const shown = rows
    .filter(row => Number(row.isdel) !== 1 && Number(row.isRevoke) !== REVOKED)
    .sort((a, b) => a.time - b.time || Number(a.sequence) - Number(b.sequence))
  const addresses = shown.map(row => pictureOf(fromRow(row).payload).original)
  return [...new Set(addresses)].filter(Boolean)
}
