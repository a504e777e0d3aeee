import { existsSync, readFileSync } from 'node:fs'
import { SourceMap } from 'node:module'
import { Hono } from 'hono'
import { bodyLimit } from 'hono/body-limit'
import { text } from '../arguments'

/** Where the build puts the maps of its files. They are not served. */
const MAPS = 'dist-maps'
const PLACE = /^assets\/([\w.-]+\.js):(\d+):(\d+)$/

const MOST_PLACES = 20

/** The place in the source that a place in a built file comes from. */
function sourceOf(place: string) {
  const [, file, line, column] = place.match(PLACE) ?? []
  if (!file || !existsSync(`${MAPS}/${file}.map`)) return place
  const map = new SourceMap(JSON.parse(readFileSync(`${MAPS}/${file}.map`, 'utf8')))
  const entry = map.findEntry(Number(line) - 1, Number(column) - 1)
  // What the bundler has added comes from no source.
  if (!('originalSource' in entry) || !entry.originalSource) return place
  return `${entry.originalSource.replace(/^(\.\.\/)+/, '')}:${entry.originalLine + 1}:${entry.originalColumn + 1}`
}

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
