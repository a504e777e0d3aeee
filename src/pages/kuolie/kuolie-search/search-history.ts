import { ref } from 'vue'
import { session } from '@/api/session'
import { ownKey } from '@/base/storage-keys'
import { storage } from '@/host/storage'

interface Entry {
  /** When it was made, in ms. */
  id: number
  name: string
}

const LONGEST = 4

/** What was searched last comes first; a repeated keyword only moves. */
export function withKeyword(history: Entry[], name: string, now = Date.now()) {
  const known = history.find(entry => entry.name === name)
  return [known ?? { id: now, name }, ...history.filter(entry => entry !== known)].slice(0, LONGEST)
}

/** The last searches for groups, kept on the device. */
export function useSearchHistory() {
  const key = ownKey`search_group_history_${session.userId()}`
  const history = ref(storage.list<Entry>(key))

  function keep(entries: Entry[]) {
    history.value = entries
    storage.set(key, entries)
  }

  return {
    history,
    remember: (name: string) => keep(withKeyword(history.value, name)),
    forget: (id: number) => keep(history.value.filter(entry => entry.id !== id)),
  }
}
