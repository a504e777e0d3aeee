import { frameSize } from '@/host/layout'

const BELOW_THE_SCREEN = 3

/**
 * How many rows a `Virtualizer` draws at once (`ssr-count`), before it has measured its room. It keeps to them until the
 * first scroll, whatever comes into the list, so they fill the screen: rows of `height` pixels, or higher ones.
 */
export const firstRows = (height: number) => Math.ceil(frameSize().height / height) + BELOW_THE_SCREEN
