/** Readers for what comes from outside: they give a value of their type whatever was sent. */

export const text = (value: unknown, longest = 2000) =>
  typeof value === 'string' || typeof value === 'number' ? String(value).trim().slice(0, longest) : ''

export function whole(value: unknown, fallback = 0, least = -Infinity, most = Infinity) {
  const number = typeof value === 'number' || (typeof value === 'string' && value) ? Math.trunc(Number(value)) : NaN
  return Number.isFinite(number) ? Math.min(most, Math.max(least, number)) : fallback
}

export const texts = (value: unknown, most = 500) =>
  Array.isArray(value)
    ? value
        .slice(0, most)
        .map(item => text(item))
        .filter(Boolean)
    : []

export const flag = (value: unknown): 0 | 1 => (value === true || value === 1 || value === '1' ? 1 : 0)

/** A numbered page of rows; the first is page 1. */
export function pageOf<Item>(items: Item[], args: { pageNum?: unknown; pageSize?: unknown }) {
  const size = whole(args.pageSize, 20, 1, 1000)
  const end = whole(args.pageNum, 1, 1) * size
  return {
    dataList: items.slice(end - size, end),
    totalNum: items.length,
    hasMore: items.length > end ? 1 : 0,
  } as const
}
