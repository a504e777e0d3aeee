import type { StoredValues } from '@/base/storage-keys'
import { isOwnName, ownName } from './phone'

/** What the browser did not take, because its storage is full or refused: it lasts as long as the page. */
const notKept = new Map<string, string>()

/** Some browsers refuse the very access to their storage. */
function attempt<Result>(work: () => Result) {
  try {
    return work()
  } catch {
    return undefined
  }
}

/** Values kept on the device: JSON, synchronous, copied in and out. */
export const storage = {
  /** A missing key gives "". */
  get<K extends keyof StoredValues & string>(key: K): StoredValues[K] | '' {
    const name = ownName(key)
    const text = notKept.get(name) ?? attempt(() => localStorage.getItem(name))
    if (text == null) return ''
    try {
      return JSON.parse(text)
    } catch {
      console.warn(`Stored value "${key}" is damaged`)
      return ''
    }
  },

  /** The stored list. An older app may have kept something else under the key: then it is empty, as a missing one is. */
  list<Entry>(key: keyof StoredValues & string): Entry[] {
    const value: unknown = storage.get(key)
    return Array.isArray(value) ? value : []
  },

  /** The same for a record. */
  record<Entry = any>(key: keyof StoredValues & string): Record<string, Entry> {
    const value: unknown = storage.get(key)
    return typeof value === 'object' && value && !Array.isArray(value) ? (value as Record<string, Entry>) : {}
  },

  set<K extends keyof StoredValues & string>(key: K, value: StoredValues[K]) {
    if (value === undefined) return storage.remove(key)
    const name = ownName(key)
    const text = JSON.stringify(value)
    try {
      localStorage.setItem(name, text)
      notKept.delete(name)
    } catch (error) {
      notKept.set(name, text)
      console.error(`"${key}" was not stored`, error)
    }
  },

  remove(key: keyof StoredValues & string) {
    const name = ownName(key)
    notKept.delete(name)
    attempt(() => localStorage.removeItem(name))
  },

  clear() {
    const names = [...notKept.keys(), ...(attempt(() => Object.keys(localStorage)) ?? [])]
    for (const name of names.filter(isOwnName)) {
      notKept.delete(name)
      attempt(() => localStorage.removeItem(name))
    }
  },
}

export const storedTheme = () => (storage.get('theme') === 'dark' ? 'dark' : 'light')
