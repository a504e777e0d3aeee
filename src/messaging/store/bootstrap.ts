import { session } from '@/api/session'
import { CustomMessageType } from '@/base/enums'
import { readExtra } from '@/base/read-extra'
import { serviceTimeKnown } from '@/base/service-clock'
import { ownKey } from '@/base/storage-keys'
import { storage } from '@/host/storage'
import { act, actWords } from '@/messages/kinds/scenes'
import { connect } from './connection'
import { conversationOperations } from './conversations'
import { legacyIndexSteps } from './definitions'
import { cleanOldGroupMessages } from './group-messages'
import { rowOperations } from './rows'
import { tables, type TableName } from './tables'
import { forgetTables, makeTables, tablesOf, type UserTables } from './user-tables'

const LEGACY_INDEXES_REMOVED = 'databaseLegacyIndexesRemovedV1'

async function removeLegacyIndexes() {
  if (storage.get(LEGACY_INDEXES_REMOVED)) return
  await (await connect()).database.batch(legacyIndexSteps())
  storage.set(LEGACY_INDEXES_REMOVED, true)
}

/** Older apps stored some names and addresses of conversations encoded; writing them back decodes them. */
async function decodeStoredConversations(user: UserTables) {
  const fields = ['meUserHeadIcon', 'peerUserHeadIcon', 'meUserRoleName', 'peerUserRoleName', 'lastText']
  const rows = await user.query(
    `select id, ${fields.join(', ')} from ${user.table('conversation')} where instr(concat(${fields.join(', ')}), '%')`,
  )
  await rowOperations(() => user).updateItemsById({
    tableName: 'conversation',
    ids: rows.map(row => row.id),
    kvs: rows.map(({ id: _, ...values }) => values),
  })
}

/** Older apps stored the same text for every act of a staged story: gives each its own words. */
async function findStoredActs(user: UserTables) {
  const acts = await user.query(
    `select id, extra from ${user.table('message')} where imMsgZovType = ? and payloadText = ?`,
    [String(CustomMessageType.IMMERSION_PLOT_CONTENT), act.preview as string],
  )
  await rowOperations(() => user).updateItemsById({
    tableName: 'message',
    ids: acts.map(({ id }) => id),
    kvs: acts.map(({ extra }) => ({ payloadText: actWords(readExtra(extra)) })),
  })
}

/** Where the day is kept on which old group messages were last deleted. */
export const lastCleaningKey = (userId: string) => ownKey`lastGroupMsgCleanDate_${userId}`

async function cleanOncePerDay(user: UserTables) {
  const key = lastCleaningKey(user.userId)
  const today = new Date().toDateString()
  if (storage.get(key) === today) return
  await cleanOldGroupMessages(user)
  storage.set(key, today)
}

async function bootstrap(user: UserTables) {
  await makeTables(user.userId)
  const conversations = conversationOperations(() => user)
  const upkeep = [
    removeLegacyIndexes,
    () => decodeStoredConversations(user),
    () => findStoredActs(user),
    () => conversations.refreshConversationFriendRelationStatus(),
  ]
  // The store works without them, and the next start tries them again.
  for (const step of upkeep) await step().catch(() => {})
  void serviceTimeKnown.then(() => cleanOncePerDay(user)).catch(() => {})
}

const runs = new Map<string, Promise<void>>()

/** Brings the signed-in user's tables up to date, once for each user and start of the app. */
export async function ensureUserTables() {
  const user = tablesOf(session.userId())
  let run = runs.get(user.userId)
  if (!run) {
    run = bootstrap(user)
    runs.set(user.userId, run)
    run.catch(() => runs.delete(user.userId))
  }
  return run
}

/** For developers: drops the user's tables and empties the whole storage, the login included. */
export async function clearDbForTest() {
  const user = tablesOf(session.userId())
  await user.batch((Object.keys(tables) as TableName[]).map(name => ({ sql: `drop table ${user.table(name)}` })))
  await forgetTables(user.userId)
  runs.delete(user.userId)
  storage.clear()
}
