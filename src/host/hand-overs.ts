import type { HandOvers } from '@/base/hand-overs'
import type { OwnKey } from '@/base/storage-keys'
import { storage } from './storage'

type Name = keyof HandOvers

/** A sign-out takes them all away. */
const asStored = (name: Name) => name as string as OwnKey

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
