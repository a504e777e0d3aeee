import { ref } from 'vue'
import { storage } from '@/host/storage'

interface Entry {
  /** When it was made, in ms. */
  id: number
  name: string
}

const KEY = 'search_group_history'
const LONGEST = 4

/** What was searched last comes first; a repeated keyword only moves. */
export function withKeyword(history: Entry[], name: string, now = Date.now()) {
  const known = history.find(entry => entry.name === name)
  return [known ?? { id: now, name }, ...history.filter(entry => entry !== known)].slice(0, LONGEST)
}

/** The last searches for groups, kept on the device. */
export function useSearchHistory() {
  const history = ref(storage.list<Entry>(KEY))

  function keep(entries: Entry[]) {
    history.value = entries
    storage.set(KEY, entries)
  }

  return {
    history,
    remember: (name: string) => keep(withKeyword(history.value, name)),
    forget: (id: number) => keep(history.value.filter(entry => entry.id !== id)),
  }
}
