import type { StoredValues } from '@/base/storage-keys'
import { isOwnName, ownName } from './phone'

/** Values kept on the device: JSON, synchronous, copied in and out. */
export const storage = {
  /** A missing key gives "". */
  get<K extends keyof StoredValues & string>(key: K): StoredValues[K] | '' {
    const text = localStorage.getItem(ownName(key))
    if (text === null) return ''
    try {
      return JSON.parse(text)
    } catch {
      console.warn(`Stored value "${key}" is damaged`)
      return ''
    }
  },

  /** A failing write (the storage is full or locked) is logged: no page can mend it. */
  set<K extends keyof StoredValues & string>(key: K, value: StoredValues[K]) {
    if (value === undefined) return storage.remove(key)
    try {
      localStorage.setItem(ownName(key), JSON.stringify(value))
    } catch (error) {
      console.error(`"${key}" was not stored`, error)
    }
  },

  remove(key: keyof StoredValues & string) {
    localStorage.removeItem(ownName(key))
  },

  clear() {
    Object.keys(localStorage)
      .filter(isOwnName)
      .forEach(name => localStorage.removeItem(name))
  },
}
