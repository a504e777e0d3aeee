import type { Chat, Conversation } from '@/messaging/conversations/chat-list'
import { database } from '@/messaging/store/database'
import type { FoundText } from '@/messaging/store/search'

/** A line of the results: a message, a conversation by its name, or the way to the other messages of one. */
export interface FoundLine {
  id: string
  chat: Conversation
  message?: FoundText
  hasMore?: boolean
}

/** So many messages of one conversation show here. */
const MOST_OF_ONE = 20

const isNamed = ({ peerUserRoleName, remark }: Conversation, keyword: string) =>
  [peerUserRoleName, remark].some(name => name?.toLowerCase().includes(keyword.toLowerCase()))

/** The listed conversations between two roles, by what was said in them, else by the name or the remark of the peer. */
export async function findChats(chats: Chat[], keyword: string): Promise<FoundLine[]> {
  const conversations = chats.filter(chat => !chat.isgroup)
  const ids = conversations.map(({ id }) => id)
  const found = await database.searchConversations({ ids, keyword, limit: MOST_OF_ONE + 1 })
  return conversations.flatMap((chat): FoundLine[] => {
    const messages = found.filter(({ roleSessionId }) => roleSessionId === chat.id)
    if (!messages.length) return isNamed(chat, keyword) ? [{ id: chat.id, chat }] : []
    const lines = messages.slice(0, MOST_OF_ONE).map(message => ({ id: message.id, chat, message }))
    return messages.length > MOST_OF_ONE ? [...lines, { id: `${chat.id} more`, chat, hasMore: true }] : lines
  })
}
