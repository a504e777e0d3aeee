interface Options<Item, Rest extends unknown[]> {
  isOn: (item: Item) => boolean
  flip: (item: Item, ...rest: Rest) => void
  tell: (item: Item, isOn: boolean, ...rest: Rest) => Promise<unknown>
}

/**
 * For likes and the like: a tap shows at once, also while the back end has yet to answer the one before; it is told how
 * things stand in the end. When it refuses, the item goes back to what the back end knows, and the call rejects.
 */
export function createToggle<Item extends { id: string }, Rest extends unknown[] = []>(options: Options<Item, Rest>) {
  const { isOn, flip, tell } = options
  const underWay = new Set<string>()

  return async (item: Item, ...rest: Rest) => {
    let known = isOn(item)
    flip(item, ...rest)
    if (underWay.has(item.id)) return
    underWay.add(item.id)
    try {
      while (known !== isOn(item)) {
        const next = isOn(item)
        await tell(item, next, ...rest)
        known = next
      }
    } catch (error) {
      if (known !== isOn(item)) flip(item, ...rest)
      throw error
    } finally {
      underWay.delete(item.id)
    }
  }
}
