import { timeoutOrResolve } from '@/base/timing'
import { processedSource } from '@/components/picture/picture-source'
import { mediaFileCache } from '@/core/media-cache/media-file-cache'
import type { ChatRow } from '@/messages/chat-row'
import { system } from '@/host/app'
import { exportCanvas, loadPicture, offscreen, textWidth } from '@/host/drawing'
import { painted } from '@/host/layout'
import { useEmoji } from '@/messages/use-emoji'
import { paletteOf } from './palette'
import { fontOf, type PosterContext, type PosterPicture } from './pen'
import { layOutPoster, POSTER_WIDTH, type PosterSession } from './poster'

/** As sharp as phones are, as long as they can hold it. */
const SHARPEST = 2
const MOST_PIXELS = { ios: 16_000_000, android: 36_000_000 }
const LONGEST_SIDE = 32_000

function scaleFor(height: number) {
  const area = POSTER_WIDTH * height
  return Math.min(SHARPEST, Math.sqrt(MOST_PIXELS[system().platform] / area), LONGEST_SIDE / height)
}

/** In ms: a picture that takes longer is left out. */
const PATIENCE = 8000

async function fetchPicture(address: string): Promise<PosterPicture> {
  const image = (await loadPicture(await mediaFileCache.get(processedSource(address)))) as HTMLImageElement
  return { image, width: image.naturalWidth, height: image.naturalHeight }
}

/** Each character once: texts are measured a character at a time. */
function createRuler() {
  const known = new Map<string, number>()
  return (text: string, size: number, isBold = false) => {
    const key = `${size}${isBold ? 'b' : ''}${text}`
    const width = known.get(key) ?? textWidth(text, fontOf(size, isBold))
    known.set(key, width)
    return width
  }
}

/** So many parts are drawn between two looks at the clock of the screen. */
const AT_ONCE = 12

interface Options {
  isDark: boolean
  /** From 0 to 1. */
  onProgress(done: number): void
  /** False once nobody waits for it any more: then it stops, and answers nothing. */
  isWanted(): boolean
}

/** A file with the messages as one picture. Every call draws on a surface of its own. */
export async function makePoster(
  rows: ChatRow[],
  session: PosterSession,
  { isDark, onProgress, isWanted }: Options,
): Promise<string | undefined> {
  const pictures = new Map<string, PosterPicture | undefined>()
  const context: PosterContext = {
    width: createRuler(),
    emoji: useEmoji().getEmojiUrl,
    colours: paletteOf(isDark),
    picture(address) {
      if (address && !pictures.has(address)) pictures.set(address, undefined)
      return address ? pictures.get(address) : undefined
    },
  }
  // The first layout tells which pictures there are.
  layOutPoster(rows, session, context)
  let fetched = 0
  await Promise.all(
    [...pictures.keys()].map(async address => {
      const fn = () => fetchPicture(address).catch(() => undefined)
      pictures.set(address, await timeoutOrResolve({ fn, timeout: PATIENCE, defaultResult: undefined }))
      onProgress((0.5 * ++fetched) / pictures.size)
    }),
  )
  const { height, parts } = layOutPoster(rows, session, context)
  const scale = scaleFor(height)
  const size = { width: Math.round(POSTER_WIDTH * scale), height: Math.round(height * scale) }
  const { element, pen } = offscreen(size.width, size.height)
  pen.scale(scale, scale)
  pen.imageSmoothingQuality = 'high'
  for (const [index, paint] of parts.entries()) {
    if (index % AT_ONCE === 0) await painted()
    if (!isWanted()) return undefined
    pen.save()
    paint(pen)
    pen.restore()
    onProgress(0.5 + (0.4 * (index + 1)) / parts.length)
  }
  return exportCanvas(element, size)
}
