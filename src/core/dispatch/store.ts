import { events } from '@/host/events'
import { messageKind } from '@/messages/kinds'
import { messageRowId } from '@/messages/message'
import type { Message } from '@/messaging/client/types'
import { syncGroupMessagesFromIM } from '@/messaging/sync/group-messages'
import { syncMessagesFromIM } from '@/messaging/sync/one-to-one'

/** Files chat messages and tells the open pages of those that the user keeps. */
export async function storeMessages(messages: Message[]) {
  const [oneToOne, inGroups] = await Promise.all([
    syncMessagesFromIM(messages.filter(({ conversationType }) => conversationType === 'C2C')),
    syncGroupMessagesFromIM(messages.filter(({ conversationType }) => conversationType === 'GROUP')),
  ])
  const ids = new Set([...oneToOne, ...inGroups].map(({ id }) => id))
  if (!ids.size) return
  events.emit(
    'TIM_MESSAGE_RECEIVED',
    messages.filter(message => ids.has(messageRowId(message))),
  )
  events.emit('TIM_CONVERSATION_LIST_UPDATED', {
    c2cSids: oneToOne.length ? [...new Set(oneToOne.map(({ roleSessionId }) => roleSessionId))] : undefined,
    groupIds: inGroups.length ? [...new Set(inGroups.map(({ groupid }) => groupid))] : undefined,
    // Only the back end can tell what label these earn their group in the chat home.
    needGroupAPI: inGroups.some(({ aitestr, imMsgZovType }) => aitestr || messageKind(imMsgZovType ?? '').groupList),
  })
}
