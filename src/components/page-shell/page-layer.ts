import { defineComponent, h, inject, provide, Teleport, type InjectionKey, type VNodeArrayChildren } from 'vue'
import { PAGE } from '@/host/page-stack'
import { shellOf } from './page-shells'

/**
 * In set-up: draws what floats over a page. It stands in the page's dialog layer, in the page's theme, wherever in the page
 * it is asked for, and leaves the screen with the page.
 */
export function usePageLayer() {
  const page = inject(PAGE, null)
  return (content: VNodeArrayChildren) => {
    const shell = page && shellOf(page.id)
    const to = shell?.dialogLayer
    const place = {
      to,
      /**
       * Vue asks again when it removes the content: on a closing page it then belongs to the page, and slides out with
       * it.
       */
      get disabled() {
        return !to || shell!.isLeaving
      },
    }
    return h(Teleport, place, content)
  }
}

/** The same for templates. */
export const OnPageLayer = defineComponent({
  setup(_, { slots }) {
    const draw = usePageLayer()
    return () => draw(slots.default?.() ?? [])
  },
})

const LEVEL: InjectionKey<number> = Symbol('level')
const ABOVE_PAGE = 1900
/** Dialogs end at 12200. */
const ABOVE_DIALOGS = 13000

/** The `z-index` of a menu or tooltip: below the dialogs, unless it belongs to one. */
export const useMenuLevel = () => inject(LEVEL, ABOVE_PAGE)
/** In set-up of a dialog: puts the menus and tooltips inside it above all dialogs. */
export const raiseMenus = () => provide(LEVEL, ABOVE_DIALOGS)
