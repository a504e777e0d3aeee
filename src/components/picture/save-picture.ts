import { mediaFileCache } from '@/core/media-cache/media-file-cache'
import { openAppSettings } from '@/host/app'
import type { HostError } from '@/host/error'
import { files } from '@/host/files'
import { http } from '@/host/http'
import { saveToAlbum } from '@/host/media'
import { actionSheet, hideLoading, modal, showLoading, toast } from '@/host/notices'

const isFile = (path: string) => /^(_doc\/|_www\/|blob:)/.test(path)

async function fileOf(source: string) {
  const copy = await mediaFileCache.get(source)
  if (isFile(copy)) return copy
  return (await http.download({ url: source }).catch(() => null))?.path
}

async function askForAlbum() {
  const goes = await modal({ title: '提示', content: '需要您授权保存图片到相册', confirmText: '去设置' })
  if (goes) openAppSettings()
}

/** Puts a picture, given by its address or path, into the phone's album and tells the user how it went. */
export async function savePicture(source: string) {
  showLoading('保存中...')
  const file = await fileOf(source)
  if (!file) {
    hideLoading()
    return toast('下载图片失败')
  }
  try {
    await saveToAlbum(file)
    hideLoading()
    toast('保存成功')
  } catch (error) {
    hideLoading()
    const { errMsg = '', denied } = error as HostError
    if (denied || errMsg.includes('auth')) await askForAlbum()
    else toast('保存失败')
  } finally {
    // Downloaded for this alone; a copy of the cache has another kind of path.
    if (file !== source && file.startsWith('blob:')) void files.remove(file)
  }
}

/** The menu of a picture that was pressed for long. */
export const offerToSave = (source: string) =>
  actionSheet(['保存图片到相册']).then(
    () => savePicture(source),
    () => {},
  )
