import type { ItemMap, RoleFace } from './role'

export interface RankRow extends RoleFace {
  amount: number
  itemMap: ItemMap
  rankNo: number
}

export interface Ranking {
  rankDetailList: RankRow[]
  selfRankDetail: RankRow | null
}
