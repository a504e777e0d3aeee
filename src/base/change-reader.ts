/**
 * Keeps a view in step with its source. Readings follow each other: what changes during one is read together after it,
 * so that the last reading is the newest. Callers give the ids that have changed, or none when anything may have; the
 * call resolves once these were read.
 */
export function createChangeReader(read: (ids?: string[]) => Promise<void>) {
  let changed = new Set<string>()
  let isAnything = false
  let reading: Promise<void> | undefined

  async function readOn() {
    while (isAnything || changed.size) {
      const ids = isAnything ? undefined : [...changed]
      isAnything = false
      changed = new Set()
      await read(ids).catch(() => {}) // the view stays as it was
    }
    reading = undefined
  }

  return (ids?: string[]): Promise<void> => {
    if (!ids) isAnything = true
    ids?.forEach(id => changed.add(id))
    if (!isAnything && !changed.size) return reading ?? Promise.resolve()
    return (reading ??= readOn())
  }
}
