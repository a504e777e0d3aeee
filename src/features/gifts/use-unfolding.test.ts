import { effectScope } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { Part, useUnfolding } from './use-unfolding'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const open = (text: string) => {
  const letter = effectScope().run(useUnfolding)!
  letter.begin(text)
  return letter
}

it('writes the words one by one, then shows the gift, who sent it and when; also when there are no words', () => {
  const letter = open('月色👨‍👩‍👧好')
  vi.advanceTimersByTime(1600)
  expect(letter.words.value).toBe('月色👨‍👩‍👧')
  for (const text of ['月色👨‍👩‍👧好', '']) {
    const { part, words, isUnfolding } = open(text)
    vi.advanceTimersByTime(1500 + 200 + 400)
    expect([words.value, part.value]).toEqual([text, Part.GIFT])
    vi.advanceTimersByTime(2200)
    expect([part.value, isUnfolding.value]).toEqual([Part.DATE, false])
  }
})

it('shows the whole letter to whoever cannot wait, and nothing goes on behind it', () => {
  const { part, words, isUnfolding, hurry } = open('出来走走？')
  vi.advanceTimersByTime(1600)
  hurry()
  expect([words.value, part.value, isUnfolding.value]).toEqual(['出来走走？', Part.DATE, false])
  vi.advanceTimersByTime(5000)
  expect([words.value, part.value]).toEqual(['出来走走？', Part.DATE])
})
