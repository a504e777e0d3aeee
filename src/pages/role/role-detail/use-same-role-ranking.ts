import { computed, ref, shallowRef } from 'vue'
import { commonApi, userApi } from '@/api'
import type { RankRow } from '@/api/records/ranking'
import { createPagedList } from '@/base/paged-list'
import { toast } from '@/host/notices'
import { useUserStore } from '@/stores/user'

export const boards = [
  { label: '同体人气榜', rankType: 6, amountLabel: '人气值' },
  { label: '同体获赞榜', rankType: 7, amountLabel: '点赞数' },
]
export const periods = ['周榜', '月榜', '总榜']

const PAGE_SIZE = 20
const MAX_PAGES = 10

/** How those who play a role stand among each other. */
export function useSameRoleRanking(roleId: string) {
  const { userRole, updateUserAvatarCache } = useUserStore()
  const board = ref(0)
  const period = ref(0)
  /** Whose place is told. */
  const rankedId = ref(userRole.id)
  const selfRankDetail = shallowRef<RankRow | null>(null)

  const list = createPagedList<RankRow>({
    idOf: row => row.userRoleId,
    async load({ pageNum }) {
      const { data } = await commonApi.getRankList({
        userRoleId: rankedId.value,
        rankTime: period.value + 1,
        rankType: boards[board.value]!.rankType,
        roleId,
        pageNum,
      })
      const rows = data?.rankDetailList ?? []
      const self = data?.selfRankDetail ?? null
      if (pageNum === 1) selfRankDetail.value = self
      for (const row of self ? [...rows, self] : rows) updateUserAvatarCache(row)
      return { dataList: rows, hasMore: rows.length >= PAGE_SIZE && pageNum < MAX_PAGES }
    },
  })

  function restart() {
    selfRankDetail.value = null
    list.clear()
    void list.refresh()
  }

  const select = (choice: typeof board, index: number) => {
    if (list.busy.value) return toast('请勿频繁操作！')
    choice.value = index
    restart()
  }

  return {
    list,
    board,
    period,
    rankedId,
    selfRankDetail,
    amountLabel: computed(() => boards[board.value]!.amountLabel),
    /** Second, first and third place, as they stand on the podium. */
    podium: computed(() => {
      const [first, second, third] = list.items.value
      return first && !second
        ? [{ place: 1, row: first }]
        : [
            { place: 2, row: second },
            { place: 1, row: first },
            { place: 3, row: third },
          ]
    }),
    selectBoard: (index: number) => select(board, index),
    selectPeriod: (index: number) => select(period, index),
    rank(userRoleId: string) {
      rankedId.value = userRoleId
      restart()
    },
    ownRoles: async () => (await userApi.queryUserRoleListV2({ type: 1, pageNum: 1, pageSize: 100 })).data.dataList,
  }
}
