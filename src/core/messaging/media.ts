import { uploadCosTempFilePath } from '@/api/upload/store'
import { videoFrame } from '@/host/media'

export { imageInfo } from '@/host/media'
export const firstFrame = (path: string) => videoFrame(path, 0)

export function uploadFile(tempFilepath: string, onProgress: (percent: number) => void) {
  const progressHolder = {
    set value(percent: number) {
      onProgress(percent)
    },
  }
  return uploadCosTempFilePath({ tempFilepath, path: 'im', progressHolder })
}
