/*
 * Runs the plugin over one small stylesheet, once for each source text, and compares the selectors
 * that survive with the expected ones. The texts go straight to `readNames`, so the app's own
 * sources play no part.
 */
import postcss from 'postcss'
import { expect, it } from 'vitest'
import { namedClasses, readNames } from './named-classes'

const shared = `
  .mt8, .mt9 { margin-top: 1px }
  .icon-gift::before { content: 'a' }
  .dark { .tag { color: red } .chip { color: red } }
  .row:not(.mt9):is(.left, .right) { color: red }
  .fade-enter-active { opacity: 0 }
  .van-icon, body { color: red }
  @keyframes turn { 50% { rotate: 1turn } }
`
/**
 * These stay even for an empty source: names with `van-` count as named, and `body` and the
 * keyframe step hold no class.
 */
const always = ['.van-icon', 'body', '50%']

it.each([
  ['', []],
  [`<p class="mt8">`, ['.mt8']],
  [`:class="{ dark, 'tag': isTagged }"`, ['.dark', '.tag']],
  ['<i class="iconfont" :class="`icon-${name}`" />', ['.icon-gift::before']],
  [`const look = 'icon-' + name`, ['.icon-gift::before']],
  ['`mt${space}`', ['.mt8', '.mt9']],
  ['<li class="row"><Transition name="fade">', ['.row:not(.mt9):is(.left, .right)', '.fade-enter-active']],
])('of the shared classes %s needs %j', (source, needed) => {
  // The plugin skips stylesheets outside `src/styles/`, so this path must lie there.
  const { root } = postcss([namedClasses(() => readNames([source]))]).process(shared, {
    from: `${import.meta.dirname}/../src/styles/some.css`,
  })
  const left: string[] = []
  root.walkRules(rule => void left.push(...rule.selectors))
  expect(left.sort()).toEqual([...needed, ...always].sort())
})
