/*
 * Answers the ranking boards and the board of bonds, giving a page of rows together with the
 * asker's own place. For `getRankList` the whole board is read once; the page is cut from those
 * rows and the own place is looked up in them, so the two agree. The explanations are fixed HTML
 * and need no database.
 */
import { bondRows } from '@/api/operations/bonds'
import { rankingRows } from '@/api/operations/rankings'
import { pageRange, text, whole } from '../arguments'
import { answer } from '../handler'
import { countView } from '../tasks/progress'
import { bondRanking } from './bond-ranking'
import { placeAmong, RANK_PAGE, ranking } from './ranking'

export const rankings = answer(rankingRows, {
  getRankList({ userRoleId, rankTime, rankType, roleId, pageNum }, call) {
    const { database } = call
    countView(call, 'viewRankings')
    const rows = ranking(database, whole(rankType), whole(rankTime, 1), text(roleId))
    // Page 1 makes this 20, so rows 0 to 19 are cut out. Page 11 would begin at 200, where a board
    // has ended, and comes out empty.
    const end = whole(pageNum, 1, 1) * RANK_PAGE
    return {
      rankDetailList: rows.slice(end - RANK_PAGE, end),
      selfRankDetail: placeAmong(database, rows, text(userRoleId)),
    }
  },

  getSelfRankDetail: ({ userRoleId, rankTime, rankType }, { database }) =>
    placeAmong(database, ranking(database, whole(rankType), whole(rankTime, 1)), text(userRoleId)),

  rankExplain: () =>
    '<p><b>人气榜</b>：收到的礼物折算成的云栖币。</p>' +
    '<p><b>获赞榜</b>：发布的帖子收到的赞。</p>' +
    '<p><b>守护榜</b>：送出的礼物折算成的云栖币。</p>' +
    '<p><b>羁绊榜</b>：两个角色之间所有羁绊的羁绊值。</p>' +
    '<p><b>名师榜</b>：徒弟送来的礼物带来的名师值。</p>' +
    '<p>周榜每周一零点、月榜每月一日零点重新开始。</p>',

  roleRankExplain: () =>
    '<p>同体榜只在扮演同一个角色的人之间排名。</p>' +
    '<p><b>人气值</b>：收到的礼物折算成的云栖币。</p>' +
    '<p><b>点赞数</b>：发布的帖子收到的赞。</p>' +
    '<p>周榜每周一零点、月榜每月一日零点重新开始。</p>',
})

export const bondBoard = answer(bondRows, {
  rankbondRelationList2({ userRoleId, ...args }, { database }) {
    const { offset, pageSize } = pageRange(args)
    return bondRanking(database, text(userRoleId), offset, pageSize)
  },
})
