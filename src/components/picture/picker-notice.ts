import { storage } from '@/host/storage'
import { usePageShell } from '@/components/page-shell/use-page-shell'

const KEY = 'CameraPermissions'

/** Tells once what a picker wants the album and the camera for, before the phone asks. Answers whether to go on. */
export function usePickerNotice() {
  const { myConfirm } = usePageShell()

  return async (picker: string, purpose: string) => {
    if (!storage.record<boolean>(KEY)[picker]) return true
    const content = `申请权限:相机和存储权限\n使用目的：${purpose}，云栖屿需要获取您的相机和相册权限`
    if ((await myConfirm({ title: '权限获取通知', content, confirmText: '继续' })) !== 1) return false
    storage.set(KEY, { ...storage.record<boolean>(KEY), [picker]: false })
    return true
  }
}
