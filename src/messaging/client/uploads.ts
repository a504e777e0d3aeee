import { messageTypes } from '@/base/enums'
import {
  MessagingError,
  messagingCodes,
  type Message,
  type Payload,
  type PickedImage,
  type PickedVideo,
  type Recording,
} from './types'

/** What a message with a file needs before it can go out. */
export interface Uploads {
  /** Answers the file's address. */
  uploadFile(path: string, onProgress: (percent: number) => void): Promise<string>
  imageSize(path: string): Promise<{ width: number; height: number }>
  /** A picture of the video's beginning. */
  videoFrame(path: string): Promise<string>
}

type Progress = (percent: number) => void

/** The payload of a message whose file is still on the device. */
export interface LocalFile {
  file: PickedImage | PickedVideo | Recording
  onProgress?: Progress
}

/** The longer side in which a picture is shown in its bubble and in lists. */
const BUBBLE = 720
const SMALL = 198

async function image({ uploadFile, imageSize }: Uploads, file: PickedImage, onProgress: Progress) {
  const path = file.tempFilePaths[0]!
  const { width, height } = await imageSize(path)
  const url = await uploadFile(path, onProgress)
  const entry = (type: number, sizeType: number, longest = Infinity) => {
    const scale = Math.min(1, longest / Math.max(width, height))
    return { type, sizeType, width: Math.round(width * scale), height: Math.round(height * scale), url, imageUrl: url }
  }
  return { imageInfoArray: [entry(0, 1), entry(2, 2, BUBBLE), entry(1, 3, SMALL)] }
}

async function video({ uploadFile, videoFrame }: Uploads, file: PickedVideo, onProgress: Progress) {
  const frame = file.thumbTempFilePath || (await videoFrame(file.tempFilePath))
  const snapshotUrl = await uploadFile(frame, () => {})
  return { snapshotUrl, videoUrl: await uploadFile(file.tempFilePath, onProgress) }
}

async function sound({ uploadFile }: Uploads, file: Recording, onProgress: Progress) {
  const remoteAudioUrl = await uploadFile(file.tempFilePath, onProgress)
  return { remoteAudioUrl, second: Math.round(file.duration / 1000) }
}

export function uploadFailure(error: unknown) {
  const { errMsg = '', message = errMsg } = error as { errMsg?: string; message?: string }
  const isNetwork = /^request:fail (abort|timeout)/.test(errMsg)
  return new MessagingError(isNetwork ? messagingCodes.NO_CONNECTION : messagingCodes.FAILED, message)
}

/** The payload as the receivers get it, after the upload of the message's file if it has one. */
export async function uploadedPayload(uploads: Uploads, { type, payload }: Message): Promise<Payload> {
  if (!('file' in payload)) return payload
  const { file, onProgress = () => {} } = payload as LocalFile
  if (type === messageTypes.MSG_IMAGE) return image(uploads, file as PickedImage, onProgress)
  if (type === messageTypes.MSG_VIDEO) return video(uploads, file as PickedVideo, onProgress)
  return sound(uploads, file as Recording, onProgress)
}
