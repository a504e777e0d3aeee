import { canvas, saveCanvas, toAddress } from '../drawing/canvas'
import { HostError } from '../error'
import { readFile } from '../files'
import { temporary } from '../files/temporary'
import { shell } from '../shell'
import { played } from '../stand-in'

function until(video: HTMLVideoElement, event: 'loadeddata' | 'seeked') {
  return new Promise<void>((resolve, reject) => {
    video.addEventListener(event, () => resolve(), { once: true })
    video.addEventListener('error', () => reject(new HostError('video:fail not readable')), { once: true })
  })
}

const FRAME_WAIT = 500

/** The picture comes a little after the film stands there; drawn sooner it is black. */
async function seek(video: HTMLVideoElement, seconds: number) {
  const frame = new Promise(resolve => video.requestVideoFrameCallback(resolve))
  video.currentTime = seconds
  await until(video, 'seeked')
  await Promise.race([frame, new Promise(resolve => setTimeout(resolve, FRAME_WAIT))])
}

/** Measures of a video, and the picture at a time (ms). */
export async function readVideo(path: string, ms: number) {
  const video = document.createElement('video')
  Object.assign(video, { muted: true, playsInline: true, preload: 'auto', crossOrigin: 'anonymous' })
  video.src = await toAddress(path)
  try {
    await until(video, 'loadeddata')
    // Films that a browser has recorded tell their length only once they were wound to the end.
    if (!Number.isFinite(video.duration)) await seek(video, Number.MAX_SAFE_INTEGER)
    const { duration, videoWidth: width, videoHeight: height } = video
    await seek(video, Math.min(ms / 1000, duration))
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
export const compressVideo = (path: string, quality: 'middle') =>
  played('media.compressVideo', async () => {
    if (!shell.offers('media.compressVideo')) throw new HostError('compressVideo:fail not available in a browser')
    const film = await shell.call('media.compressVideo', await readFile(path), quality)
    return { tempFilePath: temporary.add(film), size: film.size }
  })
