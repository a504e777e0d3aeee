import { reactive } from 'vue'
import type { AppVersion } from '@/api/records/account'
import { app } from '@/host/app'
import { files } from '@/host/files'
import { http } from '@/host/http'
import { toast } from '@/host/notices'
import { packages } from '@/host/packages'
import { openStorePage } from '../store-page'
import { putOffUpdate } from './find-update'
import { isGenuine } from './package-check'

const PACKAGE_FILE = '_doc/update.wgt'
const DOWNLOAD_WITHIN = 10 * 60_000

const noUpdate = (): AppVersion => ({
  version: '',
  content: '',
  forceUpdate: 0,
  downloadUrl: '',
  isWgt: 0,
  digest: '',
  signature: '',
})

/** The state and the actions of the dialog that offers a new version, wherever it is shown. */
export function useUpdater() {
  const state = reactive({
    showUpdateModal: false,
    updateInfo: noUpdate(),
    downloadProgress: 0,
    isDownloading: false,
    isDownloadComplete: false,
  })

  async function download(url: string) {
    Object.assign(state, { isDownloading: true, downloadProgress: 0 })
    const onProgress = (received: number, total: number) => {
      if (total) state.downloadProgress = Math.floor((received / total) * 100)
    }
    try {
      const { status } = await http.download({ url, to: PACKAGE_FILE, onProgress, timeout: DOWNLOAD_WITHIN })
      state.isDownloadComplete = status === 200
    } catch {
      state.isDownloadComplete = false
    }
    state.isDownloading = false
    if (!state.isDownloadComplete) toast('下载失败，请重试')
  }

  return {
    state,

    offer(update: Partial<AppVersion>) {
      state.updateInfo = { ...noUpdate(), ...update, content: update.content || '修复已知问题，优化用户体验' }
      state.showUpdateModal = true
    },

    /** Downloads a package; a release of the stores opens there. */
    async handleUpdate() {
      const { isWgt, downloadUrl } = state.updateInfo
      if (!isWgt || !downloadUrl) openStorePage()
      else if (!state.isDownloading) await download(downloadUrl)
    },

    /** Only what the operator has signed is installed; anything else is deleted. */
    async handleInstall() {
      if (!state.isDownloadComplete) return
      if (!(await isGenuine(PACKAGE_FILE, state.updateInfo))) {
        state.isDownloadComplete = false
        await files.remove(PACKAGE_FILE)
        return toast('安装失败')
      }
      try {
        await packages.install(PACKAGE_FILE, { force: true })
      } catch {
        return toast('安装失败')
      }
      app.restart()
    },

    handleCancelUpdate() {
      state.showUpdateModal = false
      putOffUpdate()
    },
  }
}
