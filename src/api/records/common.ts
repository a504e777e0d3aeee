/** The back end's yes and no. */
export type Flag = 0 | 1

export interface List<Entry> {
  dataList: Entry[]
}

/** A numbered page: the first is page 1. Operations differ in how they tell that more follow. */
export interface Page<Entry> extends List<Entry> {
  pageNum: number
  totalNum: number
  totalPage?: number
  hasMore?: Flag | boolean
}

/** A page by cursor: `lastSortKey` is empty for the first. */
export interface CursorPage<Entry> extends List<Entry> {
  extData: { lastSortKey: string; hasMore: Flag }
}

/** A way to somewhere that the operators set: how `linkUrl` is read depends on `openType`. */
export interface Link {
  openType: number
  linkUrl: string
}

export interface Category {
  id: string
  name: string
}
