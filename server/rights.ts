import type { Operation } from '@/api/operation'
import { texts } from './arguments'
import type { Database } from './database'

/** Which roles of its caller an operation acts as, by the marks of its row. */
interface Acting {
  keys: string[]
  /** `one`: the other key may name a stranger. */
  mark: 'as' | 'as?' | 'one'
  /** The keys of what others will read. */
  says: string[]
}

const acts = ['as', 'as?', 'one']
const marks = [...acts, 'to', 'says', 'note']

/** Names of keys that hold words or pictures of a user. */
const saying =
  /(content|text|wording|name|desc|declaration|bless|signature|reason|imgs|title|topics?|remark|keywords?)$/i

/** The server stops here for a row that leaves open whose role a key names, or who reads what it holds. */
export function actingOf({ verb, path, words, options }: Operation): Acting {
  const fields = words.split(' ').map(word => {
    const [key = '', mark = ''] = word.split(':').reverse()
    return { key, mark }
  })
  for (const { key, mark } of fields) {
    if (mark ? !marks.includes(mark) : /userRole/i.test(key)) {
      throw new Error(`${verb} ${path}: is "${key}" the caller's own role (as:) or another one (to:)?`)
    }
    if (!mark && saying.test(key) && verb === 'POST' && !options.open) {
      throw new Error(`${verb} ${path}: do others read "${key}" (says:) or nobody else (note:)?`)
    }
  }
  for (const [key, source] of Object.entries(options.fill ?? {})) {
    const isNamed = fields.some(field => field.key === key)
    if (source !== 'user' && !isNamed) fields.push({ key, mark: source === 'role' ? 'as' : 'as?' })
  }
  const acting = fields.filter(({ mark }) => acts.includes(mark))
  if (acting.length > 1 && acting.some(({ mark }) => mark !== 'one')) {
    throw new Error(`${verb} ${path} acts as ${acting.map(({ key }) => key).join(' and ')}: only one of them can act`)
  }
  return {
    keys: acting.map(({ key }) => key),
    mark: (acting[0]?.mark ?? 'as?') as Acting['mark'],
    says: fields.flatMap(({ key, mark }) => (mark === 'says' ? key : [])),
  }
}

/** The account's own roles among those that act; `isGood` when they are all that the row asks for. */
export function ownActing(
  database: Database,
  userId: string,
  { keys, mark }: Omit<Acting, 'says'>,
  args: Record<string, unknown>,
) {
  const named = keys.flatMap(key => texts([args[key]].flat()).map(value => ({ key, value })))
  const own = named.flatMap(
    ({ key, value }) =>
      database.one<{ id: string }>(
        `select id from userRoles where userId = ? and ${key === 'pid' ? 'pid' : 'id'} = ?`,
        userId,
        value,
      )?.id ?? [],
  )
  const isGood = mark === 'one' ? own.length > 0 : own.length === named.length && (own.length > 0 || mark === 'as?')
  return { own, isGood }
}
