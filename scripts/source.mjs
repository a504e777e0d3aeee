import { existsSync, readFileSync } from 'node:fs'
import { dirname, join, relative } from 'node:path'
import ts from 'typescript'

const SCRIPT = /<script\b[^>]*\bsetup\b[^>]*>([\s\S]*?)<\/script>/

/** The code of a component stands in the lines that it has in its file. */
function codeOf(file, text) {
  if (!file.endsWith('.vue')) return text
  const script = SCRIPT.exec(text)
  if (!script) return ''
  return text.slice(0, script.index).replace(/[^\n]+/g, '') + script[1]
}

export const parse = (file, text = readFileSync(file, 'utf8')) =>
  ts.createSourceFile(`${file}.ts`, codeOf(file, text), ts.ScriptTarget.Latest, true)

/** The file that an import names, from the root of the project; nothing for a package. */
export function resolveImport(file, name) {
  if (!/^(@\/|\.)/.test(name)) return undefined
  const path = name.startsWith('@/') ? join('src', name.slice(2)) : join(dirname(file), name)
  return [path, `${path}.ts`, join(path, 'index.ts')].find(at => /\.(ts|vue|mjs)$/.test(at) && existsSync(at))
}

export const fromRoot = path => relative(process.cwd(), path).replaceAll('\\', '/')

const isOfTypes = ({ importClause, isTypeOnly }) =>
  isTypeOnly ||
  importClause?.isTypeOnly ||
  importClause?.namedBindings?.elements?.every(({ isTypeOnly: isType }) => isType && !importClause.name)

/** What a file imports at its start, types aside, with the place of each. */
export const importsOf = (file, source = parse(file)) =>
  source.statements
    .filter(statement => statement.moduleSpecifier && !isOfTypes(statement))
    .map(statement => ({ place: statement.getStart(), to: resolveImport(file, statement.moduleSpecifier.text) }))
    .filter(({ to }) => to)
