/** The `z-index` of each open dialog, by its id. Not reactive: an open dialog keeps its place. */
const levels = new Map<string, number>()
const LOWEST = 2000

/** Answers the `z-index` for a dialog that opens: `wanted`, or more where that isn't above all open ones. */
export function openDialog(id: string, wanted = LOWEST) {
  levels.delete(id)
  const level = Math.max(wanted, ...[...levels.values()].map(level => level + 1))
  levels.set(id, level)
  return level
}

export const closeDialog = (id: string) => void levels.delete(id)
