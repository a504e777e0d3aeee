/*
 * Checks that moderation finds its words through disguises, leaves ordinary text in other scripts
 * alone, and gets through huge input within the time limit.
 */
import { expect, it } from 'vitest'
import { wordsIn } from '../arguments'
import { moderate } from './moderation'

it.each([
  ['as it stands', '一起刷单返利吧', 2, false],
  ['with something between', '刷-单 返❤️利', 2, false],
  ['under marks and variation selectors', '刷\u0301单\u{E0101}返\uFE0F利\u20DD', 2, false],
  ['in wide or accented letters', 'ＱＱ号：加Q\u0323Ｑ\u0301', 1, true],
  ['that nobody has to be warned of', 'Café, くだもの, นี่, 👨‍👩‍👧 ❤️', 0, true],
])('finds words %s', (_, text, fraudLevel, isPass) => expect(moderate(text)).toEqual({ fraudLevel, isPass }))

/** Each took minutes, in which nobody else was answered. */
const MARKS = '\u0301\u0323'.repeat(500_000)
/**
 * At depth 2 the value v becomes ['x', ['x', v, 'x'], 'x'].
 */
const nested = (value: unknown, depth: number): unknown => (depth ? nested(['x', value, 'x'], depth - 1) : value)

it.each([
  ['a million marks', () => MARKS + '冰毒'],
  ['a long text in thousands of lists', () => nested('长'.repeat(10_000_000) + '冰毒', 2000)],
])('reads %s at once', { timeout: 10_000 }, (_, make) => {
  // The forbidden word stands behind all the filler, so a reader that stopped early would let it
  // pass.
  expect(moderate(wordsIn(make())).isPass).toBe(false)
})
