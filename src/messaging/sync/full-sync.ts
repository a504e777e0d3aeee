import { session } from '@/api/session'
import { ownKey } from '@/base/storage-keys'
import { events } from '@/host/events'
import { storage } from '@/host/storage'
import type { MessagingClient } from '../client/types'
import { messaging } from '../current-client'
import { signedInAccount, type Account } from './account'
import { fillMissing } from './fill'
import { syncfriendFromZovServer } from './friends'
import { syncFromZovgroupAggregateServer } from './group-sync'
import { applyConversationStates, syncFromZovServer } from './history'
import { inOrder } from './in-order'
import { storeMissed } from './missed'
import type { ReportProgress, SyncProgress } from './progress'

const remindersKey = (userId: string) => ownKey`group_remind_restored_${userId}`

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

/** The next sync tells the service the reminders again. */
export const clearMessageSyncCache = async () => storage.remove(remindersKey(session.userId()))

interface Options {
  skipFriendSync?: boolean
  report: ReportProgress
}

/** A page after the other, each as large as a weak network can carry. Answers how many chats there are. */
async function storeChats(account: Account, client: MessagingClient, from = 0): Promise<number> {
  const { data } = await account.answer(client.listChats(from))
  await account.answer(inOrder(() => storeMissed(account, data)))
  return data.chats.length + (data.next ? await storeChats(account, client, data.next) : 0)
}

/** Reads the friends, and from the messaging service how the chats stand. */
async function syncFromClient(account: Account, { skipFriendSync, report }: Options) {
  const client = messaging.client
  if (!client) throw new Error('IM SDK 不可用')
  report('获取会话列表', 0)
  const friends = skipFriendSync ? undefined : syncfriendFromZovServer().catch(() => {})
  const stored = storeChats(account, client)
  stored.catch(() => {}) // awaited below, after the friends
  if (friends) {
    report('同步好友列表', 10)
    await friends
  }
  report('同步私聊中..', 20)
  const count = await stored
  report(`同步私聊 ${count}/${count}`, 78, true)
  // The lists are right; what stands in the chats follows.
  fillMissing().catch(() => {}) // the next sync goes on
}

/** The same from the back end, while the messaging service can't be reached. */
const syncFromBackEnd = ({ skipFriendSync }: Options) =>
  Promise.all([
    syncFromZovServer(),
    ...(skipFriendSync ? [] : [syncfriendFromZovServer()]),
    syncFromZovgroupAggregateServer(),
  ])

async function syncAll(account: Account, options: Options) {
  let results: unknown[] | undefined
  try {
    await syncFromClient(account, options)
  } catch {
    account.check()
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
  let isFirstSync = !(await account.database.queryItems({ tableName: 'conversation', limitNum: 1 })).count
  const report: ReportProgress = (step, progress, shouldRefreshUI) =>
    onProgress?.({ step, progress, isFirstSync, ...(shouldRefreshUI && { shouldRefreshUI }) })
  const results = await syncAll(account, { report })
  if (results) isFirstSync = false
  report('完成', 100)
  return results
}

/** The full sync in the background. */
export async function syncOfflineMessagesOnly({ skipFriendSync = false } = {}) {
  const account = signedInAccount()
  const results = await syncAll(account, { skipFriendSync, report: () => {} })
  events.emit('TIM_CONVERSATION_LIST_UPDATED')
  return results
}
