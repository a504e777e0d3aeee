import type { Operation } from '@/api/operation'
import { genR2RSid } from '@/base/ids'
import { digest } from './accounts/accounts'
import type { Database, SqlValue } from './database'
import { CARELESS } from './handler'
import { actingOf } from './rights'
import { routes } from './routes'
import type { createTestWorld } from './test-device'

/** The one id of whatever belongs to an account, in every table: a call finds it, wherever its handler looks. */
const OWN = 'own'
const THEIRS = 'theirs'

/** Tables that everybody may read: what is nobody's own, and what its owner shows to all. */
const shown =
  'activities appVersions bonds cardLabels categories gifts groupTitles items masterGains officialAccounts ' +
  'officialMessages planets postLists roleAvatars roleCards roleGroups roles scripts titles userRoles'

/** Columns that others may move: they count what all do, or number what an account is told. */
const counting = /Count$|^lastEvent$/

const toldWrongly = (key: string, place: string) =>
  `${CARELESS} ${key} tells a stranger ${place} of another account. Look only among the caller's own, by own(call, …) or ` +
  `"where userId = ?" with account.id. May everybody read it? Then its table is one of those shown, in test-stranger.ts`
const changedWrongly = (key: string, table: string) =>
  `${CARELESS} ${key} lets a stranger change ${table} of another account. Ask for each id that it takes, also in a list, ` +
  `whose it is: own(call, '${table}', id)`

/** Names of keys and columns that hold the id of something or somebody. */
const naming =
  /^id$|(Id|ID|Ids|IdList)(From|To|A|B|\d)?$|^(pid|sender|receiver|session|conversation|inviter|invitee|describer|guesser|proposedBy|editor|createdBy|members)$/

/** Keys that are given a number, each time another one; any other may hold an id. */
const numeric = /(type|num|count|amount|price|level|status)$/i

interface Column {
  name: string
  type: string
  isNeeded: 0 | 1
  place: number
}

const BALANCE = 7_654_321
/** What has to fit with other rows, what makes a secret of a row, and what no stranger knows. */
const fitting = (whose: string): Record<string, Record<string, SqlValue>> => ({
  accounts: whose === THEIRS ? { usableQib: BALANCE, usableStar: BALANCE } : { usableQib: 1e6, usableStar: 1e6 },
  appleReceipts: { receipt: `bought by ${whose}` },
  chatLogins: { lastEvent: 1 },
  chatMessages: { session: genR2RSid([whose, whose]) },
  posts: { isPrivate: 1 },
})

/** Every text tells where it stands; all can be read as JSON, since some are. */
function valueOf(table: string, { name, type, place }: Column, whose: string): SqlValue {
  if (type !== 'TEXT') return /At$|^time$/.test(name) ? Date.now() : 1
  if (!place && !naming.test(name)) return JSON.stringify([`${whose} ${table}.${name}`])
  return /Ids$|List$/.test(name) ? JSON.stringify([whose]) : whose
}

const tablesOf = (database: Database) =>
  database
    .all<{ name: string }>(
      "select name from sqlite_master where type = 'table' and name not like 'sqlite%' and name <> 'migrations'",
    )
    .map(({ name }) => ({
      name,
      columns: database.all<Column>(
        `select name, upper(type) as type, "notnull" and dflt_value is null as isNeeded, pk as place
         from pragma_table_info('${name}')`,
      ),
    }))
type Table = ReturnType<typeof tablesOf>[number]

/** Numbers that SQLite or the table itself gives are left to them. */
function plant(database: Database, { name, columns }: Table, whose: string) {
  const isNumbered = columns.filter(({ place }) => place).length === 1
  const given = columns.filter(({ type, isNeeded, place }) => type === 'TEXT' || (isNeeded && !(place && isNumbered)))
  const row = Object.fromEntries(given.map(column => [column.name, valueOf(name, column, whose)]))
  database.insert(name, { ...row, ...fitting(whose)[name] })
}

/**
 * Somebody who knows every id of another account and calls operations with them. The world then holds one row in each
 * table for either of the two, and the gifts that tasks bring: what is added to it later is tried too.
 */
export function createStranger({ world: { database }, device, lines }: ReturnType<typeof createTestWorld>) {
  const tables = tablesOf(database)
  database.transaction(() => {
    database.run('pragma defer_foreign_keys = on')
    for (const { name } of tables) if (name !== 'gifts') database.run(`delete from ${name}`)
    for (const table of tables) for (const whose of [OWN, THEIRS]) plant(database, table, whose)
  })
  database.insert('sessions', { tokenDigest: digest('the token'), userId: OWN, createdAt: Date.now() })
  const phone = device('the token')

  const contents = tables.map(({ name, columns }) => {
    const kept = columns.map(column => column.name).filter(column => !counting.test(column))
    return `select '${name}' as name, json_array(${kept}) as row from ${name}`
  })
  const rows = () => database.all<{ name: string; row: string }>(contents.join(' union all '))
  const changes = () => database.one<{ count: number }>('select total_changes() as count')!.count
  const theirs = rows().filter(({ row }) => row.includes(THEIRS))

  /** By table and column. */
  function secretsIn(text: string) {
    const found = [...text.matchAll(new RegExp(`${THEIRS} (\\w+)(\\.\\w+)`, 'g'))]
    const secrets = found.flatMap(([, table, column]) => (shown.includes(table!) ? [] : table! + column))
    return text.includes(String(BALANCE)) ? [...secrets, 'accounts.usableQib'] : secrets
  }

  /** What a call has done to the rows of the other account, and what it has copied from them. */
  function faultsInTables(key: string) {
    const now = new Set(rows().map(({ row }) => row))
    const lost = theirs.filter(({ row }) => !now.has(row))
    for (const { row } of theirs) now.delete(row)
    return [
      ...lost.map(({ name }) => changedWrongly(key, name)),
      ...(lost.length ? [] : secretsIn([...now].join()).map(place => toldWrongly(key, place))),
    ]
  }

  async function call(row: Operation, args: Record<string, unknown>) {
    const key = `${row.verb} ${row.path}`
    const before = changes()
    database.run('savepoint attack')
    try {
      const told = secretsIn(JSON.stringify(await phone.call(row, args))).map(place => toldWrongly(key, place))
      return changes() === before ? told : [...told, ...faultsInTables(key)]
    } catch (error) {
      return [(error as Error).message]
    } finally {
      lines.length = 0
      database.run('rollback to attack')
      database.run('release attack')
    }
  }

  const names = new Set(routes.flatMap(({ row }) => row.keys as string[]).filter(key => naming.test(key)))
  const record = (id: string) => Object.fromEntries(['id', ...names].map(name => [name, id]))
  /** Ids come alone, in a list behind an own one, and in a list of records. */
  const shapes = [THEIRS, [OWN, THEIRS], [record(OWN), record(THEIRS)]]

  return {
    /** What is wrong with an operation, and how to mend it. */
    async faultsOf(row: Operation) {
      const { keys, mark } = actingOf(row)
      const acting = mark === 'one' ? keys.slice(0, 1) : keys
      const free = row.keys.filter(key => !acting.includes(key))
      const faults: string[] = []
      for (const [turn, ids] of (free.length ? shapes : [THEIRS]).entries()) {
        const given = free.map(key => [key, numeric.test(key) ? turn : ids])
        const args = Object.fromEntries([...given, ...acting.map(key => [key, OWN])])
        faults.push(...(await call(row, { ...args, pageNum: 1, pageSize: 50 })))
      }
      return [...new Set(faults)]
    },
  }
}
