interface GroupInfo {
  /** In px: of what the list scrolls in. */
  pageHeight: number
  /** In px, from the lowest to the highest item that is to be expected. */
  predictedHeight?: [number, number]
}

interface Measured {
  group: string
  index: number
  /** In px, with whatever parts the item from the next one. */
  height: number
}

const GROUP = 'defaultGroup'

/** Judges for lists of `loading-block`s, each a group by its name, which items are so far from the screen that they stay empty. */
export function createLbModule({ cacheTime = 60, reservedHeight = 1000 } = {}) {
  const groupInfoList: Record<string, number[]> = {}
  const groupInfos: Record<string, GroupInfo> = {}
  const results: Record<string, { judgedAt: number; isEmpty: boolean }[]> = {}

  function setValue(index: number, height: number, group = GROUP) {
    groupInfoList[group] ??= []
    groupInfoList[group][index] = height
  }

  function isFar(index: number, top: number, group: string, defaultHeight: number) {
    const heights = groupInfoList[group]!
    let offset = 0
    for (let above = 0; above < index; above++) offset += heights[above] || defaultHeight
    const { pageHeight } = groupInfos[group]!
    const isAbove = top > offset + pageHeight + reservedHeight
    const isBelow = top + pageHeight < offset - heights[index]! - reservedHeight
    return isAbove || isBelow
  }

  return {
    init: ({ group, index, height }: Measured) => setValue(index, height, group),
    setValue,

    setGroupInfo({ pageHeight, predictedHeight }: Partial<GroupInfo>, ...groups: string[]) {
      for (const group of groups) {
        results[group] ??= []
        const info = (groupInfos[group] ??= { pageHeight: 0 })
        if (predictedHeight) info.predictedHeight = predictedHeight
        if (pageHeight) info.pageHeight = pageHeight
      }
    },

    clear(...groups: string[]) {
      for (const group of groups) {
        if (groupInfoList[group]) groupInfoList[group] = []
        if (results[group]) results[group] = []
      }
    },

    /** With the list scrolled by so many px. An item that has not been measured is drawn. */
    checkEmpty(index: number, scrollOffset: number, group = GROUP, defaultHeight = 250) {
      const judged = results[group]
      if (!judged || !groupInfoList[group]?.[index]) return false
      const now = performance.now() // the phone's clock may be set back
      const last = judged[index]
      if (last && now - last.judgedAt < cacheTime) return last.isEmpty
      const isEmpty = isFar(index, scrollOffset, group, defaultHeight)
      judged[index] = { judgedAt: now, isEmpty }
      return isEmpty
    },
  }
}

export const lbModule = createLbModule()
