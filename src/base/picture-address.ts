export const isWebAddress = (address: string) => /^https?:/.test(address)

/** The address comes from messages of others, and so may be anything. */
export const withoutQuery = (address: string | null | undefined) =>
  typeof address === 'string' ? address.split('?')[0]! : ''

/** The sizes and formats in which pictures may be asked for. Strangers can ask too, so no others are computed. */
export const pictureVersions = [
  'thumbnail/96x',
  'thumbnail/128x',
  'thumbnail/150x150>',
  'thumbnail/192x',
  'thumbnail/192x/format/webp',
  'thumbnail/256x',
  'thumbnail/300x',
  'thumbnail/384x',
  'thumbnail/512x',
  'thumbnail/750x750>',
  'format/jpg/size-limit/100k!',
  'format/webp',
  'format/webp/quality/60/ignore-error/1',
  'format/webp/quality/75/ignore-error/1',
  'format/webp/quality/100/ignore-error/1',
] as const
export type PictureVersion = (typeof pictureVersions)[number]

/** Replaces the version that the address may name already. */
export const pictureIn = (version: PictureVersion, address: string) => `${withoutQuery(address)}?imageMogr2/${version}`

export function getCompressedUrl(address: string | null | undefined) {
  const path = withoutQuery(address)
  return path && pictureIn(/\.png$/i.test(path) ? 'format/webp' : 'format/jpg/size-limit/100k!', path)
}
