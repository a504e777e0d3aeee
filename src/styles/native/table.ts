import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import postcss from 'postcss'
import { parse } from 'vue/compiler-sfc'
import { styleTables } from '../../../vite/style-tables.ts'
import { fontFaces, project, type Rules } from './project.ts'

const SOURCES = join(import.meta.dirname, '../..')
const read = (path: string) => readFileSync(join(SOURCES, path), 'utf8')

/** Native pages have neither the ready-made controls nor what only pages in the web view need. */
const WEB_ONLY = ['./base.css', './controls.css', './theme-details.css']

/** The rules of each class, and two entries for all. */
interface NativeTable {
  '@FONT-FACE': Record<string, string>[]
  '@TRANSITION': Record<string, unknown>
  [name: string]: any
}

/** The shared stylesheet in one piece, with the rules of its tables. */
function sharedStylesheet() {
  const files: string[] = []
  postcss.parse(read('styles/index.css')).walkAtRules('import', ({ params }) => {
    const file = params.match(/'(.+)'/)![1]!
    if (!WEB_ONLY.includes(file)) files.push(file)
  })
  const css = files.map(file => read(join('styles', file))).join('\n')
  return postcss([styleTables]).process(css, { from: undefined }).css
}

function makeTable(rules: Rules, faces: NativeTable['@FONT-FACE']): NativeTable {
  const transitions = Object.entries(rules).flatMap(([name, contexts]) => {
    const { transitionDuration: duration, transitionProperty: property } = contexts[''] ?? {}
    return duration === undefined ? [] : [[name, { duration, property }]]
  })
  return { ...rules, '@FONT-FACE': faces, '@TRANSITION': Object.fromEntries(transitions) }
}

/** The shared styles for pages that are drawn natively. */
export function nativeTable(css = sharedStylesheet()) {
  return makeTable(project(read('styles/native/exceptions.css'), project(css)), fontFaces(css))
}

/** The components of the native page that bring the shared styles along, and where their own rules stand. */
const components = {
  'role-collection-timelist': 'pages/role/role-collection-timelist.vue',
  'c-nav-collection': 'styles/native/c-nav-collection.css',
  'c-page': 'components/page-shell/c-page.vue',
  postListItem: 'features/posts/post-list-item.vue',
  'c-inline-clamp-text': 'components/text/c-inline-clamp-text.vue',
  'star-newbee-modal': 'features/newcomers/star-newbee-modal.vue',
}

function ownRules(path: string) {
  const text = read(path)
  if (path.endsWith('.css')) return text
  return parse(text)
    .descriptor.styles.map(style => style.content)
    .join('\n')
}

/** The shared styles without the icon font, and with a component's own rules. */
export function componentTable({ '@FONT-FACE': faces, '@TRANSITION': _, ...shared }: NativeTable, own: string) {
  const rules = structuredClone<Rules>(shared)
  for (const [name, contexts] of Object.entries(rules)) {
    if (name === 'iconfont' || contexts['']?.['content:before']) delete rules[name]
  }
  return makeTable(
    project(own, rules),
    faces.filter(face => face.fontFamily !== 'iconfont'),
  )
}

export const TABLE = join(SOURCES, 'styles/generated/native-table.json')

/** A line for each class, so that a change shows where it is. */
const asText = (table: object) =>
  `{\n${Object.entries(table)
    .map(([name, entry]) => `${JSON.stringify(name)}: ${JSON.stringify(entry)}`)
    .join(',\n')}\n}\n`

/** `npm run native-styles`: the table, which is kept in the repository, and the components' own in a folder of theirs. */
export function writeTables(folder: string) {
  const table = nativeTable()
  writeFileSync(TABLE, asText(table))
  mkdirSync(folder, { recursive: true })
  for (const [name, path] of Object.entries(components)) {
    writeFileSync(join(folder, `${name}.json`), asText(componentTable(table, ownRules(path))))
  }
}

const isRecord = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null

/** Names each property in which the table is not what the stylesheet makes it. */
export function differences(stylesheet: Record<string, unknown>, table: Record<string, unknown>, path = ''): string[] {
  return [...new Set([...Object.keys(stylesheet), ...Object.keys(table)])].flatMap(key => {
    const [made, kept] = [stylesheet[key], table[key]]
    const place = `${path} ${key}`.trim()
    if (isRecord(made) && isRecord(kept)) return differences(made, kept, place)
    if (made === kept) return []
    const [now, then] = [made, kept].map(value => JSON.stringify(value) ?? 'nothing')
    return [`${place}: ${now} in the stylesheet, ${then} in the table`]
  })
}
