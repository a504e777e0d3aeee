import { useTemplateRef } from 'vue'
import type CPage from './c-page.vue'

type Shell = InstanceType<typeof CPage>

/** Reaches the dialogs of the page's shell, which the template marks: `<c-page ref="cPageRef">`. */
export function usePageShell() {
  const cPageRef = useTemplateRef<Shell>('cPageRef')
  return {
    cPageRef,
    chooseActions: (list: Parameters<Shell['chooseActions']>[0]) => cPageRef.value?.chooseActions(list),
    /** 1 confirmed, 2 cancelled, undefined dismissed. */
    myConfirm: (options: Parameters<Shell['confirm']>[0]) => cPageRef.value?.confirm(options),
  }
}
