import { existsSync, readFileSync } from 'node:fs'
import { SourceMap } from 'node:module'
import { join } from 'node:path'

/** A place in a built script, as error reports tell it: "assets/chat-BGTvo0Si.js:2:1045". */
export const PLACE = /assets\/([\w.-]+\.js):(\d+):(\d+)/

/** By their files. To read one takes long, and each report names many places in the same few. */
const maps = new Map()

function readMap(file) {
  if (!maps.has(file) && existsSync(file)) {
    const record = JSON.parse(readFileSync(file, 'utf8'))
    maps.set(file, { record, map: new SourceMap(record) })
  }
  return maps.get(file)
}

/**
 * Where a place in a built script comes from, by the maps that the build has left in a folder. Lines and columns count
 * from 1. What a template was compiled to has no place of its own everywhere: `name` then tells the line nearby.
 * Undefined without a map, and for what the bundler has added.
 */
export function sourcePlace(place, folder) {
  const [, script, line, column] = place.match(PLACE) ?? []
  const known = readMap(join(folder, `${script}.map`))
  if (!known) return
  const { record, map } = known
  const exact = map.findEntry(line - 1, column - 1)
  let found = exact
  while (!found.originalSource && found.generatedColumn > 0) found = map.findEntry(line - 1, found.generatedColumn - 1)
  const { originalSource, originalLine, originalColumn } = found
  if (!originalSource) return
  const source = originalSource.replace(/^(\.\.\/)+/, '')
  const [sourceLine, sourceColumn] = [originalLine + 1, originalColumn + 1]
  return {
    name: found === exact ? `${source}:${sourceLine}:${sourceColumn}` : `${source}, near line ${sourceLine}`,
    file: source,
    line: sourceLine,
    column: sourceColumn,
    text: record.sourcesContent?.[record.sources.indexOf(originalSource)] ?? '',
  }
}
