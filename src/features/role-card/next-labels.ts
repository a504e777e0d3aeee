import type { RoleLabel } from '@/api/records/role'

const SHOWN = 20

function shuffled<T>(list: T[]) {
  const copy = [...list]
  for (let last = copy.length - 1; last > 0; last--) {
    const other = Math.floor(Math.random() * (last + 1))
    ;[copy[last], copy[other]] = [copy[other]!, copy[last]!]
  }
  return copy
}

/** The next labels to choose from, in any order: none of those on show while there are enough others. */
export function nextLabels(all: RoleLabel[], shown: RoleLabel[]) {
  if (!all.length) return shown
  const ids = new Set(shown.map(({ id }) => id))
  const others = all.filter(({ id }) => !ids.has(id))
  return shuffled(others.length < SHOWN ? all : others).slice(0, SHOWN)
}
