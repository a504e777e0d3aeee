import ts from 'typescript'
import { fromRoot, parse, resolveImport } from './source.mjs'

/** What leads on from whichever page is in front, or takes that one for the caller's own. */
const LEADS = /^(pages\.(open|back|replace|switchTab|go|here)|ps\.(go[tT]o\w+|clickBack|assertLoginStatusAndDo))$/
/** A page's own ways lead nowhere once it has been left. */
const OWN = /\b(own|here)\b/
const OWN_CALL = /^(pages|own|here)\./

const files = new Map()
const known = new Map()

/** Top-level and inner functions by their names, and where other names come from. */
function read(file, text) {
  const source = parse(file, text)
  const functions = new Map()
  const origins = new Map()
  const visit = node => {
    if (ts.isFunctionDeclaration(node) && node.name) functions.set(node.name.text, node)
    if (ts.isVariableDeclaration(node) && node.initializer && ts.isFunctionLike(node.initializer))
      functions.set(node.name.getText(), node.initializer)
    if (ts.isImportDeclaration(node)) {
      const from = resolveImport(file, node.moduleSpecifier.text)
      for (const { name, propertyName = name } of node.importClause?.namedBindings?.elements ?? [])
        if (from) origins.set(name.text, { from, name: propertyName.text })
    }
    // What a composable gives is a function of its file.
    if (
      ts.isVariableDeclaration(node) &&
      ts.isObjectBindingPattern(node.name) &&
      node.initializer &&
      ts.isCallExpression(node.initializer)
    ) {
      const from = origins.get(node.initializer.expression.getText())?.from
      for (const { name, propertyName = name } of node.name.elements)
        if (from) origins.set(name.getText(), { from, name: propertyName.getText() })
    }
    ts.forEachChild(node, visit)
  }
  visit(source)
  return { file, source, functions, origins }
}

/** The calls of a function itself, not those of functions within. */
function callsIn(body) {
  const found = { calls: [], awaits: [], isForAnyPage: false }
  const visit = node => {
    if (node !== body && ts.isFunctionLike(node)) return
    if (ts.isAwaitExpression(node) && !OWN_CALL.test(node.expression.getText())) found.awaits.push(node.end)
    if (ts.isCallExpression(node)) found.calls.push(node)
    if (node.initializer?.getText() === 'pages') found.isForAnyPage = true // unless it is told whose ways to take
    ts.forEachChild(node, visit)
  }
  visit(body)
  return found
}

function leads(call, { file, functions, origins }) {
  const name = call.expression.getText()
  if (LEADS.test(name)) return true
  if (call.arguments.some(given => OWN.test(given.getText()))) return false
  const { from = file, name: origin = name } = origins.get(name) ?? {}
  const key = `${from} ${origin}`
  if (!known.has(key)) {
    known.set(key, false) // for those that call themselves
    if (from !== file && !files.has(from)) files.set(from, read(from))
    const place = from === file ? { file, functions, origins } : files.get(from)
    const target = place.functions.get(origin)
    const { calls, isForAnyPage } = target ? callsIn(target) : { calls: [] }
    known.set(key, isForAnyPage || calls.some(inner => leads(inner, place)))
  }
  return known.get(key)
}

const isAnswer = ({ parent }) =>
  ts.isCallExpression(parent) && /^(then|catch|finally)$/.test(parent.expression.name?.text ?? '')

/** Who waits for an answer may have left the page when it comes. */
export const leftPageRule = {
  meta: {
    messages: { left: 'The user may have left by now: go on by `page()` or `pages.here()`, docs/architecture.md' },
  },
  create: context => ({
    Program() {
      const place = read(fromRoot(context.filename), context.sourceCode.text)
      const visit = node => {
        if (ts.isFunctionLike(node)) {
          const { calls, awaits } = callsIn(node)
          const from = isAnswer(node) ? 0 : Math.min(...awaits)
          for (const call of calls) {
            if (call.getStart() < from || !leads(call, place)) continue
            const { line, character } = place.source.getLineAndCharacterOfPosition(call.getStart())
            context.report({ loc: { line: line + 1, column: character }, messageId: 'left' })
          }
        }
        ts.forEachChild(node, visit)
      }
      visit(place.source)
    },
  }),
}
