/** Values for a page; they go in raw. */
export type Values = Record<string, unknown>
/** What a page reads: text only. Numbers and flags arrive as text, records as JSON text. */
export type Query = Record<string, string>

declare const holds: unique symbol
/** The JSON text of a record, for `readQuery`. */
export type Json<T> = string & { readonly [holds]?: T }
/** The JSON text of a list, for `readQueryList`. */
export type JsonList<Entry> = string & { readonly [holds]?: { entry: Entry } }
/** What a value has become on its way to the page. */
export type Arrived<Value> = Value extends string
  ? Value
  : Value extends number | boolean
    ? `${Value}`
    : Value extends (infer Entry)[]
      ? JsonList<Entry>
      : Value extends object
        ? Json<Value>
        : never

const asText = (value: unknown) => (typeof value === 'object' ? JSON.stringify(value) : String(value))

function decode(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** The one place that encodes. A query that the url brings along stays as it is; absent values are left out. */
export function addQuery(url: string, values: Values = {}) {
  const pairs = Object.entries(values)
    .filter(([, value]) => value !== undefined && value !== null)
    .map(([key, value]) => `${encodeURIComponent(key)}=${encodeURIComponent(asText(value))}`)
  return pairs.length ? url + (url.includes('?') ? '&' : '?') + pairs.join('&') : url
}

/** The one place that decodes. A value that does not decode stays as it is. */
export function splitUrl(url: string): { path: string; query: Query } {
  const [, path = '', search = ''] = /^\/?([^?]*)\??(.*)$/s.exec(url)!
  const pairs = search.split('&').filter(Boolean)
  return {
    path,
    query: Object.fromEntries(
      pairs.map(pair => {
        const [, key = '', value = ''] = /^([^=]*)=?(.*)$/s.exec(pair)!
        return [decode(key), decode(value)]
      }),
    ),
  }
}

function parse(text = ''): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

/** A record that came as a query value; empty when it is missing or broken. */
export function readQuery<T extends object>(text: Json<T> | undefined): Partial<T> {
  const value = parse(text)
  return typeof value === 'object' && value ? value : {}
}

/** A list that came as a query value; empty when it is missing or broken. */
export function readQueryList<Entry>(text: JsonList<Entry> | undefined): Entry[] {
  const value = parse(text)
  return Array.isArray(value) ? value : []
}
