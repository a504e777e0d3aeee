import { shallowRef } from 'vue'

/** Where the dialogs lie that are open, by their ids. No dialog follows it: one that has its place keeps it. */
const levels = new Map<string, number>()
const LOWEST = 2000
export const isAnyOpen = shallowRef(false)

/** Above whatever is open already, where `wanted` says less. */
export function openDialog(id: string, wanted = LOWEST) {
  levels.delete(id)
  const level = Math.max(wanted, ...[...levels.values()].map(level => level + 1))
  levels.set(id, level)
  isAnyOpen.value = true
  return level
}

export function closeDialog(id: string) {
  levels.delete(id)
  isAnyOpen.value = levels.size > 0
}
