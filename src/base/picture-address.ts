export const isWebAddress = (address: string) => /^https?:/.test(address)

/** Cards may bring anything for an address. */
export const withoutQuery = (address: string | null | undefined) =>
  typeof address === 'string' ? address.split('?')[0]! : ''

/** The object store makes the smaller picture by itself. */
export function getCompressedUrl(address: string | null | undefined) {
  const path = withoutQuery(address)
  if (!path) return ''
  return `${path}?imageMogr2/format/${/\.png$/i.test(path) ? 'webp' : 'jpg/size-limit/100k!'}`
}
