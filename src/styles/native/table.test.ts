/*
 * Compares the native table kept on disk with one made afresh from the shared stylesheet, and pins
 * how CSS turns into such a table. The fresh table is made once, when the module loads, and the
 * tests share it, so a test that alters it has to clone it first. Small stylesheets given as text
 * cover the conversion rules, chosen classes of the real one cover the result. The last test lays
 * a component's own rules over the shared ones.
 */
import { readFileSync } from 'node:fs'
import { expect, it } from 'vitest'
import { project } from './project'
import { componentTable, differences, nativeTable, TABLE } from './table'

const table = nativeTable()

it('is what the stylesheet makes it', () => {
  const kept = JSON.parse(readFileSync(TABLE, 'utf8'))
  expect(differences(table, kept), 'After a change of shared styles: npm run native-styles').toEqual([])
})

it('names what differs, on either side', () => {
  const changed = structuredClone(table)
  changed.w24 = { '': { width: '25rpx' } }
  // With the key gone this side is undefined, which `differences` prints as `nothing`.
  delete changed['c-page']['.dark']['--color-bg-primary']
  expect(differences(table, changed)).toEqual([
    'c-page .dark --color-bg-primary: "#19191f" in the stylesheet, nothing in the table',
    'w24 width: "24rpx" in the stylesheet, "25rpx" in the table',
  ])
})

// In the first case `auto` is refused, so `marginRight` is missing, while `0` and `-2px` become
// numbers and `4rpx` stays text. In the `inset` case two values fill four sides: the bottom takes
// the top's -100, the left takes the right's 0.
it.each([
  ['.a { margin: 4rpx auto 0 -2px }', { a: { '': { marginTop: '4rpx', marginBottom: 0, marginLeft: -2 } } }],
  ['.a { border: 1px solid }', { a: { '': { borderWidth: 1, borderStyle: 'solid', borderColor: '#000000' } } }],
  ['.a { border-top: 1rpx solid var(--b) }', { a: { '': { borderTopWidth: '1rpx', borderTopStyle: 'solid' } } }],
  ['.a { color: var(--b, red) } .b { background: var(--b) }', {}],
  ['.a { background: var(--b,red) }', { a: { '': { background: 'var(--b, red)' } } }],
  ['.a { font: inherit !important }', { a: { '': { '!font': 'inherit' } } }],
  [
    '.a::before { inset: -100% 0 }',
    { a: { '': { 'top::before': -100, 'right::before': 0, 'bottom::before': -100, 'left::before': 0 } } },
  ],
  [
    '.c-page.dark { .a, .b > i { opacity: 0.5 } } .dark { &.a { z-index: 1 } }',
    { a: { '.c-page.dark ': { opacity: 0.5 } } },
  ],
  ['.a.dark { --b: 100% } .a:active { opacity: 1 }', { a: { '.dark': { '--b': '100%' } } }],
])('takes of %s what the native renderer knows', (css, rules) => {
  expect(project(css)).toEqual(rules)
})

// A row with a name alone leaves `contexts` undefined: the table must not have that class.
it.each<[string, object?]>([
  ['h100p', { '': { flex: 1 } }],
  ['m0auto', { '': { marginTop: 0, marginBottom: 0 } }],
  ['bc-second', { '': { background: 'var(--color-bg-second, #1e1e24)' } }],
  ['round', { '': { borderWidth: '1rpx', borderStyle: 'solid', borderColor: '#000000' } }],
  ['bc-111', { '.c-page.light ': { backgroundColor: '#e7e7e7' } }],
  ['g-fi-jc', { '': { justifyContent: 'center' } }],
  ...['c-9', 'c9', 'lc2', 'item0', 'click-able', 'zov-icon', 'marginT20', 'first-text', 'van-popup'].map(
    (name): [string] => [name],
  ),
])('gives native pages the class %s as %j', (name, contexts) => {
  expect(table[name]).toEqual(contexts)
})

it('brings a component the shared styles without the icon font, and its own behind them', () => {
  const own = componentTable(table, '.c-page { flex: 1 } .light .first-text { color: #333 !important }')
  expect(Object.keys(own)[0]).toBe('c-page')
  // The shared table lacks `first-text`, so it is added behind the shared classes; `makeTable`
  // puts its two entries last.
  expect(Object.keys(own).slice(-3)).toEqual(['first-text', '@FONT-FACE', '@TRANSITION'])
  expect(own['first-text']).toEqual({ '.light ': { '!color': '#333' } })
  expect(own['c-page']).toEqual({ ...table['c-page'], '': { ...table['c-page'][''], flex: 1 } })
  expect([own.iconfont, own['icon-fanhui']]).toEqual([undefined, undefined])
  // Holds only while the icon font is the first face that the shared stylesheet declares.
  expect(own['@FONT-FACE']).toEqual(table['@FONT-FACE'].slice(1))
})
