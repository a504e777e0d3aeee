import type { PostType } from '@/api/records/planet'

/** The fixed planet that stands for all of them. */
export const UNIVERSE = 'wlyz'

export const ESSENCE = 1
const PERFORMANCE = 3
export const FOLLOWED = 4
/** By their `universeType`. */
export const universeTabs = [
  { id: 0, title: '推荐' },
  { id: 5, title: '最新' },
  { id: PERFORMANCE, title: '精彩对戏' },
  { id: ESSENCE, title: '精华' },
  { id: FOLLOWED, title: '我的关注' },
]

/** Whose posts "我的关注" shows, by `relationType`, and what is said when there are none. */
export const relations: { text: string; value: number; none?: string }[] = [
  { text: '全部', value: 1 },
  { text: '关注', value: 2 },
  { text: '好友圈', value: 3, none: '好友们还没有发过帖子，去星球逛逛吧~' },
  { text: '特关好友', value: 4, none: '特别关注的好友还没有发过帖子，去星球逛逛吧~' },
]

export const sorts = [
  { text: '按时间', value: 'new' },
  { text: '按回复', value: 'reply' },
]

/** In place of an area: the best posts of all. */
export const BEST = -1

/** The areas of a planet, with its best posts in second place. */
export function areaTabs(areas: PostType[] = []) {
  const [first, ...others] = areas.map(({ code, name }) => ({ id: code, title: name }))
  return first ? [first, { id: BEST, title: '精华' }, ...others] : []
}

const names: Record<number, string[]> = {
  [ESSENCE]: ['1', 'essential', 'essence', 'good', 'jinghua'],
  [PERFORMANCE]: ['3', 'performance', 'wonderful', 'jingcai'],
}

/** The place of the feed that a link names; -1 for an unknown name. */
export function feedNamed(name: unknown) {
  const wanted = String(name).trim().toLowerCase()
  return universeTabs.findIndex(({ id }) => names[id]?.includes(wanted))
}
