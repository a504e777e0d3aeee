import type { Database, SqlValue } from '../database'
import { text, whole } from '../arguments'
import { posts, type PostRow } from './posts'
import type { Condition } from './visible'

/** `heat` puts first what is new and much liked; `listPlace` is the order of a collection. */
export type FeedOrder = 'createdAt' | 'repliedAt' | 'heat' | 'listPlace'

interface Feed {
  viewer: string
  order: FeedOrder
  lastSortKey?: unknown
  pageSize?: unknown
  /** What stands before all others on the first page, and on no other. */
  first?: string
}

export const allOf = (conditions: Condition[]): Condition => [
  conditions.map(([sql]) => `(${sql})`).join(' and '),
  ...conditions.flatMap(([, ...values]) => values),
]

/** One page of posts. Its cursor is the place of its last post, so that new posts move nobody's next page. */
export function feed(
  database: Database,
  { viewer, order, lastSortKey, pageSize, first }: Feed,
  ...conditions: Condition[]
) {
  const size = whole(pageSize, 10, 1, 50)
  const [, value, id] = /^(\d+)-(\w+)$/.exec(text(lastSortKey)) ?? []
  const shown = allOf([
    ...conditions,
    ...(first ? [[`not ${first}`] as Condition] : []),
    ...(id ? [[`(${order}, posts.id) < (?, ?)`, Number(value), id] as Condition] : []),
  ])
  // The places alone come first: only the page's own posts are read in full.
  const places = database.all<Pick<PostRow, 'id'> & { place: number }>(
    `select id, ${order} as place from posts where ${shown[0]} order by ${order} desc, id desc limit ${size + 1}`,
    ...(shown.slice(1) as SqlValue[]),
  )
  const hasMore = places.length > size
  const page = places.slice(0, size)
  const ids = page.map(place => place.id)

  const [firstSql, ...firstValues] = allOf([...conditions, [first ?? '0']])
  const isFirst = first && !id
  const top = isFirst
    ? database.all<{ id: string }>(`select id from posts where ${firstSql} order by createdAt desc`, ...firstValues)
    : []
  const topIds = top.map(post => post.id)
  const found = new Map(
    posts(database, viewer, 'where id in (select value from json_each(?))', JSON.stringify([...topIds, ...ids])).map(
      post => [post.id, post],
    ),
  )
  const last = page.at(-1)
  return {
    dataList: [
      ...topIds.map(postId => ({ ...found.get(postId)!, currentIsTop: 1 as const })),
      ...ids.map(postId => found.get(postId)!),
    ],
    extData: {
      lastSortKey: hasMore && last ? `${last.place}-${last.id}` : '',
      hasMore: hasMore ? (1 as const) : (0 as const),
    },
  }
}
