import { readdirSync } from 'node:fs'
import { join } from 'node:path'
import { fromRoot, importsOf, parse } from './source.mjs'

/** Of `features/`, each of which can be read, and changed, without those that build on it. */
const folderOf = file => /^src\/features\/[^/]+/.exec(file)?.[0]

function remember(read) {
  const known = new Map()
  return key => known.get(key) ?? known.set(key, read(key)).get(key)
}
const filesFrom = remember(file => (/\.(ts|vue)$/.test(file) ? importsOf(file).map(({ to }) => to) : []))
const foldersFrom = remember(folder => {
  const files = readdirSync(folder, { recursive: true }).map(name => fromRoot(join(folder, name)))
  const imported = files.filter(name => !name.includes('.test.')).flatMap(filesFrom)
  return [...new Set(imported.map(folderOf))].filter(name => name && name !== folder)
})

/** The way back, if there is one. */
function wayFrom(start, end, next) {
  const before = new Map([[start, undefined]])
  for (const step of before.keys()) {
    if (step === end) {
      const way = [end]
      while (before.get(way[0])) way.unshift(before.get(way[0]))
      return way
    }
    for (const further of next(step)) if (!before.has(further)) before.set(further, step)
  }
  return undefined
}

/** Files that import each other load in an order that nobody has chosen; folders that do are one. */
export const circleRule = {
  meta: { messages: { circle: 'A circle: {{way}}' } },
  create: context => ({
    Program() {
      const file = fromRoot(context.filename)
      const source = parse(file, context.sourceCode.text)
      const folder = folderOf(file)
      for (const { place, to } of importsOf(file, source)) {
        const other = folderOf(to)
        const way =
          wayFrom(to, file, filesFrom) ?? (folder && other && other !== folder && wayFrom(other, folder, foldersFrom))
        if (!way) continue
        const { line, character } = source.getLineAndCharacterOfPosition(place)
        const loc = { line: line + 1, column: character }
        context.report({ loc, messageId: 'circle', data: { way: [way.at(-1), ...way].join(' → ') } })
      }
    },
  }),
}
