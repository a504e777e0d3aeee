import { ownKey } from '@/base/storage-keys'
import { isFull, type Database, type Row, type Statements, type Step, type Value } from '@/host/database'
import { storage } from '@/host/storage'
import { connect, isReplaced, replaceFile, runOn } from './connection'
import { findMissing } from './definitions'
import type { TableName } from './tables'

/** The tables of one user, whoever is signed in meanwhile. */
export interface UserTables extends Statements {
  userId: string
  /** The name of this user's table. */
  table(name: TableName): string
  /** For work that reads before it writes: inside it only `tx` may be used. */
  transaction: Database['transaction']
}

/**
 * Names the user on whose tables an operation works; called once, as its first step. Fails with the given text while
 * nobody is signed in.
 */
export type OpenTables = (whenSignedOut?: string) => UserTables

/** Where the time of the last sync is kept. */
export const lastSyncKey = (userId: string) => ownKey`usermessagetime${userId}`

async function createTables(database: Database, userId: string) {
  const { isNew, tables, indexes } = await findMissing(database, userId)
  // An empty store needs everything again, not only what has come since.
  if (isNew) storage.remove(lastSyncKey(userId))
  if (tables.length) await database.batch(tables)
  // Without an index the store is slow, not wrong.
  for (const { sql } of indexes) await database.query(sql).catch(() => {})
}

/** Makes sure that the user's tables exist and have every column and index, once for each opened file. */
async function prepareTables(userId: string, file = connect()) {
  const { tables } = await file
  let preparing = tables.get(userId)
  if (!preparing) {
    preparing = runOn(
      file,
      () => `create tables`,
      database => createTables(database, userId),
    )
    tables.set(userId, preparing)
    preparing.catch(error => {
      tables.delete(userId)
      if (isFull(error)) replaceFile(file, 'full')
    })
  }
  return preparing
}

/**
 * Runs work on the open file, with the tables of a user unless nobody is signed in. Work that finds the file damaged
 * or gone is done again on the one that takes its place, where everything is fetched anew.
 */
export async function runWithTables<Result>(
  userId: string,
  statements: () => string,
  work: (database: Database) => Promise<Result>,
): Promise<Result> {
  const run = async (file: ReturnType<typeof connect>) => {
    if (userId) await prepareTables(userId, file)
    return runOn(file, statements, work)
  }
  const file = connect()
  try {
    return await run(file)
  } catch (error) {
    if (!isReplaced(file)) throw error
    return run(connect())
  }
}

/** Makes the user's tables ahead of their use. */
export const makeTables = (userId: string) =>
  runWithTables(
    userId,
    () => '',
    async () => {},
  )

/** To be called when a user's tables were dropped. */
export const forgetTables = async (userId: string) => void (await connect()).tables.delete(userId)

const textsOf = (steps: Step[]) => [...new Set(steps.map(step => step.sql))].join(';\n')

export function tablesOf(userId: string, whenSignedOut = 'userId不能为空'): UserTables {
  if (!userId) throw new Error(whenSignedOut)
  // The id becomes part of table names, so it may hold nothing that SQL could read as more.
  if (!/^\w+$/.test(userId)) throw new Error('userId 不合法')

  const run = <Result>(statements: () => string, work: (database: Database) => Promise<Result>) =>
    runWithTables(userId, statements, work)

  return {
    userId,
    table: name => name + userId,
    query: <Result = Row>(sql: string, bind?: readonly Value[]) =>
      run(
        () => sql,
        database => database.query<Result>(sql, bind),
      ),
    batch: steps =>
      run(
        () => textsOf(steps),
        database => database.batch(steps),
      ),
    transaction: work => {
      let running = () => 'begin'
      return run(
        () => running(),
        database =>
          database.transaction(tx =>
            work({
              query: (sql, bind) => {
                running = () => sql
                return tx.query(sql, bind)
              },
              batch: steps => {
                running = () => textsOf(steps)
                return tx.batch(steps)
              },
            }),
          ),
      )
    },
  }
}
