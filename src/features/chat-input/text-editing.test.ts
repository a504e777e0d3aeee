import { describe, expect, it } from 'vitest'
import {
  afterComposition,
  afterDeletion,
  deleteBackward,
  insertMention,
  type Draft,
  type Selection,
} from './text-editing'

/** "|" is the cursor; two of them enclose the selection. */
function read(marked: string): Selection {
  const [before = '', selected = '', after] = marked.split('|')
  if (after === undefined) return { text: before + selected, start: before.length, end: before.length }
  return { text: before + selected + after, start: before.length, end: before.length + selected.length }
}
const draft = (marked: string): Draft => {
  const { text, start } = read(marked)
  return { text, cursor: start }
}

describe('a deletion', () => {
  it.each([
    ['早@小明(1234) ', '早@小明(1234)|', '早|'],
    ['早@小明(1234) 好', '早@小|(1234) 好', '早|好'],
    ['早@小明(1234) 好', '早|小明(1234) 好', '早|好'],
    ['@小明 好', '@|明 好', '@|明 好'],
    ['好[微笑]', '好[微笑|', '好|'],
    ['好[微笑][强]吗', '好[微|]吗', '好|吗'],
    ['好[微笑', '好[微|', '好[微|'],
    ['哈哈哈', '哈|哈', '哈|哈'],
    ['长长的一句话', '短|', '短|'],
  ])('of %j that left %j leaves %j', (before, left, expected) =>
    expect(afterDeletion(before, draft(left))).toEqual(draft(expected)),
  )
})

it.each([
  ['好👨‍👩‍👧|吗', '好|吗'],
  ['好[微笑]|吗', '好|吗'],
  ['|好', '|好'],
  ['你|好啊|吗', '你|吗'],
])('the delete key of the emoji panel makes %j into %j', (before, after) =>
  expect(deleteBackward(read(before))).toEqual(draft(after)),
)

it.each([
  ['早|安', '早@小明 |安'],
  ['早@|安', '早@小明 |安'],
  ['早@小|', '早@小明 |'],
  ['早|安|', '早@小明 |'],
  // typed by hand, for somebody else
  ['早@小红|', '早@小红@小明 |'],
  ['a@b.c |', 'a@b.c @小明 |'],
])('a mention makes %j into %j', (before, after) => expect(insertMention(read(before), '@小明 ')).toEqual(draft(after)))

describe('a composition', () => {
  it.each([
    // before, composed, what the field holds, what it should hold
    ['今天|很好', '天气', '今天天气|很好', '今天天气|很好'],
    ['今天|很好|', '下雨', '今天下雨|', '今天下雨|'],
    ['好 |helo| 吗', 'hello', '好 hello| 吗', '好 hello| 吗'],
    ['今天|', '', '今天|', '今天|'],
    ['今天|', '「', '今天「|」', '今天「|」'],
    // lost by the input method
    ['今天|很好', '天气', '天气|', '今天天气|很好'],
    ['今天|很好', '天气', '今天天气|', '今天天气|很好'],
    ['今天|很好|啊', '下雨', '下雨|啊', '今天下雨|啊'],
  ])('at %j of %j that left %j gives %j', (before, composed, left, expected) =>
    expect(afterComposition(read(before), draft(left), composed)).toEqual(draft(expected)),
  )
})
