import type { OfflinePushInfo } from '@/messaging/client/types'
import { fromClient } from '@/messages/message'
import { previewText } from '@/messages/preview'
import { tellersOf } from './kinds'
import { messageFor, type LogEntry } from './log'

/** In groups the sender's name stands in front of the words. */
const NAMED = /^[^:]*: /

/** What a closed phone shows: only words are told by who sends them, not names, and not what a card says. */
export function pushFor(userID: string, entry: LogEntry, told: OfflinePushInfo, groupName?: string): OfflinePushInfo {
  const message = fromClient(messageFor(userID, entry), userID)
  const name = String(message.meta.fromUserRoleName ?? '')
  const inGroup = groupName !== undefined
  const words = tellersOf(message.kind).isCard
    ? previewText(message)
    : String(told.description).replace(inGroup ? NAMED : '', '')
  return { ...told, title: groupName ?? name, description: inGroup ? `${name}: ${words}` : words }
}
