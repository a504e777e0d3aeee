import { shallowReactive, watch } from 'vue'

/** Where the dialogs lie that are open, by their ids. */
const levels = shallowReactive(new Map<string, number>())
const LOWEST = 2000

/** Above whatever is open already, where `wanted` says less. */
export function openDialog(id: string, wanted = LOWEST) {
  levels.delete(id)
  const level = Math.max(wanted, ...[...levels.values()].map(level => level + 1))
  levels.set(id, level)
  return level
}

export const closeDialog = (id: string) => void levels.delete(id)

/** For what may disturb nobody: resolves once no dialog is open. */
export const whenAllClosed = () =>
  new Promise<void>(resolve => {
    const check = () => {
      if (levels.size) return
      resolve()
      stop()
    }
    const stop = watch(() => levels.size, check)
    check()
  })
