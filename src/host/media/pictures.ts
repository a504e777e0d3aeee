import { toAddress } from '../drawing/canvas'
import { HostError } from '../error'
import { readFile } from '../files'
import { temporary } from '../files/temporary'
import { setCover } from '../notices'
import { shell } from '../shell'
import { played } from '../stand-in'

/** `path` is an address that can be drawn. */
export async function imageInfo(source: string) {
  const path = await toAddress(source)
  const picture = new Image()
  picture.src = path
  try {
    await picture.decode()
  } catch {
    throw new HostError('getImageInfo:fail not readable')
  }
  return { width: picture.naturalWidth, height: picture.naturalHeight, path }
}

/** Shows pictures over the whole screen, beginning with one of them. */
export async function previewImages(sources: string[], current: string | number = 0) {
  const [{ showPictures }, ...images] = await Promise.all([import('./picture-viewer'), ...sources.map(toAddress)])
  const startPosition = typeof current === 'number' ? current : Math.max(0, sources.indexOf(current))
  const options = {
    images,
    startPosition,
    closeOnPopstate: false,
    overlayStyle: { background: '#000' },
    onClose: () => setCover(),
    zIndex: 13_000, // above the popups of pages, below the notices
  }
  const preview = showPictures(options)
  setCover(() => preview?.close())
}

/** A browser has no album: it downloads the file. */
export const saveToAlbum = (path: string) =>
  played('media.saveToAlbum', async () => {
    const file = await readFile(path)
    if (shell.offers('media.saveToAlbum')) return shell.call('media.saveToAlbum', file)
    const address = temporary.add(file)
    const extension = file.type.split('/')[1]?.replace('jpeg', 'jpg') ?? 'png'
    const link = Object.assign(document.createElement('a'), {
      href: address,
      download: `云栖屿-${Date.now()}.${extension}`,
    })
    link.click()
    setTimeout(() => temporary.remove(address), 60_000) // the download reads it after this call
  })
