interface PictureSize {
  type: number
  sizeType: number
  width: number
  height: number
  url?: string
  imageUrl?: string
}

const addressOf = (size?: PictureSize) => size?.imageUrl || size?.url || ''

/** The addresses of a picture message, by what they are for, and its proportions. */
export function pictureOf({ imageInfoArray }: { imageInfoArray?: PictureSize[] }) {
  const sizes = imageInfoArray ?? []
  const original = sizes.find(({ type, sizeType }) => Number(type) === 0 || Number(sizeType) === 1) ?? sizes[0]
  const bubble = sizes[1] ?? original
  const small = sizes.find(({ type }) => Number(type) === 1) ?? bubble
  const measured = [bubble, original].find(size => size?.width && size.height)
  return {
    original: addressOf(original),
    bubble: addressOf(bubble) || addressOf(original),
    small: addressOf(small) || addressOf(original),
    width: measured?.width ?? 0,
    height: measured?.height ?? 0,
  }
}

interface Size {
  width: number
  height: number
}

/** In px. */
const LONGER_SIDE = 155
const SHORTEST_SIDE = 48
/** Icons would be nothing but blur. */
const MOST_ENLARGED = 4

/** The box of a picture in a chat, known before it has loaded. Very long pictures are cropped to it. */
export function pictureBox({ width, height }: Size): Size {
  if (!(width > 0 && height > 0)) return { width: 120, height: 120 }
  const longer = Math.max(width, height)
  const side = Math.min(LONGER_SIDE, longer * MOST_ENLARGED)
  return {
    width: Math.max((width * side) / longer, SHORTEST_SIDE),
    height: Math.max((height * side) / longer, SHORTEST_SIDE),
  }
}

const EMOJI_SIDE = 120

/** Emoji are never enlarged. */
export function emojiBox({ width, height }: Size): Size {
  if (!(width > 0 && height > 0)) return { width: EMOJI_SIDE, height: EMOJI_SIDE }
  const scale = Math.min(EMOJI_SIDE / width, EMOJI_SIDE / height, 1)
  return { width: Math.round(width * scale), height: Math.round(height * scale) }
}
