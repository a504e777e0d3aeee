import type { GroupHistoryMessage } from '@/api/records/group'
import { messageTypes } from '@/base/enums'
import { writeExtra } from '@/base/read-extra'
import { serviceTime } from '@/base/service-clock'
import type { Step } from '@/host/database'
import type { CloudCustomData } from '@/messages/kind'
import { isClaim, isOwnClaim } from '@/messages/kinds/red-packets'
import { fromClient, fromServerGroup, type ChatMessage } from '@/messages/message'
import { groupLastText, SYSTEM_ACCOUNT } from '@/messages/preview'
import { groupMessageRow } from '@/messages/rows'
import type { Message } from '../client/types'
import { dropClearedStep } from '../store/clearing'
import { insertStep, list, listOf, updateStep } from '../store/steps'
import type { GroupRow } from '../store/tables'
import type { UserTables } from '../store/user-tables'
import { unreadSteps } from '../store/unread'
import { signedInAccount, type Account } from './account'
import { robotSteps, type Together } from './save-messages'
import { asToldLast } from './told-last'

/** Whether a message comes after the last one that a group shows. Sequences decide where both sides have one. */
export function isIncomingNewer({
  incomingSequence,
  localSequence,
  incomingTime,
  localTime,
  isNewConversation = false,
}: {
  incomingSequence?: unknown
  localSequence?: unknown
  incomingTime?: unknown
  localTime?: unknown
  isNewConversation?: boolean
}) {
  const [sequence, lastSequence, time, lastTime] = [incomingSequence, localSequence, incomingTime, localTime].map(
    value => Number(value) || 0,
  ) as [number, number, number, number]
  if (isNewConversation) return sequence > 0 || time > 0
  if (sequence > 0 && lastSequence > 0) return sequence > lastSequence
  return sequence > 0 ? !lastTime || time >= lastTime : time > lastTime
}

function revokedText(message: ChatMessage) {
  if (message.adminRecall) return '管理员撤回了一条消息'
  return message.mine ? '你撤回了一条消息' : '群成员撤回了一条消息'
}

/** What a group shows of its last message. */
export const lastGroupColumns = (message: ChatMessage) => ({
  messageForShow: message.revoked ? revokedText(message) : groupLastText(message),
  lastTime: message.time,
  ...(message.sequence > 0 && { lastSequence: message.sequence }),
  isRevoke: message.revoked ? 1 : 0,
  isMyRevoke: message.revoked && message.mine ? 1 : 0,
  isAdminRecall: message.adminRecall ? 1 : 0,
})

type LastOfGroup = Pick<GroupRow, 'id' | 'lastTime' | 'lastSequence'>

const isNewerThan = (group: LastOfGroup, message: ChatMessage) =>
  isIncomingNewer({
    incomingSequence: message.sequence,
    localSequence: group.lastSequence,
    incomingTime: message.time,
    localTime: group.lastTime,
  })

const lastOf = ({ to, time, sequence }: ChatMessage): LastOfGroup => ({
  id: to,
  lastTime: String(time),
  lastSequence: String(sequence),
})

/** Makes the newest of the messages the last of its group, which brings a deleted one back. */
function lastMessageSteps(tables: UserTables, group: LastOfGroup, messages: ChatMessage[]): Step[] {
  // Changes of the group's profile are messages too, without a text.
  const said = messages.filter(message => message.to === group.id && message.type !== messageTypes.MSG_GROUP_TIP)
  const fresh = said.filter(message => isNewerThan(group, message))
  if (!fresh.length) return []
  const last = fresh.reduce((newest, message) => (isNewerThan(lastOf(newest), message) ? message : newest))
  return [updateStep(tables, 'group', { ...lastGroupColumns(last), isdel: 0 }, 'id = ?', [group.id])]
}

/** The steps that store messages of groups. */
export function groupMessageSteps(tables: UserTables, messages: ChatMessage[]): Step[] {
  if (!messages.length) return []
  const rows = messages.map(groupMessageRow)
  return [
    insertStep(tables, 'groupmessage', rows, 'ignore'),
    dropClearedStep(
      tables,
      'group',
      rows.map(row => row.id),
    ),
    ...robotSteps(tables, 'groupmessage', rows),
  ]
}

/** Stores messages of groups. Which of them the user keeps is decided before. */
export async function saveGroupMessages(
  { tables }: Pick<Account, 'tables'>,
  given: ChatMessage[],
  { before = [], after = [] }: Together = {},
) {
  const messages = asToldLast(given)
  const ids = [...new Set(messages.map(message => message.to))]
  await tables.transaction(async tx => {
    const groups = await tx.query<LastOfGroup>(
      `select id, lastTime, lastSequence from ${tables.table('group')} where id in (${list})`,
      [listOf(ids)],
    )
    await tx.batch([
      ...before,
      ...groupMessageSteps(tables, messages),
      ...groups.flatMap(group => lastMessageSteps(tables, group, messages)),
      ...unreadSteps(tables, 'group', ids, { piece: !after.length }), // the steps in `after` need all of them marked
      ...after,
    ])
  })
}

/** Stores group messages as the messaging client delivers them. Answers the rows of all of them. */
export async function syncGroupMessagesFromIM(received: Message[]) {
  if (!received.length) return []
  const account = signedInAccount()
  const messages = received.map(message => fromClient(message, account.userId))
  await saveGroupMessages(account, messages)
  return messages.map(groupMessageRow)
}

/** The row of one group message, which is not stored. */
export const transformImGroupMsgToDbMsg = (message: Message) => groupMessageRow(fromClient(message))

const QUIT = 3
const DONE = 2

/** Of the back end's list, the quitting of others and claims among others are not for this user. */
function concernsUser(message: ChatMessage) {
  const { meta, me } = message
  const { notifiType, notifiStatus, fromUserId }: CloudCustomData = meta
  if (Number(notifiType) === QUIT && Number(notifiStatus) === DONE) return String(fromUserId) === me
  return !isClaim(message) || isOwnClaim(message)
}

export const readGroupMessages = (messages: GroupHistoryMessage[], userId: string) =>
  asToldLast(messages.map(message => fromServerGroup(message, userId)).filter(concernsUser))

/** Stores messages of groups as the back end lists them. */
export async function syncgroupmsgFromZovServer(messages: GroupHistoryMessage[]) {
  if (!messages.length) return
  const { tables, userId } = signedInAccount()
  const steps = groupMessageSteps(tables, readGroupMessages(messages, userId))
  if (steps.length) await tables.batch(steps)
}

/** Writes a tip of the app's own into a group, behind its newest message. */
export async function insertLocalGroupSystemMsg({ groupId, text }: { groupId: string; text: string }) {
  const { tables, database } = signedInAccount()
  const newest = (await database.queryRecentGroupMessageList({ sid: groupId, limit: 1 })).items[0]
  // A clock that runs behind must not put the tip before the message, nor what the service tells of the same second.
  const time = Math.max(Math.floor(serviceTime()), newest?.time ?? 0) + 1
  const random = Math.floor(Math.random() * 1_000_000)
  const row = {
    id: `LOCAL-GROUP${groupId}-${time}-${random}`,
    conversationID: `GROUP${groupId}`,
    conversationType: 'GROUP',
    msgFrom: SYSTEM_ACCOUNT,
    msgTo: groupId,
    groupid: groupId,
    flow: 'in',
    status: 'success',
    // That of the message before: the next number belongs to the next message.
    sequence: newest?.sequence ?? 0,
    random,
    time,
    timType: messageTypes.MSG_TEXT,
    payloadText: text,
    payload: writeExtra({ text }),
    extra: writeExtra({ title: text }),
    isRevoke: 0,
    isAdminRecall: 0,
  }
  await tables.batch([
    insertStep(tables, 'groupmessage', [row], 'ignore'),
    updateStep(tables, 'group', { messageForShow: text, lastTime: time }, 'id = ?', [groupId]),
  ])
}
