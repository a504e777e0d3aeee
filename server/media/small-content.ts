import { join } from 'node:path'
import type { MiddlewareHandler } from 'hono'
import { inTurn, smallPicture, versionAsked } from './small-pictures'

const PICTURE = /^\/content\/(?:[\w-]+\/)*[\w@-]+\.(?:png|webp)$/
/** How many small versions are kept; lists ask for the same few over and over. */
const KEPT = 2000

/** The content host's pictures in the size that their address asks for. Whole ones are plain files of `folder`. */
export function smallContent(folder: string): MiddlewareHandler {
  const made = new Map<string, Awaited<ReturnType<typeof smallPicture>>>()
  return async (context, next) => {
    const { url, path } = context.req
    const version = PICTURE.test(path) && versionAsked(url)
    if (!version) return next()
    const address = `${path}?${version}`
    /** Another phone may have asked for it meanwhile. */
    const make = async () => made.get(address) ?? smallPicture(join(folder, path), version)
    const small = made.get(address) ?? (await inTurn(context, make))
    if (!small) return next()
    if (made.size > KEPT) made.clear()
    made.set(address, small)
    return context.body(small.content, 200, { 'Content-Type': small.type })
  }
}
