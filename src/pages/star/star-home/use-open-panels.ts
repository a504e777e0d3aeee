import { reactive, watch, type Ref } from 'vue'
import { onHide } from '@/host/pages'

interface Panel {
  scrollToTop(): void
  refresh(): Promise<boolean>
  renew(): Promise<boolean>
}

/** The panels of tabs: each is built when it is first opened, and all but the open one go when the page is left. */
export function useOpenPanels(active: Ref<number>) {
  const opened = reactive(new Set<number>())
  const panels = new Map<number, Panel>()
  watch(active, index => opened.add(index), { immediate: true })
  onHide(() => opened.forEach(index => index !== active.value && opened.delete(index)))

  return {
    isOpen: (index: number) => opened.has(index),
    keep: (index: number, panel: unknown) => void (panel ? panels.set(index, panel as Panel) : panels.delete(index)),
    current: () => panels.get(active.value),
    /** A post of the user's own has come: whoever looks at another feed later finds it there, and their place. */
    renew: () => panels.forEach(panel => panel.renew()),
  }
}
