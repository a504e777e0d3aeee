import type { HandOvers } from '@/base/hand-overs'
import { storage } from './storage'

type Name = keyof HandOvers

/** The other names of the storage have no such types, so these are out of its reach. */
const asStored = (name: Name): string => name

/** What pages leave for one another, past reloads and restarts. */
export const handOver = {
  leave<K extends Name>(name: K, value: HandOvers[K]) {
    storage.set(asStored(name), value)
  },

  /** It stays for the next reader. */
  read<K extends Name>(name: K): HandOvers[K] | undefined {
    const value = storage.get(asStored(name))
    return value === '' || value === null ? undefined : value
  },

  /** It is there once. */
  take<K extends Name>(name: K) {
    const value = handOver.read(name)
    storage.remove(asStored(name))
    return value
  },
}
