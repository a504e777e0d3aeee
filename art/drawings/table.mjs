import { readFileSync } from 'node:fs'

/** Rows of a table under tables/ as records named by its first line. */
export function readTable(name) {
  const [head, ...rows] = readFileSync(new URL(`../tables/${name}.tsv`, import.meta.url), 'utf8')
    .trimEnd()
    .split('\n')
    .map(line => line.split('\t'))
  return rows.map(row => Object.fromEntries(head.map((column, i) => [column, row[i] ?? ''])))
}
