/*
 * Runs the linter over snippets held in strings and compares the lines it reports with those
 * expected. Each row goes through `named`, which gives a line number for a finding of the rule and
 * the message text for a parse error, so a snippet that can't be parsed never passes as clean.
 */
import { Linter, type Rule } from 'eslint'
import { parser } from 'typescript-eslint'
import { expect, it } from 'vitest'
import { circleRule } from './circle-rule.mjs'
import { leftPageRule } from './left-page-rule.mjs'

const linter = new Linter()
/** The lines that a rule names. */
const named = (rule: Rule.RuleModule, filename: string, code: string) =>
  linter
    .verify(
      code,
      { files: ['**'], languageOptions: { parser }, plugins: { app: { rules: { rule } } }, rules: { 'app/rule': 2 } },
      { filename },
    )
    .map(({ line, ruleId, message }) => (ruleId ? line : message))

it.each([
  ['a page opened after an answer', `await read()\npages.open('pages/my/my-bag')`, [2]],
  ['the way back, in what hears the answer', `read().then(() =>\npages.back())`, [2]],
  ['a function of another file that leads on', `await read()\nopenLink(banner)`, [2]],
  ['one of this file', `await read()\nlead()`, [2]],
  ['whichever page is in front by then', `await read()\nconst here = pages.here()`, [2]],
  ['nothing before it', `pages.open('pages/my/my-bag')\nawait read()`, []],
  ["a page's own ways", `await read()\nown.open('pages/my/my-bag')\nopenLink(banner, own)`, []],
  ['what happens at a later tap', `await read()\nonTap(() => pages.back())`, []],
])('%s', (_, body, lines) => {
  const code = `import { openLink } from '@/core/open-link'; const lead = () => pages.back(); async function test() { ${body} }`
  expect(named(leftPageRule, 'src/features/tasks/some.ts', code)).toEqual(lines)
})

// Both rows of a pair import from the same module, and only the one that imports a value is
// reported.
it.each([
  ['server/tasks/merits.ts', `import { count } from './progress'`, [1]],
  ['server/tasks/merits.ts', `import type { count } from './progress'`, []],
  ['src/features/payment/coins.ts', `import { isCard } from '@/features/items/item-rules'`, [1]],
  ['src/features/payment/coins.ts', `import type { Thing } from '@/features/items/item-rules'`, []],
])('a circle: in %s, %s', (file, code, lines) => {
  expect(named(circleRule, file, code)).toEqual(lines)
})
