import { frameSize } from '@/host/layout'

/**
 * How many rows a `Virtualizer` draws at once (`ssr-count`), before it has measured its room. It keeps to them until the
 * first scroll, whatever comes into the list, so they fill the screen: rows of `height` pixels, or higher ones. A few lie
 * below it, since every page has a bar.
 */
export const firstRows = (height: number) => Math.ceil(frameSize().height / height)
