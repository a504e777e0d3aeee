import { toRaw } from 'vue'
import { writeExtra } from '@/base/read-extra'
import { fromRow, type ChatMessage } from '@/messages/message'
import { handleQuoteData, type Quote } from '@/messages/quote'
import { DisplayType } from '@/messages/system-line'
import type { NewMessageRow } from '@/messages/rows'
import type { GroupMessageRow, MessageRow } from '@/messaging/store/tables'

/** A stored or sending row with what its chat page adds to show it. */
export type ChatRow = (MessageRow | GroupMessageRow) & {
  /** Whose side it stands on: `DisplayType`. Two roles of one account may chat, so the account does not tell. */
  msgType: number
  /** In groups: the name that the user gave its sender. */
  fromFriendRemark?: string
  /** Set until the service has the message. */
  _tempId?: string
  /** True while a die rolls. */
  showTouziMoving?: boolean
  /** Its menu is open. */
  showtooltip?: boolean
}

interface Read<Extra extends object> {
  message: ChatMessage<Extra>
  /** The message that it answers; empty when there is none. */
  quote: Quote
}

/** What of a row can change while it is shown. */
type Content = Pick<ChatRow, 'id' | 'payload' | 'extra' | 'isRevoke'>
const known = new WeakMap<object, Read<any> & Content>()

/**
 * What a row says. Read once, however often the list draws it, until it changes. A card names what its kind carries:
 * `readRow<GiftExtra>(chat).message.extra`.
 */
export function readRow<Extra extends object = Record<string, any>>(row: ChatRow): Read<Extra> {
  const { id, payload, extra, isRevoke } = row
  const raw = toRaw(row)
  const last = known.get(raw)
  const isSame = (before: Content) =>
    before.id === id && before.payload === payload && before.extra === extra && before.isRevoke === isRevoke
  if (last && isSame(last)) return last
  const message = fromRow(raw)
  const read: Read<any> & Content = { id, payload, extra, isRevoke, message, quote: handleQuoteData(message.extra) }
  known.set(raw, read)
  return read
}

/** The own role between the two of a message. */
export const viewerOf = (row: ChatRow) =>
  row.msgType === DisplayType.OWN || !('toUserRoleId' in row) ? row.fromUserRoleId : row.toUserRoleId

/** The row as dialogs beside the chat read it, with what its card has come to know. */
export const rowWith = (row: ChatRow, extra: object) => ({ ...toRaw(row), extra: writeExtra(extra) }) as NewMessageRow
