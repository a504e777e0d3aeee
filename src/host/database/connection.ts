import { HostError } from '../error'
import type { Row, Step, Value } from './core'

/** What statements run on: the app's database, or an open transaction. */
export interface Statements {
  query<Result = Row>(sql: string, bind?: readonly Value[]): Promise<Result[]>
  /** All steps or none; answers the rows of each step. */
  batch(steps: Step[]): Promise<Row[][]>
}

export interface Database extends Statements {
  /**
   * For work that reads before it writes. It has the database to itself until it settles, so inside it only `tx` may
   * be used: a call on the database itself would wait for the transaction, and that one for the call.
   */
  transaction<Result>(work: (tx: Statements) => Promise<Result>): Promise<Result>
  /** For a statement that is not the app's own: it is stopped when it doesn't end, and leaves no transaction open. */
  runTyped<Result = Row>(sql: string, bind?: readonly Value[]): Promise<Result[]>
  /** Waits for what was asked before. */
  close(): Promise<void>
}

type Send = (steps: Step[], atomic: boolean) => Promise<Row[][]>

/**
 * Keeps callers apart, so that nobody's statements fall into another's transaction. Single calls need no answer to the
 * one before: `send` carries them out in their order.
 */
export function createConnection(send: Send, end: () => Promise<void>): Database {
  let lastTransaction: Promise<unknown> = Promise.resolve()
  let closed: Promise<void> | undefined

  function inTurn<Result>(work: () => Promise<Result>): Promise<Result> {
    if (closed) return Promise.reject(new HostError('database.run:fail closed'))
    return lastTransaction.then(work)
  }

  const run: Statements = {
    query: async <Result>(sql: string, bind?: readonly Value[]) => (await send([{ sql, bind }], false))[0] as Result[],
    batch: steps => send(steps, true),
  }

  async function transact<Result>(work: (tx: Statements) => Promise<Result>) {
    let ended = false
    const inside =
      <Arguments extends unknown[], Answer>(call: (...args: Arguments) => Promise<Answer>) =>
      (...args: Arguments) =>
        ended ? Promise.reject(new HostError('database.run:fail transaction has ended')) : call(...args)
    await run.query('begin immediate')
    try {
      const result = await work({ query: inside(run.query) as Statements['query'], batch: inside(run.batch) })
      ended = true
      await run.query('commit')
      return result
    } catch (error) {
      ended = true
      await run.query('rollback').catch(() => {}) // fails when SQLite has rolled back already
      throw error
    }
  }

  return {
    query: (sql, bind) => inTurn(() => run.query(sql, bind)),
    batch: steps => inTurn(() => run.batch(steps)),
    runTyped: <Result>(sql: string, bind?: readonly Value[]) =>
      inTurn(async () => (await send([{ sql, bind, isTyped: true }], false))[0] as Result[]),
    transaction(work) {
      const done = inTurn(() => transact(work))
      lastTransaction = done.catch(() => {})
      return done
    },
    close: () => (closed ??= lastTransaction.then(end)),
  }
}
