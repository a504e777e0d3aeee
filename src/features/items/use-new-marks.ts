import { onUnmounted, watch } from 'vue'
import { onHide } from '@/host/pages'
import { useRedDotStore } from '@/stores/red-dots'

interface Marked {
  hasNew?: unknown
}

/**
 * In set-up: the marks of what is new go once it has been looked at. That of a thing goes when the next one is tapped, that
 * of a whole tab when it is left. `open` tells the type of the open tab.
 */
export function useNewMarks(list: 'bagRedList' | 'decorateRedList', open: () => number | undefined) {
  const redDots = useRedDotStore()
  let looked: Marked | undefined

  const forget = (type: number | undefined) =>
    redDots.$patch({ [list]: redDots[list].filter(marked => Number(marked) !== type) })

  function settle() {
    if (looked) looked.hasNew = 0
    looked = undefined
  }

  function leave(type: number | undefined) {
    settle()
    forget(type)
  }
  watch(open, (_, left) => leave(left))
  onHide(() => leave(open()))
  onUnmounted(() => leave(open()))

  return {
    look(item: Marked) {
      if (item === looked) return
      if (looked) leave(open())
      if (Number(item.hasNew)) looked = item
    },
  }
}
