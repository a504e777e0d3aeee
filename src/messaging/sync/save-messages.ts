import type { Step } from '@/host/database'
import type { ChatMessage } from '@/messages/message'
import { isGreeting } from '@/messages/preview'
import { peerColumns, receiverRole, senderRole, type RoleRef } from '@/messages/roles'
import { conversationRow, lastMessageColumns, messageRow, type NewMessageRow } from '@/messages/rows'
import { CLEARED, dropClearedStep } from '../store/clearing'
import { friendStatusStep } from '../store/conversations'
import { decodeDisplayFields } from '../store/display-fields'
import { insertStep, list, listOf, updateStep } from '../store/steps'
import type { TableName } from '../store/tables'
import { unreadSteps } from '../store/unread'
import type { UserTables } from '../store/user-tables'
import type { Account } from './account'
import { asToldLast } from './told-last'

export const isLater = (a: { time: number; sequence: number }, b: { time: number; sequence: number }) =>
  a.time > b.time || (a.time === b.time && a.sequence > b.sequence)

/** Rows stored before the flag existed get it when their message comes by again. */
export function robotSteps(tables: UserTables, name: TableName, rows: { id: string; isRobot?: unknown }[]): Step[] {
  const ids = rows.filter(row => row.isRobot === 1).map(row => [row.id])
  return ids.length ? [{ sql: `update ${tables.table(name)} set isRobot = 1 where id = ?`, many: ids }] : []
}

/**
 * Makes a message the last of its conversation when it is newer than what the conversation shows, which also brings a
 * deleted conversation back. Messages of one second follow each other by sequence. To run before the message is stored.
 */
function lastMessageSteps(
  tables: UserTables,
  message: ChatMessage,
  { id, roleSessionId, time }: NewMessageRow,
): Step[] {
  const messages = tables.table('message')
  const isNewer = `${CLEARED} < ? and (cast(lastTime as integer) < ? or lastTime = ?
    and not exists (select 1 from ${messages} where id = ?)
    and not exists (select 1 from ${messages} where roleSessionId = ? and time = ? and cast(sequence as integer) > ?))`
  const args = [message.sequence, time, time, id, roleSessionId, time, message.sequence]
  // Which of the two roles is the peer stands in the row: both may be the account's own.
  const peers = [senderRole(message.meta), receiverRole(message.meta)].filter(role => role.userRoleId)
  const told = (role: RoleRef) => Object.fromEntries(Object.entries(peerColumns(role)).filter(([, value]) => value))
  return [
    ...peers.map(role =>
      updateStep(tables, 'conversation', told(role), `id = ? and peerUserRoleId = ? and ${isNewer}`, [
        ...[roleSessionId, role.userRoleId!],
        ...args,
      ]),
    ),
    updateStep(tables, 'conversation', { ...lastMessageColumns(message), isdel: 0 }, `id = ? and ${isNewer}`, [
      roleSessionId,
      ...args,
    ]),
  ]
}

/** The newest message of each conversation. */
function newestByConversation(messages: ChatMessage[], rows: NewMessageRow[]) {
  const newest = new Map<string, number>()
  rows.forEach(({ roleSessionId }, index) => {
    const known = newest.get(roleSessionId)
    if (known === undefined || isLater(messages[index]!, messages[known]!)) newest.set(roleSessionId, index)
  })
  return newest
}

/** The steps that store one-to-one messages together with their conversations. */
function messageSteps({ tables, roleId }: Account, messages: ChatMessage[], rows: NewMessageRow[]): Step[] {
  if (!rows.length) return []
  const newest = newestByConversation(messages, rows)
  const ids = [...newest.keys()]
  const last = [...newest.values()]
  const greetings = rows.filter((_, index) => isGreeting(messages[index]!)).map(row => row.roleSessionId)
  return [
    insertStep(
      tables,
      'conversation',
      last.map(index => conversationRow(messages[index]!, roleId)),
      'ignore',
    ),
    ...last.flatMap(index => lastMessageSteps(tables, messages[index]!, rows[index]!)),
    insertStep(tables, 'message', rows, 'ignore'),
    dropClearedStep(
      tables,
      'conversation',
      rows.map(row => row.id),
    ),
    ...robotSteps(tables, 'message', rows),
    ...(greetings.length
      ? [updateStep(tables, 'conversation', { helloSource: 1 }, `id in (${list})`, [listOf(greetings)])]
      : []),
    ...unreadSteps(tables, 'conversation', ids),
    friendStatusStep(tables, ids),
  ]
}

/** What is written together with messages: all or nothing. */
export interface Together {
  before?: Step[]
  after?: Step[]
}

/** Stores one-to-one messages that have passed the filter. Answers their rows, those of known messages too. */
export async function saveMessages(account: Account, given: ChatMessage[], { before = [], after = [] }: Together = {}) {
  const messages = asToldLast(given)
  const rows = messages.map(message => decodeDisplayFields('message', messageRow(message)))
  const steps = [...before, ...messageSteps(account, messages, rows), ...after]
  if (steps.length) await account.tables.batch(steps)
  return rows
}
