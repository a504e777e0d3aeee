import { messageRowId, type ChatMessage } from '@/messages/message'

// A message may come after the news of its revocation or change: in an answer that was on its way meanwhile, or from
// the back end, whose answers know no order with the messaging service's events. This is kept in memory alone, since
// such answers end with the app.

type Told = Pick<ChatMessage, 'revoked' | 'adminRecall' | 'meta' | 'extra'>
const told = new Map<string, Told>()

const keyOf = (message: ChatMessage) => `${message.me}/${messageRowId(message)}`

export function noteTold(messages: ChatMessage[]) {
  for (const message of messages) {
    const { revoked, adminRecall, meta, extra } = message
    told.set(keyOf(message), { revoked, adminRecall, meta, extra })
  }
}

/** The messages as the latest events have told them. */
export const asToldLast = (messages: ChatMessage[]) =>
  told.size ? messages.map(message => ({ ...message, ...told.get(keyOf(message)) })) : messages
