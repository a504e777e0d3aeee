import { markRaw, nextTick, onUnmounted, shallowReactive, type Component } from 'vue'

type Dialogs = (typeof import('./on-demand'))['dialogs']
type Name = keyof Dialogs
type ClickShow<Key extends Name> = InstanceType<Awaited<ReturnType<Dialogs[Key]>>['default']>['clickShow']
type Answer<Key extends Name> = Awaited<ReturnType<ClickShow<Key>>> | undefined
interface Dialog {
  clickShow(options: unknown): Promise<unknown>
}

async function load(name: Name) {
  const { dialogs } = await import('./on-demand')
  return (await dialogs[name]()).default as Component
}

/** The dialogs of a page's shell. A page has them from when it first asks for them. */
export function useDialogs() {
  const views = shallowReactive(new Map<Name, Component>())
  const instances = new Map<Name, Dialog>()
  let isGone = false
  onUnmounted(() => (isGone = true))

  return {
    views,
    keep: (name: Name, dialog: unknown) => void instances.set(name, dialog as Dialog),

    /** Its answer; undefined also when the page is left before, or when the dialog cannot be loaded. */
    async ask<Key extends Name>(name: Key, options: Parameters<ClickShow<Key>>[0]): Promise<Answer<Key>> {
      if (!views.has(name)) {
        const view = await load(name).catch(() => undefined)
        if (isGone || !view) return undefined
        views.set(name, markRaw(view))
      }
      await nextTick()
      return (await instances.get(name)?.clickShow(options)) as Answer<Key>
    },
  }
}
