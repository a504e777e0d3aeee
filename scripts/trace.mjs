// Leads from error reports to their lines in the source: npm run trace -- report.json [folder of source maps]
import { existsSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import ts from 'typescript'
import { parse } from 'vue/compiler-sfc'
import { LOCAL_APP } from '../server/local-build.mjs'
import { PLACE, sourcePlace } from '../server/system/source-place.mjs'

const [report = '-', ...named] = process.argv.slice(2)
const folders = named.length ? named : ['dist-maps', `${LOCAL_APP}-maps`]

function fail(reason) {
  console.error(reason)
  process.exit(1)
}

/** The code of a component stands in the lines that it has in its file. */
function codeOf({ file, text }) {
  if (!file.endsWith('.vue')) return text
  const { script, scriptSetup } = parse(text, { pad: 'line' }).descriptor
  return (scriptSetup ?? script)?.content ?? ''
}

/** The function around a place, by the name that it or what it is given to has. */
function functionAt(place) {
  const source = ts.createSourceFile(`${place.file}.ts`, codeOf(place), ts.ScriptTarget.Latest, true)
  if (place.line > source.getLineStarts().length) return ''
  const at = source.getPositionOfLineAndCharacter(place.line - 1, 0) + place.column - 1
  let name = ''
  const visit = node => {
    if (at < node.getStart() || at >= node.end) return
    const named = ts.isFunctionLike(node) && (node.name ?? node.parent.name)
    if (named) name = named.getText()
    ts.forEachChild(node, visit)
  }
  visit(source)
  return name
}

function describe(place) {
  const found = sourcePlace(place, maps)
  if (!found) return `${place} (no source known)`
  const name = functionAt(found)
  return `${found.name}${name && ` in ${name}`}`
}

/** A report is a record; a place or a stack copied from anywhere will do too. */
function read(text) {
  try {
    const { type, message, page, version, stack = '' } = JSON.parse(text)
    return { title: `${[type, message].filter(Boolean).join(': ')} (${page}, version ${version})`, stack }
  } catch {
    return { stack: text }
  }
}

if (report === '-' && process.stdin.isTTY) fail('Name a report: npm run trace -- report.json [folder of source maps]')
if (report !== '-' && !PLACE.test(report) && !existsSync(report)) fail(`There is no file ${report}`)
const text = PLACE.test(report) ? report : readFileSync(report === '-' ? 0 : report, 'utf8')
// A file may hold one report, written over several lines, or one in each line.
const whole = read(text)
const reports = whole.title ? [whole] : text.split('\n').map(read)
const places = reports.flatMap(({ stack }) => stack.match(new RegExp(PLACE, 'g')) ?? [])
if (!places.length) fail('No report names a place such as assets/chat-BGTvo0Si.js:2:1045')
const scripts = places.map(place => place.match(PLACE)[1])
const maps = folders.find(folder => scripts.some(name => existsSync(join(folder, `${name}.map`))))
if (!maps)
  fail(
    `${folders.join(' and ')}: no map of ${scripts[0]}. Name the folder that was kept with the release that the report is from.`,
  )

for (const { title, stack } of reports) {
  if (title) console.log(title)
  for (const place of stack.match(new RegExp(PLACE, 'g')) ?? []) console.log(`${title ? '  ' : ''}${describe(place)}`)
}
