import { HostError } from '../error'
import { nextRender } from '../layout'
import { saveCanvas } from './canvas'

// Phones give up on larger canvases; a long poster gets fewer points instead of staying empty.
const MOST_POINTS = 16_000_000
const LONGEST_SIDE = 16_000

const EMPTY_PICTURE = 'data:image/gif;base64,R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7'

const scaleFor = (width: number, height: number, density: number) =>
  Math.min(density, Math.sqrt(MOST_POINTS / (width * height)), LONGEST_SIDE / Math.max(width, height))

async function waitForPictures(element: Element) {
  const pictures = [...element.querySelectorAll('img')].filter(picture => picture.src)
  for (const picture of pictures) {
    picture.loading = 'eager'
    const hasFailed = picture.complete && !picture.naturalWidth
    if (hasFailed) picture.setAttribute('src', picture.getAttribute('src')!) // the network may be back
  }
  await Promise.all(pictures.map(picture => picture.decode()))
}

/** Those of its own texts alone: others may be on their way for long. */
function waitForFonts(element: Element) {
  const parts = [element, ...element.querySelectorAll('*')]
  const families = new Set(parts.map(part => getComputedStyle(part).fontFamily))
  return Promise.allSettled([...families].map(family => document.fonts.load(`16px ${family}`)))
}

/**
 * Draws an element as it stands on the screen into a temporary PNG file, in the points of the screen or as many of them
 * to a pixel as `density` says. The caller removes the file after use. Pictures of other origins need CORS headers: use local copies.
 */
export async function capture(
  element: Element | null | undefined,
  { background, density = devicePixelRatio }: { background?: string; density?: number } = {},
) {
  if (!element?.isConnected) throw new HostError('capture:fail no such element')
  const { domToCanvas } = await import('modern-screenshot')
  await nextRender()
  await waitForFonts(element)
  let unreadable = false
  try {
    await waitForPictures(element)
  } catch {
    unreadable = true
  }
  const { offsetWidth: width, offsetHeight: height } = element as HTMLElement
  if (!width || !height) throw new HostError('capture:fail element without size')
  const drawing = await domToCanvas(element, {
    scale: scaleFor(width, height, density),
    backgroundColor: background,
    fetch: {
      placeholderImage() {
        unreadable = true
        return EMPTY_PICTURE
      },
    },
  })
  if (unreadable) throw new HostError('capture:fail a picture is not readable')
  return saveCanvas(drawing)
}
