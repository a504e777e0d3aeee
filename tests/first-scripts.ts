import { readFileSync } from 'node:fs'
import { gzipSync } from 'node:zlib'
import { LOCAL_APP } from '../server/local-build.mjs'

/** In kB gzip. */
export const MOST_FIRST_SCRIPTS = 150

/** The scripts that the built app's document names: the first page and the start-up behind it. In kB gzip. */
export function firstScripts() {
  const names = readFileSync(`${LOCAL_APP}/index.html`, 'utf8').matchAll(/(?:src|href)="\.\/(assets\/[^"]+\.js)"/g)
  return [...names].reduce((sum, [, name]) => sum + gzipSync(readFileSync(`${LOCAL_APP}/${name}`)).length, 0) / 1000
}
