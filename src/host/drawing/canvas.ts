import { HostError } from '../error'
import { files } from '../files'
import { temporary } from '../files/temporary'

interface Size {
  width: number
  height: number
}

type PictureType = 'image/png' | 'image/jpeg'

/** An address that a picture, sound or font can load: that of a path of `files`, or the address itself. */
export const toAddress = async (source: string) => (/^_(doc|www)\//.test(source) ? files.url(source) : source)

/** Writes what the canvas shows into a temporary file. */
export const saveCanvas = (canvas: HTMLCanvasElement, type: PictureType = 'image/png') =>
  new Promise<string>((resolve, reject) =>
    canvas.toBlob(picture => {
      if (picture) resolve(temporary.add(picture))
      else reject(new HostError('canvas:fail too large to save'))
    }, type),
  )

/**
 * Prepares an empty drawing surface of that many points. One that is on no page would write Chinese in its Japanese forms
 * without the language.
 */
export function canvas(element: HTMLCanvasElement, width: number, height: number) {
  Object.assign(element, { width, height, lang: document.documentElement.lang })
  return element.getContext('2d')!
}

/** A file of the given size with all that the canvas shows. Photographs are much smaller as JPEG. */
export function exportCanvas(element: HTMLCanvasElement, { width, height }: Size, type: PictureType = 'image/png') {
  if (element.width === width && element.height === height) return saveCanvas(element, type)
  const scaled = document.createElement('canvas')
  const context = canvas(scaled, width, height)
  context.imageSmoothingQuality = 'high'
  context.drawImage(element, 0, 0, width, height)
  return saveCanvas(scaled, type)
}

/** A picture to draw. One from another origin needs CORS headers, or the canvas could not be saved. */
export async function loadPicture(source: string): Promise<CanvasImageSource> {
  const picture = new Image()
  const address = await toAddress(source)
  // The app's own would else be fetched once more for whatever else shows it.
  if (new URL(address, location.href).origin !== location.origin) picture.crossOrigin = 'anonymous'
  picture.src = address
  try {
    await picture.decode()
  } catch {
    throw new HostError(`loadPicture:fail not readable: ${source}`)
  }
  return picture
}

/** A drawing surface that is on no page. */
export function offscreen(width: number, height: number) {
  const element = document.createElement('canvas')
  return { element, pen: canvas(element, width, height) }
}
