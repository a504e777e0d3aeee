import { hideLoading, showLoading } from '@/host/notices'
import { storage } from '@/host/storage'
import { MB } from './limits'
import { chooseImage, chooseMultImages, chooseVideo, isTooLong } from './pick'
import { uploadCosTempFilePath, type Holders } from './store'

/** What a picker gave: a list of files, or one video. */
interface Choice {
  tempFilePaths?: string[]
  tempFilePath?: string
  tempFiles?: { name?: string }[]
  name?: string
  /** Bytes, of a video. */
  size?: number
  /** Seconds. */
  duration?: number
  compressed?: boolean
}

interface ChoiceUpload extends Holders {
  chooseRes: Choice
  path?: string
}

/** One file of several; the upload fills in `url` and ends `uploading`. */
export interface UploadTask extends Holders {
  url?: string
  uploading?: boolean
}

const POST_VIDEOS = 'planet/post/video'

/** Throws the text that tells why a post can't have the video. */
export function checkPostVideo({ size = 0, duration = 0, compressed }: Choice) {
  const { videoSizeLimit = 5, videoDurationLimit = 15 } = storage.record<number>('videoLimit')
  const current = `（当前${(size / MB).toFixed(2)}M）`
  if (size > videoSizeLimit * MB) {
    throw compressed
      ? `视频压缩后仍超过${videoSizeLimit}M限制${current}，请选择更小的视频`
      : `文件不能大于${videoSizeLimit}M${current}`
  }
  if (isTooLong(duration, videoDurationLimit)) throw `视频时长不能超过${videoDurationLimit}秒`
}

async function uploadCosFromChooseSingle({ chooseRes, path = 'temp', ...holders }: ChoiceUpload) {
  if (!chooseRes) throw 'no file'
  if (path === POST_VIDEOS) checkPostVideo(chooseRes)
  const tempFilepath = chooseRes.tempFilePaths?.[0] ?? chooseRes.tempFilePath ?? ''
  const filename = chooseRes.name ?? chooseRes.tempFiles?.[0]?.name
  showLoading('上传中...', !holders.abortHolder) // who can end it has to reach the button
  return uploadCosTempFilePath({ tempFilepath, filename, path, ...holders }).finally(hideLoading)
}

/** All at once. Rejects with the first failure; the others go on and still fill their tasks. */
async function uploadCosFromChooseMulti({
  chooseRes: { tempFiles, tempFilePaths },
  path = 'temp',
  uploadTasks,
}: Pick<ChoiceUpload, 'chooseRes' | 'path'> & { uploadTasks: UploadTask[] }) {
  if (!Array.isArray(tempFiles)) throw '选择结果tempFiles应该是数组'
  if (!Array.isArray(tempFilePaths)) throw '选择结果tempFilePaths应该是数组'
  if (tempFiles.length !== tempFilePaths.length || tempFiles.length !== uploadTasks?.length) throw '参数传递不合规范'
  return Promise.all(
    uploadTasks.map(async (task, index) => {
      const { progressHolder, abortHolder } = task
      const file = { tempFilepath: tempFilePaths[index]!, filename: tempFiles[index]!.name, path }
      const url = await uploadCosTempFilePath({ ...file, progressHolder, abortHolder })
      return Object.assign(task, { url, uploading: false }).url
    }),
  )
}

/** The one way to put a local picture or video into the object store; everything ends in its public address. */
export const uploadCos = {
  chooseImage,
  chooseMultImages,
  chooseVideo,
  uploadCosTempFilePath,
  uploadCosFromChooseSingle,
  uploadCosFromChooseMulti,
  chooseImageAnduploadCos: async (upload: Omit<ChoiceUpload, 'chooseRes'> = {}) =>
    uploadCosFromChooseSingle({ ...upload, chooseRes: await chooseImage() }),
  chooseVideoAnduploadCos: async (upload: Omit<ChoiceUpload, 'chooseRes'> = {}) =>
    uploadCosFromChooseSingle({ ...upload, chooseRes: await chooseVideo() }),
}
