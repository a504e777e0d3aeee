import type { InjectionKey } from 'vue'
import type { usePageShell } from '@/components/page-shell/use-page-shell'

/** The gallery's own shell, for subjects that ask it something. */
export const SHELL: InjectionKey<ReturnType<typeof usePageShell>> = Symbol('shell')
