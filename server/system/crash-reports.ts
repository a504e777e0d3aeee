import { Hono } from 'hono'
import { bodyLimit } from 'hono/body-limit'
import { text } from '../arguments'
import { LOCAL_APP } from '../local-build.mjs'
import { sourcePlace } from './source-place.mjs'

const MOST_PLACES = 20

/** The place in the source that a place in a built file comes from. */
const sourceOf = (place: string) => sourcePlace(place, `${LOCAL_APP}-maps`)?.name ?? place

/** Only what a terminal shows as it stands. */
const printable = (value: unknown) => text(value).replace(/[^\x20-\x7e\n]/g, '')
/** In the title nobody begins a line of his own, which would pass for one of the services. */
const inLine = (value: unknown) => printable(value).replace(/\n+/g, ' ')

/** Prints what has gone wrong in the app, where an operator's crash service would keep it. */
export function crashReports(log: (line: string) => void) {
  const reports = new Hono()
  reports.post('/', bodyLimit({ maxSize: 2 ** 16 }), async context => {
    const { type, message, stack, page, version } = await context.req.json().catch(() => ({}))
    const fault = [type, message].map(inLine).filter(Boolean).join(': ')
    const places = printable(stack).split('\n').filter(Boolean).slice(0, MOST_PLACES).map(sourceOf)
    const title = `The app has failed. ${fault} (${inLine(page)}, version ${inLine(version)})`
    log([title, ...places].join('\n    at '))
    return context.body(null, 204)
  })
  return reports
}
