import { usePageShell } from '@/components/page-shell/use-page-shell'

/** Asks before something changes in a group. */
export function useAgreement() {
  const { askConfirm } = usePageShell()
  return (title: string, content: string) => askConfirm({ title, content, confirmText: '确认' })
}
