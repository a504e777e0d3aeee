import { computed, ref, shallowRef } from 'vue'
import { commonApi } from '@/api'
import type { RankRow } from '@/api/records/ranking'
import { createPagedList } from '@/base/paged-list'
import { toast } from '@/host/notices'
import { useUserStore } from '@/stores/user'

export interface Board {
  title: string
  rankType: number
  amountLabel: string
}

/** Of those who play one character, among each other. */
export const sameRoleBoards: Board[] = [
  { title: '同体人气榜', rankType: 6, amountLabel: '人气值' },
  { title: '同体获赞榜', rankType: 7, amountLabel: '点赞数' },
]
export const periods = ['周榜', '月榜', '总榜']

const PAGE_SIZE = 20
const MAX_PAGES = 10

/** How roles stand among each other: on one of several boards, in a week, in a month or ever. */
export function useRanking(
  boards: Board[],
  { first = 0, character = '' }: { first?: number; character?: string } = {},
) {
  const { userRole, updateUserAvatarCache } = useUserStore()
  const board = ref(first)
  const period = ref(0)
  /** Only those who play it stand on the board. */
  const characterId = ref(character)
  /** Whose place is told. */
  const rankedId = ref(userRole.id)
  const selfRankDetail = shallowRef<RankRow | null>(null)

  const wanted = () => ({
    userRoleId: rankedId.value,
    rankTime: period.value + 1,
    rankType: boards[board.value]!.rankType,
    ...(characterId.value && { roleId: characterId.value }),
  })

  const list = createPagedList<RankRow>({
    idOf: row => row.userRoleId,
    async load({ pageNum }) {
      const asked = wanted()
      const { data } = await commonApi.getRankList({ ...asked, pageNum })
      const rows = data?.rankDetailList ?? []
      const self = data?.selfRankDetail ?? null
      if (pageNum === 1 && JSON.stringify(asked) === JSON.stringify(wanted())) selfRankDetail.value = self
      for (const row of self ? [...rows, self] : rows) updateUserAvatarCache(row)
      return { dataList: rows, hasMore: rows.length >= PAGE_SIZE && pageNum < MAX_PAGES }
    },
  })

  function restart() {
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
    /** The place is that on another board still. */
    isCounting: computed(() => !list.items.value.length && !list.finished.value),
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
    /** Gifts and likes may have changed the order meanwhile. */
    renew: list.reread,
    /** Tells the place of another of the user's roles; with a character the boards of that one. */
    rank(userRoleId: string, character = characterId.value) {
      rankedId.value = userRoleId
      if (character === characterId.value) return void list.reread()
      characterId.value = character
      restart()
    },
  }
}

export type Ranking = ReturnType<typeof useRanking>
