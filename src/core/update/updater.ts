import { reactive } from 'vue'
import type { AppVersion } from '@/api/records/account'
import { MINUTE } from '@/base/durations'
import { singleFlight } from '@/base/single-flight'
import { app } from '@/host/app'
import { files } from '@/host/files'
import { http } from '@/host/http'
import { toast } from '@/host/notices'
import { packages } from '@/host/packages'
import { openStorePage } from '../store-page'
import { rememberOffer } from './find-update'
import { isGenuine } from './package-check'

const PACKAGE_FILE = '_doc/update.wgt'
const DOWNLOAD_WITHIN = 10 * MINUTE

const noUpdate = (): AppVersion => ({
  version: '',
  content: '',
  forceUpdate: 0,
  downloadUrl: '',
  isWgt: 0,
  digest: '',
  signature: '',
})

/** The version on offer and how far its package is. One for the app: a download outlives the dialog that began it. */
export const updater = reactive({
  update: noUpdate(),
  downloadProgress: 0,
  isDownloading: false,
  isDownloadComplete: false,
})

/** To be called when a dialog shows a version. While another one is being downloaded, that one stays. */
export function offerUpdate(update: Partial<AppVersion>) {
  if (!update.forceUpdate) rememberOffer()
  if (updater.isDownloading) return
  if (update.version !== updater.update.version) updater.isDownloadComplete = false
  updater.update = { ...noUpdate(), ...update, content: update.content || '修复已知问题，优化用户体验' }
}

async function download(url: string) {
  Object.assign(updater, { isDownloading: true, downloadProgress: 0 })
  const onProgress = (received: number, total: number) => {
    if (total) updater.downloadProgress = Math.floor((received / total) * 100)
  }
  try {
    const { status } = await http.download({ url, to: PACKAGE_FILE, onProgress, timeout: DOWNLOAD_WITHIN })
    updater.isDownloadComplete = status === 200
  } catch {
    updater.isDownloadComplete = false
  }
  updater.isDownloading = false
  if (!updater.isDownloadComplete) toast('下载失败，请重试')
}

/** Downloads a package; a release of the stores opens there. */
export async function fetchUpdate() {
  const { isWgt, downloadUrl } = updater.update
  if (!isWgt || !downloadUrl) openStorePage()
  else if (!updater.isDownloading) await download(downloadUrl)
}

/** Only what the operator has signed is installed; anything else is deleted. */
export const installUpdate = () =>
  singleFlight('installUpdate', async () => {
    if (!(await isGenuine(PACKAGE_FILE, updater.update))) {
      updater.isDownloadComplete = false
      await files.remove(PACKAGE_FILE)
      return toast('安装失败')
    }
    try {
      await packages.install(PACKAGE_FILE, { force: true })
    } catch {
      return toast('安装失败')
    }
    app.restart()
  })
