import { $const } from '@/base/constants'
import { pictureIn, withoutQuery, type PictureVersion } from '@/base/picture-address'

export interface Processing {
  compress?: PictureVersion
  /** Of PNG pictures, which come as WebP; 0 means the best. */
  compressQuality?: 0 | 60 | 75 | 100
}

const SMALL_JPG = 'format/jpg/size-limit/100k!'

const KNOWN = /^(https?:\/\/|data:image\/|blob:|file:\/\/|content:\/\/|_doc\/|_www\/|@?\/|\.\.?\/)/i
const UNCHANGED = /^(\/|data:|blob:|file:|content:|_doc\/|_www\/)/i

/** The local services' store has an address without a host. */
const isUploaded = (source: string) => source.startsWith(`${$const.mediaUrl}/`)

/** A source that a picture can have, trimmed; "" for anything else. */
export const knownSource = (source: unknown) => {
  const text = typeof source === 'string' ? source.trim() : ''
  return KNOWN.test(text) ? text : ''
}

/** Web pictures and uploaded ones are asked for in a size fit for a phone. */
export function processedSource(source: string, { compress = SMALL_JPG, compressQuality = 100 }: Processing = {}) {
  if (source.startsWith('@')) return source.slice(1)
  if (!source || (UNCHANGED.test(source) && !isUploaded(source))) return source
  const path = withoutQuery(source)
  if (/\.gif$/i.test(path)) return path
  if (compress !== SMALL_JPG || !/\.png$/i.test(path)) return pictureIn(compress, path)
  return pictureIn(`format/webp/quality/${compressQuality || 100}/ignore-error/1`, path)
}
