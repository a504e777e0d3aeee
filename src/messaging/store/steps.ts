import type { Step, Value } from '@/host/database'
import { decodeDisplayFields } from './display-fields'
import { columnsOf, hasColumn } from './schema'
import type { TableName } from './tables'
import type { UserTables } from './user-tables'

export type Values = Record<string, any>

const isAbsent = (value: unknown) => value === null || value === undefined || Number.isNaN(value)

const bindable = (value: any): Value => (typeof value === 'object' && value !== null ? JSON.stringify(value) : value)

/** Absent values are stored as the empty text: the conditions of the reads count on it. */
const insertable = (value: any): Value => (isAbsent(value) ? '' : bindable(value))

/** A row whose id is stored is left as it is (`ignore`) or replaced whole. */
export function insertStep(user: UserTables, name: TableName, rows: Values[], onKnownId: 'ignore' | 'replace'): Step {
  const columns = columnsOf(name)
  return {
    sql: `insert or ${onKnownId} into ${user.table(name)} (${columns.join(', ')}) values (${columns.map(() => '?').join(', ')})`,
    many: rows.map(row => {
      const decoded = decodeDisplayFields(name, row)
      return columns.map(column => insertable(decoded[column]))
    }),
  }
}

function assignments(name: TableName, columns: string[]) {
  const unknown = columns.find(column => !hasColumn(name, column))
  if (unknown) throw new Error(`Table ${name} has no column ${unknown}`)
  return columns.map(column => `${column} = ?`).join(', ')
}

/** Sets the given columns, null and missing ones included, on the rows that fit the condition. */
export function updateStep(user: UserTables, name: TableName, values: Values, where: string, args: Value[]): Step {
  const decoded = decodeDisplayFields(name, values)
  return {
    sql: `update ${user.table(name)} set ${assignments(name, Object.keys(decoded))} where ${where}`,
    bind: [...Object.values(decoded).map(value => (isAbsent(value) ? null : bindable(value))), ...args],
  }
}

/** The columns that have a value; an update leaves the others as they are. */
const present = (values: Values): Values =>
  Object.fromEntries(Object.entries(values).filter(([, value]) => !isAbsent(value)))

/** An update that sets only what is given; none when that is nothing. */
export function changeSteps(user: UserTables, name: TableName, values: Values, where: string, args: Value[]): Step[] {
  const given = present(values)
  return Object.keys(given).length ? [updateStep(user, name, given, where, args)] : []
}

/** Any number of values for `in (${list})`, bound as one. */
export const list = 'select value from json_each(?)'
export const listOf = (values: readonly unknown[]) => JSON.stringify(values)
