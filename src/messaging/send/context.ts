import type { RoleRef } from '@/messages/roles'
import type { GroupMemberRow, GroupMessageRow, MessageRow } from '../store/tables'
import type { CustomDataBuilder } from './custom-data'

/** A role as one-to-one pages know it, or as the member row of a group. */
export type Speaker =
  RoleRef | Partial<Pick<GroupMemberRow, 'avatar' | 'usernum' | 'userroleid' | 'userrolename' | 'userpid'>>

/**
 * A row of a chat list that was sent from this page. It has the form of a stored row from the beginning; its `status` is
 * "sending", "failed" or "success".
 */
export type SentRow = (MessageRow | GroupMessageRow) & {
  /** Set until the service has the message. */
  _tempId?: string
  /** The key to draw the row under: it stays when the row takes its stored id. */
  _renderKey?: string
  /** True while a die rolls. */
  showTouziMoving?: boolean
}

/** Where a page shows what it sends: a history window does. */
export interface ChatList {
  /** At the newest end. Answers the row as the list holds it. Here a page adds its view fields and scrolls. */
  add(row: SentRow): SentRow
  /** Gives the row its stored form and its place. */
  settle(row: SentRow, stored: Partial<SentRow>): void
  remove(row: SentRow): void
}

/** What every sender needs to know of the conversation. A chat page makes it once and spreads it into each call. */
export interface SendContext {
  /** The receiver's account, or the group's id. */
  toId: string
  fromRole: Speaker
  /** One to one. */
  toRole?: RoleRef
  /** Given for groups alone. */
  group?: { id: string; name?: string; groupName?: string }
  /** Without a list the message is sent and stored, and open chats are told. */
  list?: ChatList
  /** What the page has to say in the message's `extra`. */
  pageExtra?: Record<string, unknown>
  /** Adds what the page has to say in the custom data, such as the mentioned accounts. */
  genCustomDataFn?: CustomDataBuilder
  /** The group wants its texts and dice checked before they go out. */
  needSensitiveWord?: boolean
  /** For conversations that are not stored on the device. */
  skipDbSync?: boolean
  /** The message's own id, for what is sent only once however often it is tried. */
  ID?: string
  /** The message tells of something that is done already: it is tried until it goes out, also after a restart. */
  isOwed?: boolean
}
