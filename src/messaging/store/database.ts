import { session } from '@/api/session'
import type { Row, Value } from '@/host/database'
import { clearDbForTest, ensureUserTables } from './bootstrap'
import { clearingOperations } from './clearing'
import { conversationOperations } from './conversations'
import { decodeDisplayFields } from './display-fields'
import { groupMemberOperations } from './group-members'
import { groupMessageOperations } from './group-messages'
import { messageOperations } from './messages'
import { rowOperations } from './rows'
import { getTablePrefix, schemaKeys } from './schema'
import { searchOperations } from './search'
import { runWithTables, tablesOf, type OpenTables } from './user-tables'

const operations = (open: OpenTables) => ({
  ...rowOperations(open),
  ...conversationOperations(open),
  ...clearingOperations(open),
  ...messageOperations(open),
  ...groupMessageOperations(open),
  ...groupMemberOperations(open),
  ...searchOperations(open),
})

/** Runs any statement, with bound values, and answers its rows. Failures are reported. */
const execute = <Result = Row>(statement: string, values: Value[] = []) =>
  runWithTables(
    session.userId(),
    () => statement,
    database => database.runTyped<Result>(statement, values),
  )

/** The local store. Every operation works on the tables of the user who is signed in when it is called. */
export const database = {
  ...schemaKeys,
  ...operations(whenSignedOut => tablesOf(session.userId(), whenSignedOut)),

  /** The same operations on one user's tables: for work that takes long enough for another user to sign in. */
  forUser: (userId: string) => operations(whenSignedOut => tablesOf(userId, whenSignedOut)),

  executeSql_common: execute,
  executeSql_sqlite: execute,
  getTablePrefix,
  decodeDisplayFields,
  /** The column comes with the tables. */
  addIsReadFieldToMessageTables: ensureUserTables,
  clearDbForTest,
}
