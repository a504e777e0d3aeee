import { get } from '../operation'
import type { RankRow, Ranking } from '../records/ranking'

export const rankingRows = {
  getRankList: get('/v1/rank/listV2', 'to:userRoleId rankTime rankType roleId? pageNum').reply<Ranking>(),
  getSelfRankDetail: get('/v1/rank/selfRankDetail', 'to:userRoleId rankTime rankType').reply<RankRow | null>(),
  rankExplain: get('/v1/sys/rankExplain').reply<string>(),
  roleRankExplain: get('/v1/sys/roleRankExplain').reply<string>(),
}
