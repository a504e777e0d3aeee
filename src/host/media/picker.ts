import { offscreen, saveCanvas } from '../drawing/canvas'
import { HostError } from '../error'
import { temporary } from '../files/temporary'
import { toast, waitWith } from '../notices'
import { played } from '../stand-in'
import { readVideo } from './video'

export interface Picked {
  path: string
  /** The same as `path`. */
  tempFilePath: string
  size: number
  type: string
  name: string
  /** Missing where it was made smaller. */
  pixels?: number
}

export interface PickedVideo {
  tempFilePath: string
  size: number
  /** Seconds. */
  duration: number
  width: number
  height: number
  thumbTempFilePath?: string
}

type Source = 'album' | 'camera'

interface ImageOptions {
  count?: number
  source?: Source[]
  /** With "compressed" a large photo comes smaller. */
  sizeType?: ('original' | 'compressed')[]
  /** Without dot: "png". */
  extension?: string[]
}

interface VideoOptions {
  /** Seconds; a browser cannot hold the user to it, so callers check the duration. */
  maxDuration?: number
  source?: Source[]
}

/** Browsers open the dialog only shortly after a tap: call this without waiting for anything before. */
function chooseFiles(accept: string, multiple: boolean, source: Source[] = ['album', 'camera']) {
  const input = document.createElement('input')
  Object.assign(input, { type: 'file', accept, multiple, hidden: true })
  if (!source.includes('album')) input.setAttribute('capture', 'environment')
  document.body.append(input) // some browsers forget an input that is not on the page
  return new Promise<File[]>(resolve => {
    input.addEventListener('change', () => resolve([...(input.files ?? [])]))
    input.addEventListener('cancel', () => resolve([]))
    input.click()
  }).finally(() => input.remove())
}

const mediaTypes = (extensions: string[]) =>
  [...new Set(extensions.map(name => `image/${name.toLowerCase().replace('jpg', 'jpeg')}`))].join()

/** In px: a photo as large as this fills a phone's screen, also when somebody looks closer. */
const ENOUGH = { long: 2048, short: 1080 }
/** In bytes: a weak network takes it in some seconds. */
const SMALL = 500_000

/** What today's cameras take would be minutes on its way. Drawings and what moves are no JPEG, and stay as they are. */
async function shrink(photo: HTMLImageElement, { type, size }: File) {
  const { naturalWidth, naturalHeight } = photo
  const long = ENOUGH.long / Math.max(naturalWidth, naturalHeight)
  const short = ENOUGH.short / Math.min(naturalWidth, naturalHeight)
  const ratio = Math.max(long, short) // a long strip of text stays readable
  if (type !== 'image/jpeg' || size < SMALL || ratio >= 1) return
  const width = Math.round(naturalWidth * ratio)
  const height = Math.round(naturalHeight * ratio)
  const { element, pen } = offscreen(width, height)
  pen.imageSmoothingQuality = 'high'
  pen.drawImage(photo, 0, 0, width, height)
  return saveCanvas(element, type)
}

/** Some phones keep pictures in a form that their browser can't show, and anything can bear a picture's name. */
async function readPicture(file: File, mayShrink: boolean): Promise<Picked | undefined> {
  const original = temporary.add(file)
  const picture = new Image()
  picture.src = original
  try {
    await picture.decode()
  } catch {
    temporary.remove(original)
    return undefined
  }
  const smaller = mayShrink && (await shrink(picture, file).catch(() => undefined))
  if (smaller) temporary.remove(original)
  const path = smaller || original
  const pixels = smaller ? undefined : picture.naturalWidth * picture.naturalHeight
  return { path, tempFilePath: path, size: temporary.get(path)!.size, type: file.type, name: file.name, pixels }
}

export async function pickImages({ count = 1, source, extension, sizeType }: ImageOptions = {}) {
  return played('media.pickImages', async () => {
    const files = await chooseFiles(extension ? mediaTypes(extension) : 'image/*', count > 1, source)
    if (!files.length) throw new HostError('chooseImage:fail cancel', { code: 12, cancelled: true })
    if (files.length > count) toast(`最多选择${count}张图片`)
    const mayShrink = sizeType?.includes('compressed') ?? false
    const chosen = files.slice(0, count)
    const read = Promise.all(chosen.map(file => readPicture(file, mayShrink)))
    const tempFiles = (await waitWith(read)).filter(picture => picture !== undefined)
    if (tempFiles.length < chosen.length) toast('有图片无法读取，换一张试试吧')
    if (!tempFiles.length) throw new HostError('chooseImage:fail not readable', { cancelled: true }) // the user knows
    return { tempFiles, tempFilePaths: tempFiles.map(file => file.path) }
  })
}

export async function pickVideo({ source }: VideoOptions = {}): Promise<PickedVideo> {
  return played('media.pickVideo', async () => {
    const [file] = await chooseFiles('video/*', false, source)
    if (!file) throw new HostError('chooseVideo:fail cancel', { cancelled: true })
    const tempFilePath = temporary.add(file)
    try {
      const { frame, ...measures } = await readVideo(tempFilePath, 0)
      return { tempFilePath, size: file.size, ...measures, thumbTempFilePath: frame }
    } catch {
      temporary.remove(tempFilePath)
      toast('视频无法读取，换一个试试吧')
      throw new HostError('chooseVideo:fail not readable', { cancelled: true }) // the user knows
    }
  })
}
