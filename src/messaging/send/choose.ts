import { uploadCos } from '@/api/upload'
import { pick } from '@/api/upload/pick'
import { HostError } from '@/host/error'
import { imageInfo, pickVideo } from '@/host/media'
import { toast } from '@/host/notices'

type Source = 'album' | 'camera'

/** One picture for a chat, and its size. Rejects when nothing usable was picked. */
export async function chooseChatImage(source: Source) {
  const res = await uploadCos.chooseMultImages(1, [source], 'chat_content')
  const image = await imageInfo(res.tempFilePaths[0]!).catch(error => {
    toast('图片无法打开，请换一张')
    throw error
  })
  return [res, image] as const
}

/** Seconds. */
const LONGEST_VIDEO = 60

export async function chooseChatVideo(source: Source) {
  const open = () => pickVideo({ maxDuration: LONGEST_VIDEO, source: [source] })
  const video = await pick(open).catch((error: HostError) => {
    if (!error.cancelled && !error.denied) toast('视频无法打开，请换一个')
    throw error
  })
  if (video.duration <= LONGEST_VIDEO) return video
  toast(`视频时长不能超过${LONGEST_VIDEO}秒`)
  throw new HostError('chooseVideo:fail too long')
}
