import { usePageShell } from '@/components/page-shell/use-page-shell'
import { listen } from '@/host/events'
import { page } from '@/host/pages'

/** Tells the user, on whichever page is in front, that the acts are theirs to arrange no longer. */
export function useEditEnd(leave?: () => unknown) {
  const { isInFront } = page()
  const { myConfirm } = usePageShell()
  listen('immersion-heartbeat-terminated', async () => {
    if (!isInFront()) return
    const content = '您停留的时间过长，请退出后重新进入。'
    await myConfirm({ title: '温馨提示', content, showCancel: false, confirmText: '确定', isMarkClose: false })
    leave?.()
  })
}
