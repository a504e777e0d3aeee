import { join } from 'node:path'
import type { MiddlewareHandler } from 'hono'
import { smallPicture } from './small-pictures'

const PICTURE = /^\/content\/(?:[\w-]+\/)*[\w@-]+\.(?:png|webp)$/
/** How many small versions are kept; lists ask for the same few over and over. */
const KEPT = 2000

/** The content host's pictures in the size that their address asks for. Whole ones are plain files of `folder`. */
export function smallContent(folder: string): MiddlewareHandler {
  const made = new Map<string, ReturnType<typeof smallPicture>>()
  return async (context, next) => {
    const { pathname, search } = new URL(context.req.url)
    if (!search.startsWith('?imageMogr2/') || !PICTURE.test(pathname)) return next()
    const address = pathname + search
    if (made.size > KEPT) made.clear()
    if (!made.has(address)) made.set(address, smallPicture(join(folder, pathname), search))
    const small = await made.get(address)
    return small ? context.body(small.content, 200, { 'Content-Type': small.type }) : next()
  }
}
