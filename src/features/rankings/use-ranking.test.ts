import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { commonApi } from '@/api'
import * as notices from '@/host/notices'
import { sameRoleBoards, useRanking } from './use-ranking'

const getRankList = vi.spyOn(commonApi, 'getRankList')
const toast = vi.spyOn(notices, 'toast')

/** A back end with so many players on each page. */
function answerWith(count: number) {
  getRankList.mockReset().mockImplementation(async ({ pageNum, rankTime }: any): Promise<any> => {
    const row = (_: unknown, index: number) => ({ userRoleId: `${rankTime}/${pageNum}/${index}` })
    return { data: { rankDetailList: Array.from({ length: count }, row), selfRankDetail: null } }
  })
}

beforeEach(() => setActivePinia(createPinia()))

it.each([
  [1, [[1, '1/1/0']]],
  [
    2,
    [
      [2, '1/1/1'],
      [1, '1/1/0'],
      [3, undefined],
    ],
  ],
])('sets the podium for %i', async (count, expected) => {
  answerWith(count)
  const { list, podium } = useRanking(sameRoleBoards, { character: 'r' })
  await list.loadMore()
  expect(podium.value.map(({ place, row }) => [place, row?.userRoleId])).toEqual(expected)
})

it('ends after ten pages', async () => {
  answerWith(20)
  const { list } = useRanking(sameRoleBoards, { character: 'r' })
  while (await list.loadMore());
  expect(list.items.value).toHaveLength(200)
})

it('asks for one board at a time, and never shows the rows of another', async () => {
  answerWith(1)
  const { list, period, selectPeriod } = useRanking(sameRoleBoards, { character: 'r' })
  await list.loadMore()
  getRankList.mockReturnValueOnce(new Promise(() => {}))
  selectPeriod(1)
  expect([period.value, list.items.value]).toEqual([1, []])
  selectPeriod(2)
  expect([period.value, toast.mock.calls]).toEqual([1, [['请勿频繁操作！']]])
})

it('counts every listed place anew when the page comes back, and drops what came for another board', async () => {
  answerWith(20)
  const { list, renew, selectBoard, selfRankDetail } = useRanking(sameRoleBoards, { character: 'r' })
  await list.loadMore()
  await list.loadMore()
  const self = (rankNo: number) => ({ userRoleId: 'me', rankNo })
  const row = (id: string) => ({ userRoleId: id })
  getRankList.mockReset().mockImplementation(async ({ pageNum }: any): Promise<any> => ({
    // Somebody has fallen behind between the two answers.
    data: { rankDetailList: [row('same'), row(`${pageNum}`)], selfRankDetail: self(3) },
  }))
  await renew()
  expect(list.items.value.map(({ userRoleId }) => userRoleId)).toEqual(['same', '1', '2'])
  expect(selfRankDetail.value).toMatchObject({ rankNo: 3 })

  let answer = (_: unknown) => {}
  getRankList.mockReturnValueOnce(new Promise<any>(late => (answer = late)))
  const late = renew()
  selectBoard(1)
  answer({ data: { rankDetailList: [row('late')], selfRankDetail: self(9) } })
  await late
  expect(list.items.value.map(({ userRoleId }) => userRoleId)).toEqual(['same', '1'])
  expect(selfRankDetail.value).toMatchObject({ rankNo: 3 })
})
