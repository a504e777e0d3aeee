import { request } from './http-client'
import { parametersOf } from './operation'
import type { Methods, Operation, Reply } from './operation'

export const call = (row: Operation, args?: Record<string, unknown>): Promise<Reply> =>
  request(row.verb, row.path, parametersOf(row, args))

/** The methods of a module, one a row. */
export const createModule = <Rows extends Record<string, Operation<any, any>>>(rows: Rows) =>
  Object.fromEntries(
    Object.entries(rows).map(([name, row]) => [name, (args?: Record<string, unknown>) => call(row, args)]),
  ) as Methods<Rows>
