import { events } from '@/host/events'
import { storage } from '@/host/storage'
import { messaging } from '../current-client'
import { AccountChanged, signedInAccount, type Account } from './account'
import { syncfriendFromZovServer } from './friends'
import { syncFromZovgroupAggregateServer } from './group-sync'
import { applyConversationStates, syncFromZovServer } from './history'
import { forgetPositions, readPositions, syncConversations, type Position } from './one-to-one'
import type { ReportProgress, SyncProgress } from './progress'
import { markReadElsewhere } from './read-elsewhere'

const remindersKey = (userId: string) => `group_remind_restored_${userId}`

/** Tells the messaging service once which groups are silent on this device. Never fails. */
export async function restoreGroupMessageRemindSettings() {
  try {
    const { userId, database } = signedInAccount()
    const client = messaging.client
    if (!client || storage.get(remindersKey(userId))) return
    const { items } = await database.queryItems({ tableName: 'group' })
    for (const { id, selfInfo } of items) {
      await client.setRemindType(id, Number(selfInfo) === 1 ? 1 : 0).catch(() => {})
    }
    storage.set(remindersKey(userId), true)
  } catch {
    // The next sync tries again.
  }
}

/** The next sync reads every conversation anew and tells the service the reminders again. */
export async function clearMessageSyncCache() {
  try {
    const account = signedInAccount()
    storage.remove(remindersKey(account.userId))
    await forgetPositions(account)
  } catch {
    // Nobody is signed in: nothing to forget.
  }
}

interface Options {
  skipFriendSync?: boolean
  report: ReportProgress
}

/** One-to-one conversations and friends, from the messaging service. */
async function syncFromClient(account: Account, { skipFriendSync, report }: Options, positions: Map<string, Position>) {
  const client = messaging.client
  if (!client) throw new Error('IM SDK 不可用')
  report('获取会话列表', 0)
  const friends = skipFriendSync ? undefined : syncfriendFromZovServer().catch(() => {})
  const { conversationList } = (await account.answer(client.listConversations())).data
  if (!Array.isArray(conversationList)) throw new Error('SDK 返回会话列表结构异常')
  if (friends) {
    report('同步好友列表', 10)
    await friends
  }
  const conversations = conversationList.filter(({ type }) => type === 'C2C')
  if (conversations.length) {
    report('同步私聊中..', 20)
    await syncConversations(account, client, conversations, positions, report)
    await markReadElsewhere(account, conversations)
  }
  // On a new device nothing pinned is to jump up later.
  if (!positions.size) await applyConversationStates(account).catch(() => {})
}

/** The same from the back end, while the messaging service can't be reached. */
const syncFromBackEnd = ({ skipFriendSync }: Options) =>
  Promise.all([
    syncFromZovServer(),
    ...(skipFriendSync ? [] : [syncfriendFromZovServer()]),
    syncFromZovgroupAggregateServer(),
  ])

async function syncAll(account: Account, options: Options, positions: Map<string, Position>) {
  let results: unknown[] | undefined
  try {
    await syncFromClient(account, options, positions)
  } catch (error) {
    if (error instanceof AccountChanged) throw error
    results = await syncFromBackEnd(options)
  }
  if (!results) {
    options.report('同步群聊中...', 80)
    // What was deleted or pinned on another device comes last: the groups bring an older answer.
    await syncFromZovgroupAggregateServer().finally(() => applyConversationStates(account).catch(() => {}))
  }
  await restoreGroupMessageRemindSettings()
  return results
}

/** The full sync, with its progress. */
export async function syncFromIMSDK(onProgress?: (progress: SyncProgress) => void) {
  const account = signedInAccount()
  const positions = await readPositions(account)
  let isFirstSync = !positions.size
  const report: ReportProgress = (step, progress, shouldRefreshUI) =>
    onProgress?.({ step, progress, isFirstSync, ...(shouldRefreshUI && { shouldRefreshUI }) })
  const results = await syncAll(account, { report }, positions)
  if (results) isFirstSync = false
  report('完成', 100)
  return results
}

/** The full sync in the background. */
export async function syncOfflineMessagesOnly({ skipFriendSync = false } = {}) {
  const account = signedInAccount()
  const results = await syncAll(account, { skipFriendSync, report: () => {} }, await readPositions(account))
  events.emit('TIM_CONVERSATION_LIST_UPDATED')
  return results
}
