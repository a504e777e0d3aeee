import { rankingRows } from '@/api/operations/rankings'
import { text, whole } from '../arguments'
import { answer } from '../handler'
import { countView } from '../tasks/progress'
import { placeAmong, RANK_PAGE, ranking } from './ranking'

export const rankings = answer(rankingRows, {
  getRankList({ userRoleId, rankTime, rankType, roleId, pageNum }, call) {
    const { database } = call
    countView(call, 'viewRankings')
    const rows = ranking(database, whole(rankType), whole(rankTime, 1), text(roleId))
    const end = whole(pageNum, 1, 1) * RANK_PAGE
    return {
      rankDetailList: rows.slice(end - RANK_PAGE, end),
      selfRankDetail: placeAmong(database, rows, text(userRoleId)),
    }
  },

  getSelfRankDetail: ({ userRoleId, rankTime, rankType }, { database }) =>
    placeAmong(database, ranking(database, whole(rankType), whole(rankTime, 1)), text(userRoleId)),

  roleRankExplain: () =>
    '<p>同体榜只在扮演同一个角色的人之间排名。</p>' +
    '<p><b>人气值</b>：收到的礼物折算成的云栖币。</p>' +
    '<p><b>点赞数</b>：发布的帖子收到的赞。</p>' +
    '<p>周榜每周一零点、月榜每月一日零点重新开始。</p>',
})
