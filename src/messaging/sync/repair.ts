import { WEEK } from '@/base/durations'
import { ownKey } from '@/base/storage-keys'
import { storage } from '@/host/storage'
import { mineColumns, peerColumns } from '@/messages/roles'
import { friendStatusStep } from '../store/conversations'
import { NOT_DELETED } from '../store/unread'
import { list, listOf, updateStep } from '../store/steps'
import type { MessageRow } from '../store/tables'
import { signedInAccount, type Account } from './account'
import { refreshLastMessages } from './last-messages'
import { planInvalidC2CRepairs, type MessageRepair } from './repair-plan'

const lastRunKey = (userId: string) => ownKey`invalid_c2c_message_repair_last_run_${userId}`

async function readPlan({ database, tables, userId }: Account) {
  const [conversations, friends, messages] = await Promise.all([
    database.queryItems({ tableName: 'conversation' }),
    database.queryItems({ tableName: 'friend' }),
    tables.query<MessageRow>(
      `select * from ${tables.table('message')}
      where conversationType = 'C2C' and fromUserRoleId = toUserRoleId and fromUserRoleId != '' and ${NOT_DELETED}`,
    ),
  ])
  const plan = planInvalidC2CRepairs({
    currentUserId: userId,
    conversations: conversations.items,
    friends: friends.items,
    messages,
  })
  return { plan, messages }
}

/** Moves messages into their conversations and hides conversations that this has emptied. Answers their ids. */
async function moveMessages(account: Account, repairs: MessageRepair[]) {
  const { tables } = account
  const targets = new Map([...repairs].reverse().map(repair => [repair.targetRoleSessionId, repair]))
  const sources = listOf([...new Set(repairs.map(repair => repair.sourceRoleSessionId))])
  const emptied = `id in (${list}) and not exists (
    select 1 from ${tables.table('message')} where roleSessionId = ${tables.table('conversation')}.id and ${NOT_DELETED})`
  const results = await tables.batch([
    ...repairs.map(({ messageId, sourceRoleSessionId, updates }) =>
      updateStep(tables, 'message', updates, 'id = ? and roleSessionId = ?', [messageId, sourceRoleSessionId]),
    ),
    ...[...targets].map(([id, { meRole, peerRole }]) => {
      const values = { ...mineColumns(meRole), ...peerColumns(peerRole), friendRelationStatus: 1, isdel: 0 }
      return updateStep(tables, 'conversation', values, 'id = ?', [id])
    }),
    updateStep(tables, 'conversation', { isdel: 1 }, emptied, [sources]),
    { sql: `select id from ${tables.table('conversation')} where ${emptied}`, bind: [sources] },
  ])
  await refreshLastMessages(account, [...targets.keys()])
  return { targets: [...targets.keys()], emptied: results.at(-1)!.map(row => String(row.id)) }
}

/** Files misfiled one-to-one data where it belongs, once a week. What can't be proven stays and is told. */
export async function repairInvalidC2CMessageConversations() {
  const account = signedInAccount()
  const { tables, userId } = account
  const sinceLastRun = Date.now() - (Number(storage.get(lastRunKey(userId))) || -Infinity)
  const nothing = {
    repairedMessageCount: 0,
    repairedInvalidConversationCount: 0,
    repairedConversationIds: [] as string[],
    removedVirtualConversationIds: [] as string[],
  }
  if (sinceLastRun >= 0 && sinceLastRun < WEEK) {
    return { ...nothing, skipped: [], skippedConversations: [], skippedByCycle: true }
  }
  const { plan } = await readPlan(account)
  const { repairs, conversationRepairs } = plan
  const result = {
    ...nothing,
    skipped: plan.skipped,
    skippedConversations: plan.conversationSkipped,
    skippedByCycle: false,
  }

  if (conversationRepairs.length) {
    await tables.batch(
      conversationRepairs.map(({ conversationId, updates }) =>
        updateStep(tables, 'conversation', updates, 'id = ?', [conversationId]),
      ),
    )
    result.repairedInvalidConversationCount = conversationRepairs.length
    result.repairedConversationIds = conversationRepairs.map(({ conversationId }) => conversationId)
  }
  if (repairs.length) {
    const moved = await moveMessages(account, repairs)
    result.repairedMessageCount = repairs.length
    result.repairedConversationIds = [...new Set([...result.repairedConversationIds, ...moved.targets])]
    result.removedVirtualConversationIds = moved.emptied
  }
  if (result.repairedConversationIds.length) {
    await tables.batch([friendStatusStep(tables, result.repairedConversationIds)])
  }
  storage.set(lastRunKey(userId), Date.now())
  return result
}

interface Group {
  type: string
  sourceRoleSessionId: string
  conversationIDs: string[]
  targetRoleSessionIds: string[]
  messageIds: string[]
  messageCount: number
}

/** What a repair would do, for developers. */
export async function queryInvalidC2CMessageConversations() {
  const { plan, messages } = await readPlan(signedInAccount())
  const groups = new Map<string, Group>()
  const byId = new Map(messages.map(row => [row.id, row]))

  function add(
    type: string,
    sourceRoleSessionId: string,
    conversationID?: string,
    target?: string,
    messageId?: string,
  ) {
    const key = `${type}/${sourceRoleSessionId}`
    const group = groups.get(key) ?? {
      type,
      sourceRoleSessionId,
      messageCount: 0,
      conversationIDs: [],
      targetRoleSessionIds: [],
      messageIds: [],
    }
    groups.set(key, group)
    if (conversationID && !group.conversationIDs.includes(conversationID)) group.conversationIDs.push(conversationID)
    if (target && !group.targetRoleSessionIds.includes(target)) group.targetRoleSessionIds.push(target)
    if (messageId) group.messageCount = group.messageIds.push(messageId)
  }

  const addMessage = (type: string, messageId: string, target?: string) => {
    const { roleSessionId, conversationID } = byId.get(messageId)!
    add(type, roleSessionId, conversationID, target, messageId)
  }
  for (const { messageId, targetRoleSessionId } of plan.repairs)
    addMessage('repairable', messageId, targetRoleSessionId)
  for (const { messageId, reason } of plan.skipped) addMessage(reason, messageId)
  for (const { conversationId, conversationID } of plan.conversationRepairs) {
    add('conversation_metadata_repairable', conversationId, conversationID, conversationId)
  }
  for (const { conversationId, reason } of plan.conversationSkipped) add(reason, conversationId)

  return {
    summary: {
      candidateMessageCount: messages.length,
      repairableMessageCount: plan.repairs.length,
      skippedMessageCount: plan.skipped.length,
      repairableConversationCount: plan.conversationRepairs.length,
      skippedConversationCount: plan.conversationSkipped.length,
    },
    conversations: [...groups.values()],
  }
}
