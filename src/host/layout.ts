import { nextTick } from 'vue'

export interface Rect {
  left: number
  top: number
  right: number
  bottom: number
  width: number
  height: number
}

/** The app's frame: on a computer it is narrower than the window. */
export const frameRect = (): Rect => document.body.getBoundingClientRect()

let size: Pick<Rect, 'width' | 'height'> | undefined
addEventListener('resize', () => (size = undefined))
/** Measured once for each size of the window: to ask the browser while a page renders would have it lay that out. */
export function frameSize() {
  if (size?.width && size.height) return size // before its styles the frame has no height
  const { width, height } = frameRect()
  return (size = { width, height })
}

/** Between two frames, when the browser has nothing better to do; after half a second in any case. */
export const whenIdle = (work: () => void) =>
  void ('requestIdleCallback' in window ? requestIdleCallback(work, { timeout: 500 }) : setTimeout(work, 50))

/** While it comes in, the page beneath it isn't out of reach yet. */
const topPage = () => [...document.querySelectorAll('.app-page:not([inert])')].at(-1)

/** A text is a selector; without `within` the page in front is searched, then what lies outside the pages. */
function find(target: string | Element, within?: Element | null): Element[] {
  if (typeof target !== 'string') return target.isConnected ? [target] : []
  if (within) return [...within.querySelectorAll(target)]
  const inPage = topPage()?.querySelectorAll(target)
  return [...(inPage?.length ? inPage : document.querySelectorAll(target))]
}

function measure(element: Element): Rect {
  const frame = frameRect()
  const { left, top, width, height } = element.getBoundingClientRect()
  const x = left - frame.left
  const y = top - frame.top
  return { left: x, top: y, right: x + width, bottom: y + height, width, height }
}

interface Search {
  /** Pages that lie under another one measure their own parts by this. */
  within?: Element | null
}

/** The place of an element in the frame, after the next render. Null when it is missing; height 0 = not laid out yet. */
export const rect = async (target: string | Element, search?: Search) => (await rects(target, search))[0] ?? null

export async function rects(target: string | Element, { within }: Search = {}): Promise<Rect[]> {
  await nextRender()
  return find(target, within).map(measure)
}

/** A finger on its middle meets the element itself, not what floats above it. */
export function isOnTop(element: Element) {
  const { left, top, width, height } = element.getBoundingClientRect()
  return element.contains(document.elementFromPoint(left + width / 2, top + height / 2))
}

/** Whether any that the selector names is to be seen, on the page in front or above the pages. */
export const isAnySeen = (selector: string) =>
  [...document.querySelectorAll(selector)].some(
    element =>
      !element.closest('[inert]') &&
      element.getClientRects().length > 0 &&
      getComputedStyle(element).visibility === 'visible',
  )

/** Where the words of an element stand in the window; of what is cut off, only the part that shows. */
export function wordsOn(element: Element, { except }: { except: Element }) {
  const boxes: Pick<Rect, 'left' | 'right' | 'top' | 'bottom'>[] = []
  const range = document.createRange()
  const texts = document.createTreeWalker(element, NodeFilter.SHOW_TEXT)
  while (texts.nextNode()) {
    const { currentNode: text } = texts
    if (!text.nodeValue?.trim() || except.contains(text)) continue
    range.selectNodeContents(text)
    const { left, right, top, bottom } = range.getBoundingClientRect()
    const shown = text.parentElement!.getBoundingClientRect()
    if (bottom > top) boxes.push({ left, right: Math.min(right, shown.right), top, bottom })
  }
  return boxes
}

/** Whether a finger is, or was when it left, on the element. */
export const isOn = (element: Element, { clientX, clientY }: Touch) =>
  element.contains(document.elementFromPoint(clientX, clientY))

/**
 * Tells when the visible share of the element passes a threshold, and once at the start. What lies within `margin` around
 * the screen counts as visible.
 */
export function observe(
  element: Element,
  { threshold = 0, margin }: { threshold?: number | number[]; margin?: string },
  fn: (state: { visible: boolean; ratio: number }) => void,
) {
  const observer = new IntersectionObserver(
    entries => {
      const { isIntersecting, intersectionRatio } = entries.at(-1)!
      fn({ visible: isIntersecting, ratio: intersectionRatio })
    },
    // The parts of a page that scroll have edges of their own.
    { threshold, rootMargin: margin, scrollMargin: margin },
  )
  observer.observe(element)
  return () => observer.disconnect()
}

/** Whenever something comes into an element or leaves it. Answers the function that ends it. */
export function observeContent(element: Element, fn: () => void) {
  const observer = new MutationObserver(fn)
  observer.observe(element, { childList: true, subtree: true })
  return () => observer.disconnect()
}

/**
 * Tells the element's size when it changes, and once at the start. Hidden elements have none. Of several it tells the
 * last that has changed.
 */
export function observeSize(elements: Element | Element[], fn: (size: { width: number; height: number }) => void) {
  const observer = new ResizeObserver(entries => {
    const { inlineSize: width, blockSize: height } = entries.at(-1)!.borderBoxSize[0]!
    fn({ width, height })
  })
  for (const element of [elements].flat()) observer.observe(element)
  return () => observer.disconnect()
}

/** Tells the place of an element in the frame whenever it has changed, and once at the start. */
export function follow(element: Element, fn: (place: Rect) => void) {
  let last = ''
  let frame = 0
  function look() {
    const place = measure(element)
    const now = `${place.left} ${place.top} ${place.width} ${place.height}`
    if (now !== last) fn(place)
    last = now
    if (element.isConnected) frame = requestAnimationFrame(look)
  }
  look()
  return () => cancelAnimationFrame(frame)
}

export const nextRender = () => nextTick()

/** Hidden pages are not drawn. */
const LONGEST_FRAME = 300

let nextFrame: Promise<void> | undefined

/** Resolves when what has changed by now is on the screen: for work that the user need not wait for. */
export const painted = () =>
  (nextFrame ??= new Promise<void>(resolve => {
    requestAnimationFrame(() => {
      nextFrame = undefined // what changes later is on a later one
      setTimeout(resolve)
    })
    setTimeout(resolve, LONGEST_FRAME)
  }))

/** Stands still while the browser works at a frame. */
const frameTime = () => document.timeline?.currentTime ?? performance.now()

/** Before the next frame is drawn, and not this one. No timer: while a finger moves, the browser puts those off. */
export function inNextFrame(fn: () => void) {
  const thisFrame = frameTime()
  const look = () => (frameTime() === thisFrame ? requestAnimationFrame(look) : fn())
  requestAnimationFrame(look)
}

/** In ms: what has scrolled so lately is flying, and a finger that comes down stops it. */
const FLIES = 150
/** On a busy phone there is no news of the scroll place until its next frame, which may take longer than that. */
const FLIES_FRAMES = 3
let scrolledAt = -Infinity
let framesLeft = 0
const countFrame = () => void (--framesLeft > 0 && requestAnimationFrame(countFrame))
function noteScroll({ timeStamp }: Event) {
  scrolledAt = timeStamp
  if (!framesLeft) requestAnimationFrame(countFrame)
  framesLeft = FLIES_FRAMES
}
addEventListener('scroll', noteScroll, { capture: true, passive: true })
export const hasJustScrolled = (time: number) => framesLeft > 0 || time - scrolledAt < FLIES

export function onResize(fn: (size: { windowWidth: number; windowHeight: number }) => void) {
  const tell = () => fn({ windowWidth: frameSize().width, windowHeight: frameSize().height })
  addEventListener('resize', tell)
  return () => removeEventListener('resize', tell)
}

const FRAME_RPX = 750

/** A length for `style`; 750 are the frame's width. */
export const rpx = (length: number) => `calc(var(--rpx) * ${length})`
/** For lengths that callers give as texts: "300rpx", "100%". */
export const cssLength = (text: string) => text.replace(/(-?[\d.]+)rpx\b/g, (_, length) => rpx(Number(length)))
export const toPx = (length: number) => (length * frameSize().width) / FRAME_RPX
export const toRpx = (px: number) => (px * FRAME_RPX) / frameSize().width

interface ScrollTarget {
  top?: number
  left?: number
  /** Brings this part of the area to its upper edge. */
  into?: string | Element
  /** To the very end. */
  end?: boolean
  smooth?: boolean
}

/** A command: asking twice for the same place moves twice. */
export function scrollTo(area: Element, { top, left, into, end, smooth }: ScrollTarget) {
  const behavior = smooth ? 'smooth' : 'instant'
  const part = into && find(into, area)[0]
  if (into && !part) return
  if (part) {
    const from = area.getBoundingClientRect()
    const to = part.getBoundingClientRect()
    area.scrollBy({ top: to.top - from.top, left: to.left - from.left, behavior })
  } else area.scrollTo({ top: end ? area.scrollHeight : top, left, behavior })
}

/**
 * Whether a part of `within` around the target scrolls sideways: a finger there moves that part, nothing else. With
 * `towards`, above 0 for the right, only a part that has something left to show there counts.
 */
export function scrollsSideways(target: EventTarget | null, within: Element, towards?: number) {
  for (let part = target as Element | null; part && part !== within; part = part.parentElement) {
    const beyond = part.scrollWidth - part.clientWidth
    if (beyond < 1 || !/auto|scroll/.test(getComputedStyle(part).overflowX)) continue
    const left = towards === undefined ? beyond : towards > 0 ? beyond - part.scrollLeft : part.scrollLeft
    if (left >= 1) return true
  }
  return false
}

/** The part around an element that scrolls up and down, and so cuts off what reaches out of it. */
export function scrollAreaAround(element: Element) {
  let area = element.parentElement
  while (area && !/auto|scroll/.test(getComputedStyle(area).overflowY)) area = area.parentElement
  return area ?? document.body
}

export const prefersLessMotion = () => matchMedia('(prefers-reduced-motion: reduce)').matches
