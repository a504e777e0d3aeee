import { ekuCommon } from '@/base/eku-common'
import { timeoutOrResolve } from '@/base/timing'
import { openAppSettings } from '@/host/app'
import { HostError } from '@/host/error'
import { events } from '@/host/events'
import { compressVideo, permission, pickImages, pickVideo, type Picked, type PickedVideo } from '@/host/media'
import { hideLoading, showLoading, toast } from '@/host/notices'
import { MB, mostPixels, pickLimits } from './limits'

type Source = 'album' | 'camera'

const sizeType: ('original' | 'compressed')[] = ['original', 'compressed']
const pictureExtensions = ['jpg', 'jpeg', 'png', 'gif', 'bmp', 'webp']
const TOO_LARGE = '添加失败，图片尺寸过大'

const tellOnIphone = (content: string) => events.emit('SHOW_IOS_PERMISSION_MODAL', { title: '权限提示', content })

/** An iPhone user who refused the album is told where to change that. */
async function checkPhotoPermission() {
  if (!ekuCommon.isIos() || (await permission.state('album')) !== 'denied') return
  tellOnIphone('需要访问您的相册权限才能使用此功能，如需使用该功能，请前往系统设置中开启相关权限')
  throw new HostError('iOS photo permission denied', { denied: true })
}

/** Opens a picker. Who has refused the right to it is told where to change that, and gets `denied`. */
export async function pick<Result>(open: () => Promise<Result>): Promise<Result> {
  await checkPhotoPermission()
  try {
    return await open()
  } catch (error) {
    const { errMsg } = error as HostError
    if (!/no (permission|access)/i.test(errMsg)) throw error
    if (ekuCommon.isIos()) {
      tellOnIphone('需要访问您的相册和相机权限才能使用此功能，请在系统设置中开启相关权限')
    } else {
      toast('请在权限设置中允许应用访问存储和相机的权限')
      openAppSettings()
    }
    throw new HostError(errMsg, { denied: true })
  }
}

export const chooseImage = () => pick(() => pickImages({ count: 1, sizeType, source: ['album', 'camera'] }))

const isGif = ({ type, name }: Picked) => type.toLowerCase() === 'image/gif' || name.toLowerCase().endsWith('.gif')

/** Whether the object store takes it. */
const isTaken = (file: Picked) => {
  const format = isGif(file) ? 'gif' : file.type.replace('image/', '')
  return (file.pixels ?? 0) <= (mostPixels[format] ?? Infinity)
}

/** Pictures above the scene's limit are left out with a word; rejects when none is left. */
export async function chooseMultImages(
  count = 1,
  source: Source[] = ['album', 'camera'],
  scene = 'chat_emoji',
): Promise<Awaited<ReturnType<typeof pickImages>>> {
  const picked = await pick(() => pickImages({ count, sizeType, source, extension: pictureExtensions }))
  const limits = pickLimits(scene)
  const isWithin = (file: Picked) => file.size <= (isGif(file) ? limits.gif : limits.still) * MB
  const tempFiles = picked.tempFiles.filter(file => isWithin(file) && isTaken(file))
  if (tempFiles.length < picked.tempFiles.length) toast(TOO_LARGE, { ms: 2500 })
  if (!tempFiles.length) throw new HostError(picked.tempFiles.length ? TOO_LARGE : '没有可上传的图片')
  return { tempFiles, tempFilePaths: tempFiles.map(file => file.tempFilePath) }
}

interface ChosenVideo extends PickedVideo {
  compressed: boolean
  fromCompress?: true
  /** Bytes of the picked file, where this is the compressed one. */
  originalSize?: number
  /** Small enough as it is. */
  skipCompress?: true
  compressTimeout?: true
  compressFailed?: true
}

/** What was recorded up to the limit is a little longer than that; galleries show it in whole seconds. */
export const isTooLong = (duration: number, limit: number) => Math.floor(duration) > limit

/** A video above twice the size limit is refused; one below may still become small enough. */
export async function chooseVideo({ videoSizeLimit = 5, videoDurationLimit = 15 } = {}): Promise<ChosenVideo> {
  const video = await pick(() => pickVideo({ maxDuration: videoDurationLimit, source: ['album'] }))
  const limit = videoSizeLimit * MB
  const refusal = (type: string) => ({
    type,
    message: `测试期间仅支持${videoDurationLimit}秒、${videoSizeLimit}M大小以内的视频哦~`,
  })
  if (isTooLong(video.duration, videoDurationLimit)) throw refusal('duration')
  if (video.size > 2 * limit) throw refusal('size')
  if (video.size <= limit / 5) return { ...video, compressed: false, skipCompress: true }

  showLoading('正在上传视频...')
  const outcome = await timeoutOrResolve({
    fn: () => compressVideo(video.tempFilePath, 'middle').catch(() => 'compressFailed' as const),
    timeout: 10_000,
    defaultResult: 'compressTimeout' as const,
  }).finally(hideLoading)
  if (typeof outcome === 'object') {
    return { ...video, ...outcome, compressed: true, fromCompress: true, originalSize: video.size }
  }
  if (video.size > limit) throw refusal(outcome === 'compressTimeout' ? 'timeout' : 'compress_fail')
  return { ...video, compressed: false, [outcome]: true }
}
