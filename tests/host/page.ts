import { database, isDamage } from '@/host/database'
import { animate, capture, loadFont, parseHtml } from '@/host/drawing'
import { files } from '@/host/files'
import { http } from '@/host/http'
import { imageInfo, permission, pickImages, pickVideo, player, recorder, saveToAlbum, videoFrame } from '@/host/media'
import { frame } from '@/host/web-frame'

const media = { imageInfo, permission, pickImages, pickVideo, player, recorder, saveToAlbum, videoFrame }
const parts = { database, isDamage, files, http, media, animate, capture, loadFont, parseHtml, frame }

declare global {
  /** The parts of the host layer that only a real browser can show. */
  var host: typeof parts
}
globalThis.host = parts
