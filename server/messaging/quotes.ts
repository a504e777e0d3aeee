import { fromClient } from '@/messages/message'
import { writeQuote } from '@/messages/quote'
import { groupMessageRow, messageRow } from '@/messages/rows'
import { messageFor, type LogEntry } from './log'

/** What an answer of this account carries of a message: what was said, or that it was taken back. */
export function quoteFor(userID: string, entry: LogEntry) {
  const message = fromClient(messageFor(userID, entry), userID)
  const row = (message.inGroup ? groupMessageRow(message) : messageRow(message)) as object
  if (entry.revokedBy === null) return writeQuote(row)
  const { id, fromUserRoleName } = row as Record<string, string>
  return writeQuote({ id, fromUserRoleName, payloadText: '原消息已撤回' })
}
