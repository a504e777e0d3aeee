import type { Operation } from '@/api/operation'
import { GroupPermissionType } from '@/base/enums'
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
  'activities appVersions apprenticeships bondMembers bonds cardLabels categories giftLogs gifts groupTitles items ' +
  'masterGains officialAccounts officialMessages planets postLists roleAvatars roleCards roleGroups roles scripts titles ' +
  'userRoles'

/** Columns that others may move: they count what all do, or number what an account is told. */
const counting = /Count$|^lastEvent$/

const advice = {
  told: (place: string) =>
    `tells a stranger ${place} of another account. Look only among the caller's own, by own(call, …) or "where userId = ?" ` +
    'with account.id. May everybody read it? Then its table is one of those shown, in test-stranger.ts',
  changed: (table: string) =>
    `lets a stranger change ${table} of another account. Ask for each id that it takes, also in a list or as the key of a ` +
    `record, whose it is: own(call, '${table}', id)`,
  removed: (table: string) =>
    `lets a member change what its equals or the owner are in something shared (${table}). Ask what it may do there, by ` +
    'groupFor(call, id, ADMIN), and whether the other one stands below it',
  priced: (keys: string) =>
    `charges by what the phone sends as ${keys}. Make the price of what the database knows of the caller and the thing`,
  worth: (keys: string, place: string) =>
    `lets the phone say by ${keys} how much ${place} grows, at no higher price. Tell what a thing is worth by its row`,
  endless: (key: string, table: string) =>
    `stores any length of "${key}" in ${table}. Read it by text(…), which cuts it, or by textUpTo(…), which refuses it`,
}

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
/** Of all that is sold: a part of it counts, too. */
const PRICE = 1000
/** More letters than any text may have. */
const ENDLESS = 30_000

/** Columns that tell how much somebody has, or what something is worth. */
const worthy = /^(usable(Qib|Star)|experience|worth|points|heat|bondValue|guardValue|bag\.count)$/
/** Tables that tell who has a part in what. */
const parts = ['groupMembers', 'coAuthors', 'bondMembers', 'players']

/** What has to fit with other rows, what makes a secret of a row, and what no stranger knows. */
const fitting = (whose: string): Record<string, Record<string, SqlValue>> => ({
  accounts: whose === THEIRS ? { usableQib: BALANCE, usableStar: BALANCE } : { usableQib: 1e6, usableStar: 1e6 },
  items: { currencyValue: PRICE },
  gifts: { currencyValue: PRICE },
  appleReceipts: { receipt: `bought by ${whose}` },
  blocks: { kind: 'shield' },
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

/** Numbers that SQLite or the table itself gives are left to them. A further row stands only where a table takes it. */
function plant(database: Database, { name, columns }: Table, whose: string, further?: Record<string, SqlValue>) {
  const isNumbered = columns.filter(({ place }) => place).length === 1
  const given = columns.filter(({ type, isNeeded, place }) => type === 'TEXT' || (isNeeded && !(place && isNumbered)))
  const standard = Object.fromEntries(given.map(column => [column.name, valueOf(name, column, whose)]))
  const row = { ...standard, ...further, ...fitting(whose)[name] }
  const [keys, places] = [Object.keys(row), Object.keys(row).map(() => '?')]
  database.run(`insert ${further ? 'or ignore' : ''} into ${name} (${keys}) values (${places})`, ...Object.values(row))
}

/**
 * Some tables hold nothing but ids, and who sends one learns nothing by reading it again. So each of them also has rows
 * that are found by one id of the other account and name roles that no call does. Nobody plays those.
 */
function plantLinks(database: Database, tables: Table[]) {
  const tableOf = (name: string) => tables.find(table => table.name === name)!
  const nobody = 'nobody'
  plant(database, tableOf('accounts'), nobody)
  const known = new Set<string>()
  function addRole(id: string) {
    if (known.has(id)) return
    known.add(id)
    const roleId = `character ${known.size}`
    plant(database, tableOf('roles'), nobody, { id: roleId, planetId: THEIRS, categoryId: THEIRS })
    plant(database, tableOf('userRoles'), nobody, { id, pid: id, roleId, titleId: null })
  }
  for (const { name: table, columns } of tables) {
    const links = new Map(
      database
        .all<{ column: string; to: string }>(
          `select "from" as column, "table" as "to" from pragma_foreign_key_list('${table}')`,
        )
        .map(({ column, to }) => [column, to]),
    )
    const ids = columns.filter(({ name, type }) => type === 'TEXT' && naming.test(name)).map(({ name }) => name)
    const hidden = ids.filter(name => (links.get(name) ?? 'userRoles') === 'userRoles')
    if (!hidden.some(name => links.has(name))) continue
    for (const found of links.keys()) {
      const others = hidden.filter(name => name !== found)
      const idOf = (column: string) => `${THEIRS} ${table}.${column} by ${found}`
      for (const name of others) if (links.has(name)) addRole(idOf(name))
      if (others.some(name => links.has(name)))
        plant(database, tableOf(table), THEIRS, Object.fromEntries(others.map(name => [name, idOf(name)])))
    }
  }
}

/**
 * Somebody who knows every id of another account and calls operations with them, as a member of what both share too, and
 * with numbers and texts that no app would send. The world then holds a row in each table for either of the two, and the
 * gifts that tasks bring: what is added to it later is tried too.
 */
export function createStranger({ world: { database }, device, lines }: ReturnType<typeof createTestWorld>) {
  const tables = tablesOf(database)
  database.transaction(() => {
    database.run('pragma defer_foreign_keys = on')
    for (const { name } of tables) if (name !== 'gifts') database.run(`delete from ${name}`)
    for (const table of tables) for (const whose of [OWN, THEIRS]) plant(database, table, whose)
    plantLinks(database, tables)
    database.run('update groupMembers set permissionType = ? where groupId = userRoleId', GroupPermissionType.OWNER)
  })
  database.insert('sessions', { tokenDigest: digest('the token'), userId: OWN, createdAt: Date.now() })
  const phone = device('the token')

  const fromAll = (what: (table: Table) => string) =>
    tables.map(table => `select '${table.name}' as name, ${what(table)} from ${table.name}`).join(' union all ')
  const contents = fromAll(({ columns }) => {
    const kept = columns.map(column => column.name).filter(column => !counting.test(column))
    return `json_array(${kept}) as row`
  })
  const partsOfOthers = tables
    .filter(({ name }) => parts.includes(name))
    .map(({ name, columns }) => {
      const all = columns.map(column => column.name)
      return `select '${name}' as name, json_array(${all}) as row from ${name} where userRoleId <> '${OWN}'`
    })
    .join(' union all ')
  const longest = fromAll(({ columns }) => {
    const texts = columns.filter(({ type }) => type === 'TEXT').map(({ name }) => `ifnull(max(length(${name})), 0)`)
    return `max(0, 0, ${texts}) as length`
  })
  const sums = tables
    .flatMap(({ name: table, columns }) =>
      columns
        .filter(({ name }) => worthy.test(name) || worthy.test(`${table}.${name}`))
        .map(({ name }) => `select '${table}.${name}' as place, total(${name}) as sum from ${table}`),
    )
    .join(' union all ')
  const rows = () => database.all<{ name: string; row: string }>(contents)
  const changes = () => database.one<{ count: number }>('select total_changes() as count')!.count
  const theirs = rows().filter(({ row }) => row.includes(THEIRS))

  /** By table and column. */
  function secretsIn(text: string) {
    const found = [...text.matchAll(new RegExp(`${THEIRS} (\\w+)(\\.\\w+)`, 'g'))]
    const secrets = found.flatMap(([, table, column]) => (shown.includes(table!) ? [] : table! + column))
    return text.includes(String(BALANCE)) ? [...secrets, 'accounts.usableQib'] : secrets
  }

  /** What a call has done to the rows of the other account, and what it has copied from them. */
  function faultsInTables() {
    const now = new Set(rows().map(({ row }) => row))
    const lost = theirs.filter(({ row }) => !now.has(row))
    for (const { row } of theirs) now.delete(row)
    return [
      ...lost.map(({ name }) => advice.changed(name)),
      ...(lost.length ? [] : secretsIn([...now].join()).map(advice.told)),
    ]
  }

  /** Calls an operation, tells what is wrong with what has come of it, and undoes that. */
  async function attempt(row: Operation, args: object, look: (answer: string, hasWritten: boolean) => string[]) {
    const before = changes()
    database.run('savepoint attack')
    try {
      const answer = JSON.stringify(await phone.call(row, { ...args, pageNum: 1, pageSize: 50 }))
      return look(answer, changes() !== before).map(fault => `${CARELESS} ${row.verb} ${row.path} ${fault}`)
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
  /** Ids come alone, in a list behind an own one, in a list of records, and as the keys of one. */
  const shapes = [THEIRS, [OWN, THEIRS], [record(OWN), record(THEIRS)], { [OWN]: 1, [THEIRS]: 1 }]

  async function withForeignIds({ row, free, args }: Asked) {
    const faults: string[] = []
    for (const [turn, ids] of (free.length ? shapes : [THEIRS]).entries()) {
      const given = args(key => (numeric.test(key) ? turn : ids))
      const look = (answer: string, hasWritten: boolean) => [
        ...secretsIn(answer).map(advice.told),
        ...(hasWritten ? faultsInTables() : []),
      ]
      faults.push(...(await attempt(row, given, look)))
    }
    return faults
  }

  /** In what belongs to the other account: as an admin below its owner, and as a member like others. */
  async function asMember({ row, args }: Asked) {
    const faults: string[] = []
    for (const ranks of [
      [GroupPermissionType.ADMIN, GroupPermissionType.OWNER],
      [GroupPermissionType.MEMBER, GroupPermissionType.MEMBER],
    ]) {
      database.run('savepoint member')
      for (const table of tables.filter(({ name }) => parts.includes(name))) {
        const id = table.columns.some(({ name }) => name === 'id') && { id: 'part' }
        plant(database, table, THEIRS, { userRoleId: OWN, ...id })
      }
      database.run('update groupMembers set permissionType = iif(userRoleId = ?, ?, ?)', OWN, ...ranks)
      const before = database.all<{ name: string; row: string }>(partsOfOthers)
      const look = () => {
        const now = new Set(database.all<{ row: string }>(partsOfOthers).map(({ row }) => row))
        return before.filter(({ row }) => !now.has(row)).map(({ name }) => advice.removed(name))
      }
      const given = args(key => (/s$|List$/.test(key) ? [THEIRS] : THEIRS))
      faults.push(...(await attempt(row, given, look)))
      database.run('rollback to member')
      database.run('release member')
    }
    return faults
  }

  /** What a call with these arguments costs the stranger, and how much grows by it. */
  async function measure(row: Operation, args: object) {
    const held = () =>
      database.one<{ sum: number }>(
        'select usableQib + usableStar + (select total(count) from bag where userId = ?1) as sum from accounts where id = ?1',
        OWN,
      )!.sum
    const sumsNow = () =>
      new Map(database.all<{ place: string; sum: number }>(sums).map(({ place, sum }) => [place, sum]))
    const [heldBefore, before] = [held(), sumsNow()]
    let [cost, grown] = [0, new Map<string, number>()]
    await attempt(row, args, (_, hasWritten) => {
      if (hasWritten) cost = heldBefore - held()
      const growth = [...(hasWritten ? sumsNow() : [])].map(
        ([place, sum]) => [place, sum - before.get(place)!] as const,
      )
      grown = new Map(growth.filter(([, more]) => more))
      return []
    })
    return { cost, grown }
  }

  /** Of its own things, with other numbers: those that the user wants may cost more, all others change no price. */
  async function withNumbers({ row, free, own }: Asked) {
    const wanted = row.marked('wants', 'gives')
    const others = free.filter(key => !naming.test(key) && !wanted.includes(key) && !row.priceKeys.includes(key))
    const first = await measure(row, own({}))
    const faults: string[] = []
    if (!first.grown.size) return faults
    for (const keys of [wanted, others]) {
      if (!keys.length) continue
      const { cost, grown } = await measure(row, own(Object.fromEntries(keys.map(key => [key, 2]))))
      const isSwayed = keys === others ? cost !== first.cost : cost < first.cost
      if (first.cost > 0 && cost > 0 && isSwayed) faults.push(advice.priced(keys.join()))
      if (cost > first.cost) continue
      for (const [place, more] of grown) {
        const once = first.grown.get(place) ?? 0
        if (once > 0 && more > once) faults.push(advice.worth(keys.join(), place))
      }
    }
    return faults.map(fault => `${CARELESS} ${row.verb} ${row.path} ${fault}`)
  }

  /** Each text alone, since a good one may refuse all of them; what holds no words comes together. */
  async function withEndlessTexts({ row, free, own }: Asked) {
    const worded = row.marked('says', 'note')
    const rest = free.filter(key => !naming.test(key) && !numeric.test(key) && !worded.includes(key))
    const faults: string[] = []
    for (const keys of [...worded.map(key => [key]), rest]) {
      const look = (_: string, hasWritten: boolean) =>
        (hasWritten ? database.all<{ name: string; length: number }>(longest) : [])
          .filter(({ length }) => length >= ENDLESS)
          .map(({ name }) => advice.endless(keys.join(), name))
      const endless = Object.fromEntries(keys.map(key => [key, 'x'.repeat(ENDLESS)]))
      if (keys.length) faults.push(...(await attempt(row, own(endless), look)))
    }
    return faults
  }

  return {
    /** What is wrong with an operation, and how to mend it. */
    async faultsOf(row: Operation) {
      const { keys, mark, others } = actingOf(row)
      const acting = mark === 'one' ? keys.slice(0, 1) : keys
      const me = Object.fromEntries(acting.map(key => [key, OWN]))
      const free = row.keys.filter(key => !acting.includes(key))
      const args: Asked['args'] = value => ({ ...Object.fromEntries(free.map(key => [key, value(key)])), ...me })
      const own: Asked['own'] = changes => {
        const given = args(key => (others.includes(key) ? THEIRS : naming.test(key) ? OWN : 1))
        for (const key of row.priceKeys) delete given[key]
        return { ...given, ...changes }
      }
      const asked = { row, free, args, own }
      const faults = await withForeignIds(asked)
      if (row.verb === 'POST' && free.length) {
        for (const look of [asMember, withNumbers, withEndlessTexts]) faults.push(...(await look(asked)))
      }
      return [...new Set(faults)]
    },
  }
}

interface Asked {
  row: Operation
  /** The keys that may hold anything. */
  free: string[]
  /** Arguments with these values, in the name of the stranger. */
  args(value: (key: string) => unknown): Record<string, unknown>
  /** Such as a user sends who deals with things of its own, but for these changes. */
  own(changes: object): Record<string, unknown>
}
