import { HostError } from '../error'
import { temporary } from '../files/temporary'
import { toast } from '../notices'
import { played } from '../stand-in'
import { readVideo } from './video'

export interface Picked {
  path: string
  /** The same as `path`. */
  tempFilePath: string
  size: number
  type: string
  name: string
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
  /** A browser always gives the original. */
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

function toPicked(file: File): Picked {
  const path = temporary.add(file)
  return { path, tempFilePath: path, size: file.size, type: file.type, name: file.name }
}

/** Some phones keep pictures in a form that their browser can't show, and anything can bear a picture's name. */
async function isReadable({ path }: Picked) {
  const picture = new Image()
  picture.src = path
  try {
    await picture.decode()
    return true
  } catch {
    temporary.remove(path)
    return false
  }
}

export async function pickImages({ count = 1, source, extension }: ImageOptions = {}) {
  return played('media.pickImages', async () => {
    const files = await chooseFiles(extension ? mediaTypes(extension) : 'image/*', count > 1, source)
    if (!files.length) throw new HostError('chooseImage:fail cancel', { code: 12, cancelled: true })
    if (files.length > count) toast(`最多选择${count}张图片`)
    const picked = files.slice(0, count).map(toPicked)
    const readable = await Promise.all(picked.map(isReadable))
    const tempFiles = picked.filter((_, index) => readable[index])
    if (tempFiles.length < picked.length) toast('有图片无法读取，换一张试试吧')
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
