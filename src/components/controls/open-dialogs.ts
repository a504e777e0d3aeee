/** Where the dialogs lie that are open, by their ids. No dialog follows it: one that has its place keeps it. */
const levels = new Map<string, number>()
const LOWEST = 2000

/** Above whatever is open already, where `wanted` says less. */
export function openDialog(id: string, wanted = LOWEST) {
  levels.delete(id)
  const level = Math.max(wanted, ...[...levels.values()].map(level => level + 1))
  levels.set(id, level)
  return level
}

export const closeDialog = (id: string) => void levels.delete(id)
