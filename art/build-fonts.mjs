/** Copies the text fonts of tables/fonts.tsv out of their packages, with their licences. */
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { readTable } from './drawings/table.mjs'

const require = createRequire(import.meta.url)
/** Digits come with the app, the others from the content host. */
const folderOf = font =>
  new URL(`../public/${font === 'barlow-condensed' ? 'static' : 'content'}/fonts/`, import.meta.url)
const licences = new Map()
let bytes = 0

for (const font of ['barlow-condensed', 'others']) mkdirSync(folderOf(font), { recursive: true })
const fonts = readTable('fonts')
for (const { font, weight } of fonts) {
  const script = font === 'barlow-condensed' ? 'latin' : 'chinese-simplified'
  const content = readFileSync(require.resolve(`@fontsource/${font}/files/${font}-${script}-${weight}-normal.woff2`))
  writeFileSync(new URL(`${font}-${weight}.woff2`, folderOf(font)), content)
  bytes += content.length
  licences.set(font, readFileSync(require.resolve(`@fontsource/${font}/LICENSE`), 'utf8'))
}
const texts = [...licences].map(([font, text]) => `${font}\n\n${text}`).join('\n\n')
for (const font of ['barlow-condensed', 'others']) writeFileSync(new URL('FONT-LICENSES.txt', folderOf(font)), texts)
console.log(`${fonts.length} fonts, ${(bytes / 1024 / 1024).toFixed(1)} MB`)
