import { onUnmounted, shallowReactive } from 'vue'
import { page } from '@/host/pages'
import type { ConfirmDialogOptions } from './c-dlg-info.vue'
import type { ActionItem } from './choose-actions.vue'

/** What a page and its parts can ask of the shell. Dialogs answer undefined when the page is left. */
export interface PageShell {
  readonly pageThemeName: string
  readonly isShowingCurrentPage: boolean
  readonly data: {
    /** The route of its page. */
    readonly toPage: string
    readonly hasTabbar: boolean
    readonly imeHeight: number
    /** What `setNoDialog` answered last. */
    readonly noDialog: boolean
  }
  /** Where everything stands that floats over the page. */
  readonly dialogLayer: HTMLElement | null
  /** The page is being closed. */
  readonly isLeaving: boolean
  /** The pictures over the page. Back closes them before it leaves the page. */
  readonly mediaPreviewRef: { readonly state: { readonly visible: boolean }; close(): void }
  /** 1 confirmed, 2 cancelled, undefined dismissed. */
  confirm(options: ConfirmDialogOptions): Promise<1 | 2 | undefined>
  /** The chosen item, or an empty text. */
  chooseActions(sheet: { items: ActionItem[]; title?: string }): Promise<ActionItem | ''>
  /** The same as one row of round items. */
  chooseActions2(sheet: { items: ActionItem[] }): Promise<ActionItem | ''>
  /** Makes the page end above a keyboard of this height, which would cover it; 0 when the keyboard is down. */
  updateImeHeight(height: number): void
  /** Whether a guide may start. */
  setNoDialog(): boolean
}

const shells = shallowReactive(new Map<number, PageShell>())

/** In set-up of the shell: whoever is on its page finds it from now on. */
export function openShell(shell: PageShell) {
  const { id } = page()
  shells.set(id, shell)
  onUnmounted(() => shells.get(id) === shell && shells.delete(id))
  return shell
}

export const shellOf = (pageId: number) => shells.get(pageId)
