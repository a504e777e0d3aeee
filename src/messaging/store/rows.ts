/*
 * Turns requests that name a table into SQL on the signed-in user's copy of it. Writes become
 * steps that run as one batch, and keyed updates share one function that pairs keys with values by
 * position. Reads answer the rows with their number. Condition texts from callers are first
 * matched against their arguments, because further values are bound around them.
 */
import type { Step } from '@/host/database'
import { getTablePrefix, hasColumn, type NamedTable } from './schema'
import { changeSteps, insertStep, updateStep, type Values } from './steps'
import type { Row } from './tables'
import type { OpenTables, UserTables } from './user-tables'

export interface Rows<Item> {
  items: Item[]
  count: number
}

/**
 * The count is that of the rows read, so under a limit it can be lower than the number that fit.
 */
export const rowsOf = <Item>(items: Item[]): Rows<Item> => ({ items, count: items.length })

/**
 * Keys of an item that are no columns are left out by the insert, whereas an update throws on
 * them.
 */
interface Insert {
  tableName: NamedTable
  items: Values[]
}

interface KeyedUpdate<Key> {
  tableName: NamedTable
  ids: Key[]
  kvs: Values[]
}

interface MemberKey {
  groupid: string
  userroleid: string
}

const orders: Partial<Record<NamedTable, string>> = {
  conversation: 'order by lastTime desc',
  group: 'order by lastTime desc',
  message: 'order by time, cast(sequence as integer)',
}

const isPlaceholderMissing = (where: string, args: unknown[]) => (where.match(/\?/g)?.length ?? 0) > args.length

/** A condition of the app's own code with the values for its placeholders. */
function condition(where: string, args: any[]) {
  if (isPlaceholderMissing(where, args)) throw new Error('WHERE 条件中的占位符数量与参数数量不匹配')
  // An empty condition takes in the whole table. Surplus arguments are cut off, or one would land
  // in the limit's placeholder: "isdel = ?" with [0, 5] keeps [0], and the limit follows as the
  // second value.
  return { where: where || 'true', args: args.slice(0, where.match(/\?/g)?.length ?? 0) }
}

/** One update for each key, in their order, all in one transaction. */
function updateEach<Key>(
  user: UserTables,
  { tableName, ids, kvs }: KeyedUpdate<Key>,
  where: string,
  argsOf: (key: Key) => any[],
) {
  if (ids.length !== kvs.length) throw new Error('会话更新id和kv的数量不匹配')
  // Null, missing and NaN values are dropped here: { unread: 0, lastText: null } sets `unread`
  // alone. A key left with no values gives no step.
  const steps: Step[] = ids.flatMap((key, index) => changeSteps(user, tableName, kvs[index]!, where, argsOf(key)))
  return write(user, steps)
}

const write = async (user: UserTables, steps: Step[]) => void (steps.length && (await user.batch(steps)))

const MEMBER = 'groupid = ? and userroleid = ?'
const memberArgs = ({ groupid, userroleid }: MemberKey) => [groupid, userroleid]

/** Reads and writes that work the same for every table. */
export function rowOperations(open: OpenTables) {
  async function insert(onKnownId: 'ignore' | 'replace', { tableName, items }: Insert, whenSignedOut?: string) {
    // Called for its error alone: an unknown table name fails before the tables are opened, even
    // when there are no items.
    getTablePrefix(tableName)
    const user = open(whenSignedOut)
    if (items.length) await user.batch([insertStep(user, tableName, items, onKnownId)])
  }

  // Being async turns what `open` or the length check throws into a rejected promise; `updateEach`
  // itself throws at once.
  const updateMembers = async (update: KeyedUpdate<MemberKey>) => updateEach(open(), update, MEMBER, memberArgs)

  return {
    /** Leaves rows whose id is stored as they are. */
    insertItems: (rows: Insert) => insert('ignore', rows),

    insertGroupMessages: (rows: Insert) => insert('ignore', rows),

    /** Replaces rows whose id is stored whole: columns that an item lacks become empty. */
    insertAndReplaceItems: (rows: Insert) => insert('replace', rows),

    async insertAndReplaceItemsBatch({ tableName, items }: { tableName: NamedTable; items?: Values[] }) {
      if (items?.length) await insert('replace', { tableName, items }, 'userId不存在')
    },

    updateItemsById: async (update: KeyedUpdate<string>) => updateEach(open(), update, 'id = ?', id => [id]),

    /** By the messaging service's message ids. */
    updateItemsBymessageId: async (update: KeyedUpdate<string>) =>
      updateEach(open(), update, 'messagekey = ?', id => [id]),

    // Finds messages by three parts of their id without the conversation, so rows of several
    // conversations can match one key.
    updateItemsByoldId: async (
      update: KeyedUpdate<{ sequence: string | number; random: string | number; time: string | number }>,
    ) =>
      updateEach(open(), update, 'sequence = ? and random = ? and time = ?', ({ sequence, random, time }) => [
        sequence,
        random,
        time,
      ]),

    updategroupmember: updateMembers,
    updategroupmemberbyuserid: updateMembers,

    /** Sets the same values on every given member row. */
    updateGroupmemberHead: ({ tableName, ids, kvs }: KeyedUpdate<MemberKey>) =>
      updateMembers({ tableName, ids, kvs: ids.map(() => kvs[0]!) }),

    /** Null and missing values are set too. */
    async updateItems({
      tableName,
      where = '',
      args = [],
      updates,
    }: {
      tableName: NamedTable
      where?: string
      args?: any[]
      updates: Values
    }) {
      // Without `where` this changes all rows of the table. An absent value is written as null
      // here, not as the empty text that inserts store.
      const user = open()
      if (!updates || !Object.keys(updates).length) throw new Error('updates 参数不能为空')
      const rows = condition(where, args)
      await user.batch([updateStep(user, tableName, updates, rows.where, rows.args)])
    },

    /** Marks a message or conversation deleted; the row stays. */
    async deleteDataById({ tableName, id }: { tableName: NamedTable; id: string }) {
      // The table needs an `isdel` column: for `groupmember` and `friend` the step cannot be built
      // and throws.
      const user = open()
      await user.batch([updateStep(user, tableName, { isdel: 1 }, 'id = ?', [id])])
    },

    async deleteItemsBymessageId({ tableName, ids }: { tableName: NamedTable; ids: string[] }) {
      const user = open()
      const sql = `delete from ${user.table(tableName)} where messagekey = ?`
      await write(user, ids.length ? [{ sql, many: ids.map(id => [id]) }] : [])
    },

    async queryItems<Name extends NamedTable>({
      tableName,
      where = '',
      args = [],
      limitNum = 0,
      disableOrderBy = false,
    }: {
      tableName: Name
      where?: string
      args?: any[]
      limitNum?: number
      disableOrderBy?: boolean
    }) {
      const user = open()
      const rows = condition(where, args)
      // A limit of 0 is bound as -1, which SQLite takes as no limit.
      const order = (!disableOrderBy && orders[tableName]) || ''
      return rowsOf(
        await user.query<Row<Name>>(`select * from ${user.table(tableName)} where ${rows.where} ${order} limit ?`, [
          ...rows.args,
          limitNum || -1,
        ]),
      )
    },

    async queryItemsbykey<Name extends NamedTable>({
      tableName,
      key,
      keyvalue,
    }: {
      tableName: Name
      key: string
      keyvalue: string | number
    }) {
      const user = open()
      // A column name cannot be bound, so `key` goes into the SQL as text and must be one of the
      // table's own columns. The value is bound as text; SQLite converts it when the column is an
      // INTEGER one.
      if (!hasColumn(tableName, key)) throw new Error(`Table ${tableName} has no column ${key}`)
      return rowsOf(
        await user.query<Row<Name>>(`select * from ${user.table(tableName)} where ${key} = ?`, [String(keyvalue)]),
      )
    },
  }
}
