import type { Statements, Step } from '@/host/database'
import { columnsOf } from './schema'
import { tables, type TableName } from './tables'
import { NOT_READ } from './unread'

const names = Object.keys(tables) as TableName[]

const definition = (name: TableName, column: string) => `${column} ${(tables[name] as Record<string, string>)[column]}`

/** What a file lacks of a user's tables. Read all at once: every start waits for it. */
export interface Missing {
  /** The user has no tables here yet. */
  isNew: boolean
  /** The tables, and the columns that tables of older apps lack. */
  tables: Step[]
  indexes: Step[]
}

export async function findMissing(database: Statements, userId: string): Promise<Missing> {
  const [made, ...found] = await database.batch([
    { sql: 'select name from sqlite_master' },
    ...names.map(name => ({ sql: 'select name from pragma_table_info(?)', bind: [name + userId] })),
  ])
  const present = new Set(made!.map(row => row.name))
  const tables = names.flatMap((name, index) => {
    const table = name + userId
    const existing = new Set(found[index]!.map(row => row.name))
    const columns = columnsOf(name)
    if (!existing.size)
      return { sql: `create table ${table} (${columns.map(column => definition(name, column)).join(', ')})` }
    return columns
      .filter(column => !existing.has(column))
      .map(column => ({ sql: `alter table ${table} add column ${definition(name, column)}` }))
  })
  return { isNew: !present.has(`groupmessage${userId}`), tables, indexes: indexSteps(userId, present) }
}

/** All that a search reads of a message: texts are few beside what else a row holds. */
const SAID = 'time, payloadText, isdel, isRevoke, fromRoleType, imMsgZovType'

/** Table, name and columns; with a condition, of the rows that fit it alone. */
const indexes: [TableName, string, string, string?][] = [
  ['message', 'message_unread', 'roleSessionId, msgFrom, isdel', `where ${NOT_READ}`],
  ['message', 'message_said', `roleSessionId, ${SAID}`],
  ['message', 'message_gift', 'roleSessionId, imMsgZovType, flow, time, isdel'],
  ['message', 'message_msgFrom', 'msgFrom'],
  ['message', 'message_time', 'time'],
  ['message', 'message_imMsgZovType', 'imMsgZovType'],
  ['groupmessage', 'groupmessage_unread', 'groupid, msgFrom, isdel', `where ${NOT_READ}`],
  ['groupmessage', 'groupmessage_said', `groupid, ${SAID}`],
  ['groupmessage', 'groupmessage_groupid_order', 'groupid, cast(sequence as integer), time'],
  ['groupmessage', 'groupmessage_time', 'time'],
  ['groupmessage', 'groupmessage_msgFrom', 'msgFrom'],
  ['groupmember', 'groupmember_groupid', 'groupid'],
  ['groupmember', 'groupmember_userid', 'userid'],
  ['groupmember', 'groupmember_group_user', 'groupid, userid'],
  ['groupmember', 'groupmember_userroleid', 'userroleid'],
  ['conversation', 'conversation_lastTime', 'lastTime'],
  ['conversation', 'conversation_istop', 'istop'],
  ['conversation', 'conversation_roles', 'meUserRoleId, peerUserRoleId'],
  ['conversation', 'conversation_friend_status', 'friendRelationStatus, isdel, lastTime'],
  ['group', 'group_lastTime', 'lastTime'],
  ['group', 'group_istop', 'istop'],
  ['friend', 'friend_userRoleIdA', 'userRoleIdA'],
  ['friend', 'friend_userRoleIdB', 'userRoleIdB'],
  ['friend', 'friend_roles', 'userRoleIdA, userRoleIdB'],
]

/** Older apps made these; the ones above serve their reads better. */
const replaced = [
  'message_roleSessionId',
  'message_roleSessionId_time',
  'groupmessage_groupid',
  'groupmessage_groupid_seq',
  'groupmessage_groupid_time',
]

function indexSteps(userId: string, present: Set<unknown>): Step[] {
  const own = (suffix: string) => `idx_${userId}_${suffix}`
  return [
    ...replaced.filter(suffix => present.has(own(suffix))).map(suffix => ({ sql: `drop index ${own(suffix)}` })),
    ...indexes
      .filter(([, suffix]) => !present.has(own(suffix)))
      .map(([name, suffix, columns, condition = '']) => ({
        sql: `create index ${own(suffix)} on ${name}${userId} (${columns}) ${condition}`,
      })),
  ]
}

/** Indexes of older apps bore no user id and so served one user only. */
export const legacyIndexSteps = (): Step[] =>
  [...replaced, ...indexes.map(([, suffix]) => suffix)].map(suffix => ({ sql: `drop index if exists idx_${suffix}` }))
