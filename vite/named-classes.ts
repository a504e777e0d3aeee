import { readFileSync, readdirSync } from 'node:fs'
import { join } from 'node:path'
import type { Plugin as PostcssPlugin } from 'postcss'
import { normalizePath, type Plugin } from 'vite'

const SOURCES = normalizePath(join(import.meta.dirname, '../src/'))
const STYLES = `${SOURCES}styles/`

/** The tables name all there could be, tests what should be. */
const isSource = (file: string) =>
  file.startsWith(SOURCES) && !file.startsWith(STYLES) && /\.(vue|ts)$/.test(file) && !file.endsWith('.test.ts')

/** Any word may be the name of a class, and what stands before a value may begin one: `icon-${name}`. */
export function readNames(sources: string[]) {
  const words = new Set<string>()
  const beginnings = new Set<string>()
  function read(source: string) {
    for (const [word] of source.matchAll(/[\w-]+/g)) words.add(word)
    for (const [, beginning] of source.matchAll(/(?<=[`\s])([a-z][\w-]*)\$\{/gi)) beginnings.add(beginning!)
    for (const [, beginning] of source.matchAll(/'([a-z][\w-]*)' \+/gi)) beginnings.add(beginning!)
  }
  sources.forEach(read)

  /** Controls name their own, transitions are named without what follows. */
  function isNamed(name: string) {
    const plain = name.replace(/-(enter|leave|move)(-(from|active|to))?$/, '')
    return name.startsWith('van-') || words.has(plain) || [...beginnings].some(beginning => name.startsWith(beginning))
  }
  return { read, isNamed }
}

type Names = ReturnType<typeof readNames>

/** Takes out of the shared stylesheets what no source can use, and tells the names that it has `left` out. */
export const namedClasses = (names: () => Names, left = new Set<string>()): PostcssPlugin => ({
  postcssPlugin: 'named-classes',
  OnceExit(root) {
    if (!normalizePath(root.source?.input.file ?? '').startsWith(STYLES)) return
    const { isNamed } = names()
    // Of what stands in brackets, as in `:is(.a, .b)`, one is enough.
    const classesOf = (selector: string) =>
      [...selector.replace(/\(.*\)/g, '').matchAll(/\.([a-z_-][\w-]*)/gi)].map(([, name]) => name!)
    function isUsed(selector: string) {
      const unnamed = classesOf(selector).filter(name => !isNamed(name))
      unnamed.forEach(name => left.add(name))
      return !unnamed.length
    }
    root.walkRules(rule => {
      const used = rule.selectors.filter(isUsed)
      if (!used.length) rule.remove()
      else if (used.length < rule.selectors.length) rule.selectors = used
    })
  },
})

let known: Names | undefined
const sourceNames = () =>
  (known ??= readNames(
    readdirSync(SOURCES, { recursive: true, encoding: 'utf8' })
      .map(name => normalizePath(join(SOURCES, name)))
      .filter(isSource)
      .map(file => readFileSync(file, 'utf8')),
  ))
const left = new Set<string>()
export const sharedStyles = namedClasses(sourceNames, left)

/** `npm run dev`: a class that is named for the first time comes at once. */
export const newlyNamedClasses = (): Plugin => ({
  name: 'newly-named-classes',
  apply: 'serve',
  configureServer({ watcher, environments: { client } }) {
    function look(path: string) {
      const file = normalizePath(path)
      if (!isSource(file)) return
      const { read, isNamed } = sourceNames()
      read(readFileSync(file, 'utf8'))
      if (![...left].some(isNamed)) return
      left.clear()
      for (const sheet of ['index.css', 'later.css'])
        for (const module of client.moduleGraph.getModulesByFile(STYLES + sheet) ?? []) void client.reloadModule(module)
    }
    watcher.on('add', look)
    watcher.on('change', look)
  },
})
