import { canvas, saveCanvas, toAddress } from '../drawing/canvas'
import { HostError } from '../error'
import { played } from '../stand-in'

function until(video: HTMLVideoElement, event: 'loadeddata' | 'seeked') {
  return new Promise<void>((resolve, reject) => {
    video.addEventListener(event, () => resolve(), { once: true })
    video.addEventListener('error', () => reject(new HostError('video:fail not readable')), { once: true })
  })
}

/** Films that a browser has recorded tell their length only once they were wound to the end. */
async function wind(video: HTMLVideoElement) {
  video.currentTime = Number.MAX_SAFE_INTEGER
  await until(video, 'seeked')
  video.currentTime = 0
  await until(video, 'seeked')
}

/** Measures of a video, and the picture at a time (ms). */
export async function readVideo(path: string, ms: number) {
  const video = document.createElement('video')
  Object.assign(video, { muted: true, playsInline: true, preload: 'auto', crossOrigin: 'anonymous' })
  video.src = await toAddress(path)
  try {
    await until(video, 'loadeddata')
    if (!Number.isFinite(video.duration)) await wind(video)
    const { duration, videoWidth: width, videoHeight: height } = video
    if (ms > 0) {
      video.currentTime = Math.min(ms / 1000, duration)
      await until(video, 'seeked')
    }
    const picture = document.createElement('canvas')
    canvas(picture, width, height).drawImage(video, 0, 0)
    return { duration, width, height, frame: await saveCanvas(picture, 'image/jpeg') }
  } finally {
    video.removeAttribute('src') // lets go of the decoder
    video.load()
  }
}

export const videoFrame = async (path: string, ms: number) => (await readVideo(path, ms)).frame

/** A browser cannot: it rejects at once, and the caller keeps the picked file if it fits. */
export const compressVideo = (_path: string, _quality: 'middle') =>
  played('media.compressVideo', (): { tempFilePath: string; size: number } => {
    throw new HostError('compressVideo:fail not available in a browser')
  })
