import { computed } from 'vue'
import { page } from '@/host/pages'
import type { ConfirmDialogOptions } from './c-dlg-info.vue'
import type { ActionItem } from './choose-actions.vue'
import { shellOf } from './page-shells'

/** In set-up of a page or of any part of it: the dialogs of the page's `c-page`. */
export function usePageShell() {
  const { id } = page()
  const shell = () => shellOf(id)

  const myConfirm = async (options: ConfirmDialogOptions) => shell()?.confirm(options)

  return {
    /** The shell itself, from when it stands. A page that binds it, `<CPage ref="cPageRef">`, gets the same. */
    cPageRef: computed({ get: shell, set: () => {} }),
    /** Puts a question with "取消" beside it: whether the user agrees. */
    askConfirm: async (options: ConfirmDialogOptions) => (await myConfirm({ showCancel: true, ...options })) === 1,
    /** 1 confirmed, 2 cancelled, undefined dismissed. */
    myConfirm,
    /** The chosen item, or an empty text. */
    chooseActions: async (sheet: { items: ActionItem[]; title?: string }) =>
      (await shell()?.chooseActions(sheet)) ?? '',
    /** The same as one row of round items. */
    chooseActions2: async ({ items }: { items: ActionItem[] }) => (await shell()?.chooseActions2({ items })) ?? '',
    /** Makes the page end above a keyboard of this height, which would cover it; 0 when the keyboard is down. */
    updateImeHeight: (height: number) => shell()?.updateImeHeight(height),
  }
}
