/**
 * Where a value comes from that the client fills in itself at the moment of the call:
 * - `user`: the signed-in account's id
 * - `role`: the current role's id, whatever the caller gives
 * - `callerOrRole`: the caller's value, else the current role's id
 * - `roleOrAccount`: the current role's id, else that of the account's role, else empty
 */
export type Source = 'user' | 'role' | 'callerOrRole' | 'roleOrAccount'

interface Options<Key extends string> {
  /** Values sent when the caller leaves the key unset. */
  defaults?: { [K in Key]?: unknown }
  /** Values sent always. */
  fixed?: Record<string, unknown>
  fill?: Record<string, Source>
  /** The key of the role that acts, where the usual names do not tell; null: none does. */
  actingRole?: string | null
  /**
   * A purchase, or whatever else must not happen twice: every call carries a `requestId`, and a repeat of one whose
   * answer was lost gets that answer.
   */
  once?: boolean
}

/** The words of a text; "*" stands for any. */
type Words<Text extends string> = Text extends '*'
  ? string
  : Text extends ''
    ? never
    : Text extends `${infer First} ${infer Rest}`
      ? First | Words<Rest>
      : Text

/** One operation of the back end. The client makes a method of it, the local back end a route. */
export class Operation<Key extends string = string, Data = any> {
  declare readonly data: Data

  constructor(
    readonly verb: 'GET' | 'POST',
    readonly path: string,
    readonly keys: readonly Key[],
    readonly options: Options<Key>,
  ) {}

  /** Gives the type of the reply's `data`. */
  reply<T>() {
    return this as unknown as Operation<Key, T>
  }
}

const rowOf =
  (verb: 'GET' | 'POST') =>
  /** `keys`: what callers may give, with blanks between; "*": anything. What they give besides is not sent. */
  <const Keys extends string = ''>(path: string, keys?: Keys, options: Options<Words<Keys>> = {}) =>
    new Operation<Words<Keys>>(verb, path, (keys ? keys.split(' ') : []) as Words<Keys>[], options)

export const get = rowOf('GET')
export const post = rowOf('POST')

const actingRoleKeys = [
  'myUserRoleId',
  'handlerUserRoleId',
  'handleUserRoleId',
  'userRoleIdFrom',
  'userRoleFromId',
  'fromUserRoleId',
  'userRoleId',
]

/** The key that names the role in whose name the operation acts: it must belong to the caller's account. */
export function actingRoleKey({ keys, options }: Operation): string | null {
  if (options.actingRole !== undefined) return options.actingRole
  const sent = [...keys, ...Object.keys(options.fill ?? {})]
  return actingRoleKeys.find(key => sent.includes(key)) ?? null
}

export interface Reply<Data = any> {
  code: number
  message: string
  data: Data
  /** The role that was asked for is hidden or deleted (code 1009). */
  isHideRole?: boolean
  /** The login code itself: the local back end sends no text messages. */
  smsCode?: string
}
