import type { Sharp } from 'sharp'

const KB = 1024

/** The widths tried, the first one fit for any phone, until the picture is small enough. */
const WIDTHS = [1440, 1080, 720, 480]

const render = async (picture: Sharp) => {
  const { data, info } = await picture.toBuffer({ resolveWithObject: true })
  return { content: new Uint8Array(data), type: `image/${info.format}` }
}

async function shrink(picture: Sharp, limit: number) {
  let result = await render(picture.resize({ width: WIDTHS[0], withoutEnlargement: true }))
  for (const width of WIDTHS.slice(1)) {
    if (result.content.length <= limit) break
    result = await render(picture.resize({ width, withoutEnlargement: true }))
  }
  return result
}

/**
 * What the object store makes of a picture when its address ends in instructions, such as
 * "?imageMogr2/thumbnail/300x". Null where the file itself is the answer: GIFs go on moving.
 */
export async function smallPicture(file: string, search: string) {
  if (!search.startsWith('?imageMogr2/') || !/\.(jpe?g|png|webp)$/.test(file)) return null
  const numberOf = (pattern: RegExp) => Number(pattern.exec(search)?.[1]) || undefined
  const width = numberOf(/\/thumbnail\/(\d+)x/)
  const height = numberOf(/\/thumbnail\/\d*x(\d+)/)
  const quality = numberOf(/\/quality\/(\d+)/)
  const limit = numberOf(/\/size-limit\/(\d+)k/)
  try {
    const { default: sharp } = await import('sharp')
    const picture = sharp(file).autoOrient()
    if (width || height) picture.resize({ width, height, fit: 'inside', withoutEnlargement: true })
    if (search.includes('/format/webp')) picture.webp({ quality })
    if (search.includes('/format/jpg')) picture.flatten({ background: 'white' }).jpeg({ quality })
    return await (limit ? shrink(picture, limit * KB) : render(picture))
  } catch {
    return null
  }
}
