import { onUnmounted, type Ref } from 'vue'
import type { NewbieReward } from '@/api/records/newbie'
import type { UserRole } from '@/api/records/role'
import { page } from '@/host/pages'
import type { ConfirmDialogOptions } from './c-dlg-info.vue'
import type { ActionItem } from './choose-actions.vue'

/** What the shell of a page does for whoever is on it. What it shows answers undefined when the page is left. */
export interface PageShell {
  isInFront: Readonly<Ref<boolean>>
  confirm(options: ConfirmDialogOptions): Promise<1 | 2 | undefined>
  chooseActions(sheet: { items: ActionItem[]; asRow?: boolean }): Promise<ActionItem | ''>
  showStarNewRoleModal(role: Partial<UserRole>): Promise<unknown>
  showStarNewbeeModal(): Promise<unknown>
  showAdventureModal(adventure: NonNullable<NewbieReward['popInfo']>): Promise<'submit' | 'close' | undefined>
  showScoreModal(): void
  updateImeHeight(height: number): void
  setNoDialog(): boolean
}

const shells = new Map<number, PageShell>()

/** In set-up of the shell: whoever is on its page finds it from now on. */
export function openShell(shell: PageShell) {
  const { id } = page()
  shells.set(id, shell)
  onUnmounted(() => shells.get(id) === shell && shells.delete(id))
}

export const shellOf = (pageId: number) => shells.get(pageId)
