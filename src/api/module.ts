import { request } from './http-client'
import type { Operation, Reply, Source } from './operation'
import { requestOnce } from './request-once'
import { session } from './session'

export type Arguments<Row> =
  Row extends Operation<infer Key, any>
    ? [Key] extends [never]
      ? Record<string, never>
      : { [K in Key]?: unknown }
    : never

export type Method<Row> =
  Row extends Operation<any, infer Data> ? (args?: Arguments<Row>) => Promise<Reply<Data>> : never

export type Methods<Rows> = { [Name in keyof Rows]: Method<Rows[Name]> }

const sources: Record<Source, (given: unknown) => unknown> = {
  user: () => session.userId(),
  role: () => session.roleId(),
  roleIfAny: () => session.roleId(),
  callerOrRole: given => given || session.roleId(),
  roleOrAccount: () => session.roleId() || session.accountRoleId(),
}

/** The parameters that an operation sends; unset ones are left out. */
export function parametersOf({ keys, options }: Operation, args: Record<string, unknown> = {}) {
  const sent: Record<string, unknown> = { ...options.defaults }
  for (const key of keys[0] === '*' ? Object.keys(args) : keys) if (args[key] !== undefined) sent[key] = args[key]
  for (const [key, source] of Object.entries(options.fill ?? {})) sent[key] = sources[source](args[key])
  return { ...sent, ...options.fixed }
}

export const call = <Row extends Operation<any, any>>(row: Row, args?: Arguments<Row>): ReturnType<Method<Row>> =>
  (row.options.once ? requestOnce : request)(row.verb, row.path, parametersOf(row, args)) as ReturnType<Method<Row>>

/** The methods of a module, one a row. */
export const createModule = <Rows extends Record<string, Operation<any, any>>>(rows: Rows) =>
  Object.fromEntries(
    Object.entries(rows).map(([name, row]) => [name, (args?: Record<string, unknown>) => call(row, args)]),
  ) as Methods<Rows>
