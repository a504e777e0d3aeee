import { session } from './session'

/**
 * How an operation's acting role is filled in from the signed-in user:
 * - `current`: the current role, whatever the caller gives
 * - `callerFirst`: the caller's value, else the current role
 * - `currentOrAccount`: the current role, else the account's role, else empty
 * - `caller`: the caller names it; the row only says which key it is
 */
export type RoleFill = 'current' | 'callerFirst' | 'currentOrAccount' | 'caller'

interface Options<Key extends string> {
  /** Values sent when the caller leaves the key unset. */
  defaults?: Partial<Record<Key, unknown>>
  /** The key that holds the acting role. The back end checks that this role belongs to the caller's account. */
  role?: { key: string; fill: RoleFill }
  /** The key filled with the signed-in account's id. */
  user?: string
}

/** One operation of the back end. The client makes a method of it, the local back end a route. */
export class Operation<Key extends string = string, Data = any> {
  declare readonly data: Data

  constructor(
    readonly verb: 'GET' | 'POST',
    readonly path: string,
    /** The keys that are sent; `object`: the caller's object, whole. */
    readonly keys: readonly Key[] | 'object',
    readonly options: Options<Key>,
  ) {}

  /** Gives the type of the reply's `data`. */
  reply<T>() {
    return this as unknown as Operation<Key, T>
  }
}

type Keys<Key extends string> = readonly Key[] | 'object'

export const get = <const Key extends string = never>(path: string, keys: Keys<Key> = [], options: Options<Key> = {}) =>
  new Operation<Key>('GET', path, keys, options)

export const post = <const Key extends string = never>(
  path: string,
  keys: Keys<Key> = [],
  options: Options<Key> = {},
) => new Operation<Key>('POST', path, keys, options)

export interface Reply<Data = any> {
  code: number
  message: string
  data: Data
  /** The role that was asked for is hidden or deleted (code 1009). */
  isHideRole?: boolean
}

/** A numbered page: the first is page 1. */
export interface Page<Item> {
  dataList: Item[]
  totalNum: number
  hasMore?: 0 | 1
}

/** A page by cursor: `lastSortKey` is empty for the first. */
export interface CursorPage<Item> {
  dataList: Item[]
  extData: { lastSortKey: string; hasMore: 0 | 1 }
}

export type Arguments<Row> =
  Row extends Operation<infer Key, any>
    ? [Key] extends [never]
      ? Record<string, unknown>
      : { [K in Key]?: unknown }
    : never

export type Method<Row> =
  Row extends Operation<any, infer Data> ? (args?: Arguments<Row>) => Promise<Reply<Data>> : never

export type Methods<Rows> = { [Name in keyof Rows]: Method<Rows[Name]> }

/** The parameters that an operation sends: its own keys only, unset ones left out. */
export function parametersOf({ keys, options }: Operation, args: Record<string, unknown> = {}) {
  const sent: Record<string, unknown> = {}
  for (const key of keys === 'object' ? Object.keys(args) : keys) {
    const value = args[key] === undefined ? (options.defaults as Record<string, unknown>)?.[key] : args[key]
    if (value !== undefined) sent[key] = value
  }
  if (options.user) sent[options.user] = session.userId()
  if (options.role) {
    const { key, fill } = options.role
    if (fill === 'current') sent[key] = session.roleId()
    else if (fill === 'callerFirst') sent[key] = args[key] || session.roleId()
    else if (fill === 'currentOrAccount') sent[key] = session.roleId() || session.accountRoleId() || ''
    else if (args[key] !== undefined) sent[key] = args[key]
  }
  return sent
}
