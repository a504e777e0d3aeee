/*
 * Derives one flat set of keys for tables and columns from the column descriptions, and checks
 * names before other code puts them into SQL. The types work out at compile time the same keys
 * that the code builds at load, so both draw on the same prefixes and short names.
 */
import { tables, type TableName } from './tables'

const prefixes = {
  conversation: 'fc_',
  message: 'fm_',
  group: 'fg_',
  groupmember: 'fgm_',
  groupmessage: 'fgroupm_',
  friend: 'ff_',
} as const

/** The tables that code outside the store names. */
export type NamedTable = keyof typeof prefixes

/**
 * Shortens the key but not the column: `msgFrom` of `message` is reached as `fm_from`, whose value
 * is still "msgFrom".
 */
const shortNames = { msgFrom: 'from', msgTo: 'to', timType: 'type' } as const
type ShortName<Column> = Column extends keyof typeof shortNames ? (typeof shortNames)[Column] : Column & string

type TableKeys = { [Name in NamedTable as `t_${Name}`]: Name }
type ColumnKeys<Name extends NamedTable> = {
  [Column in keyof (typeof tables)[Name] as `${(typeof prefixes)[Name]}${ShortName<Column>}`]: Column
}
type AllColumnKeys = ColumnKeys<'conversation'> &
  ColumnKeys<'message'> &
  ColumnKeys<'group'> &
  ColumnKeys<'groupmember'> &
  ColumnKeys<'groupmessage'> &
  ColumnKeys<'friend'>

export const columnsOf = (name: TableName) => Object.keys(tables[name])

/**
 * Own keys only, so an inherited name such as "toString" does not pass as a column.
 */
export const hasColumn = (name: TableName, column: string) => Object.hasOwn(tables[name], column)

export function getTablePrefix(tableName: string) {
  if (!Object.hasOwn(prefixes, tableName)) throw new Error('tableName error')
  return prefixes[tableName as NamedTable]
}

const names = Object.keys(prefixes) as NamedTable[]

/**
 * flatMap removes one level of nesting, which leaves the [key, column] pairs whole for
 * Object.fromEntries.
 */
const columnKeys = names.flatMap(name =>
  columnsOf(name).map(column => [prefixes[name] + (shortNames[column as keyof typeof shortNames] ?? column), column]),
)

/** Names under which pages speak of tables (`t_group`) and columns (`fc_unread`). */
export const schemaKeys = {
  dbname: 'zov',
  dbpath: '_doc/zov.db',
  version: '',
  desc: '云栖屿APP本地数据库',
  dbsize: 1073741824,
  ...(Object.fromEntries(names.map(name => [`t_${name}`, name])) as TableKeys),
  ...(Object.fromEntries(columnKeys) as AllColumnKeys),
}
