import { topicName } from '@/base/topic-name'
import { Refusal } from './handler'

/** Readers for what comes from outside: they give a value of their type whatever was sent. */

export const text = (value: unknown, longest = 2000) =>
  typeof value === 'string' || typeof value === 'number' ? String(value).trim().slice(0, longest) : ''

/** All texts that a value holds, at any depth. */
export function wordsIn(value: unknown) {
  const found: string[] = []
  const collect = (part: unknown) => {
    if (typeof part === 'object' && part) Object.values(part).forEach(collect)
    else found.push(text(part, Infinity))
  }
  collect(value)
  return found.join(' ').trim()
}

/** A text that its user would miss the end of: `name` is what the app calls it. */
export function textUpTo(longest: number, value: unknown, name: string) {
  const content = text(value, Infinity)
  if ([...content].length > longest) throw new Refusal(`${name}不能超过${longest}字`)
  return content
}

/** As it stands; NaN for what is neither a number nor the text of one. */
export const numberIn = (value: unknown) =>
  typeof value === 'number' || (typeof value === 'string' && value) ? Number(value) : NaN

export function whole(value: unknown, fallback = 0, least = -Infinity, most = Infinity) {
  const number = Math.trunc(numberIn(value))
  return Number.isFinite(number) ? Math.min(most, Math.max(least, number)) : fallback
}

export const texts = (value: unknown, most = 500) =>
  Array.isArray(value)
    ? value
        .slice(0, most)
        .map(item => text(item))
        .filter(Boolean)
    : []

const LONGEST_TOPIC = 30

/** The names of topics, without the sign in front of them; each once. */
export const topicsIn = (value: unknown, most = 10) => [
  ...new Set(
    texts(value, most)
      .map(topic => [...topicName(topic).replace(/\s+/g, '')].slice(0, LONGEST_TOPIC).join(''))
      .filter(Boolean),
  ),
]

export const flag = (value: unknown): 0 | 1 => (value === true || value === 1 || value === '1' ? 1 : 0)

/** Where a numbered page lies; the first is page 1. */
export function pageRange(args: { pageNum?: unknown; pageSize?: unknown }) {
  const pageNum = whole(args.pageNum, 1, 1, 1e9)
  const pageSize = whole(args.pageSize, 20, 1, 5000)
  return { pageNum, pageSize, offset: (pageNum - 1) * pageSize }
}

export function pageOf<Entry>(entries: Entry[], args: { pageNum?: unknown; pageSize?: unknown }) {
  const { pageNum, pageSize, offset } = pageRange(args)
  return {
    dataList: entries.slice(offset, offset + pageSize),
    pageNum,
    totalNum: entries.length,
    totalPage: Math.ceil(entries.length / pageSize),
    hasMore: flag(entries.length > offset + pageSize),
  }
}
