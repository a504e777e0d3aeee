import { computed, reactive } from 'vue'
import type { TabPath } from '@/core/routes'
import { stack } from './page-stack'

interface TabItem {
  label: string
  page: TabPath
  icon: string
  selectedIcon: string
  visible: boolean
  /** Text on the icon; "" = none. */
  badge: string
  dot: boolean
}

interface BarStyle {
  color: string
  selectedColor: string
  backgroundColor: string
  /** Of the line above the bar. */
  borderStyle: 'black' | 'white'
}

interface MiddleButton {
  width: number
  height: number
  icon: string
}

export const barState = reactive({
  style: {} as BarStyle,
  items: [] as TabItem[],
  middle: { width: 0, height: 0, icon: '' } as MiddleButton,
})

const hiders = reactive(new Set<symbol>())
/** The index of the tab page at the bottom of the stack. */
export const selectedTab = computed(() => stack.value[0]?.route.tab)
export const isBarShown = computed(() => selectedTab.value !== undefined && !hiders.size)

let middleTapped = () => {}
export const tapMiddle = () => middleTapped()

export interface TabBarSettings {
  style: BarStyle
  items: Pick<TabItem, 'label' | 'page' | 'icon' | 'selectedIcon'>[]
  middle: MiddleButton
}

export const tabBar = {
  setUp({ style, items, middle }: TabBarSettings) {
    Object.assign(barState, {
      style,
      middle,
      items: items.map(item => ({ ...item, visible: true, badge: '', dot: false })),
    })
  },
  setStyle: (style: Partial<BarStyle>) => void Object.assign(barState.style, style),
  setItem: (index: number, item: Partial<Pick<TabItem, 'icon' | 'selectedIcon' | 'visible'>>) =>
    void Object.assign(barState.items[index]!, item),
  /** 0 x 0 takes it away. */
  setMiddle: (middle: Partial<MiddleButton>) => void Object.assign(barState.middle, middle),

  setBadge: (index: number, text: string) => void Object.assign(barState.items[index]!, { badge: text, dot: false }),
  setDot: (index: number) => void Object.assign(barState.items[index]!, { badge: '', dot: true }),
  clearBadge: (index: number) => void Object.assign(barState.items[index]!, { badge: '', dot: false }),

  /** The bar shows while nobody hides it: an overlay that ends never shows a bar that another one hides. */
  hide: (owner: symbol) => void hiders.add(owner),
  show: (owner: symbol) => void hiders.delete(owner),

  onMiddleTap(fn: () => void) {
    middleTapped = fn
  },
}
