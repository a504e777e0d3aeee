import { beforeEach, expect, it, vi } from 'vitest'
import { userApi } from '@/api'
import { paddedDay } from '@/base/dates'
import { storage } from '@/host/storage'
import { useUserMarks } from '@/stores/user-marks'
import { useUserStore } from '@/stores/user'
import { oweGuides } from './guides'

const marks = useUserMarks()
const owed = () => ({
  start: marks.getUserStartGuideMark(),
  star: marks.getUserStarGuideMark(),
  edit: marks.getUserEditGuideMark(),
  info: marks.getUserInfoGuideMark(),
  search: marks.getSearchGuideMark(),
  down: marks.getDownGuideMark(),
})
const namesOwed = () => Object.entries(owed()).flatMap(([name, isOwed]) => (isOwed ? name : []))

beforeEach(() => {
  storage.clear()
  useUserStore().$patch({ instructInfoLoaded: false })
  useUserStore().setUser({ id: 'u1' })
})

it.each([
  ['新手进入引导', ['start']],
  ['星球引导', ['star']],
  [' 星球切换引导 ', ['star']],
  ['帖子引导', ['edit']],
  ['消息引导', ['info']],
  ['探索引导', ['search']],
  ['输入引导', ['down']],
  ['切换角色发言引导', []],
])('owes somebody new the guide %s, unless it was taken off the list', async (type, names) => {
  const list = (isDelete: number) => [{ type, stepName: '', isDelete }]
  const read = vi.spyOn(userApi, 'getUserGuideInfo')
  read.mockResolvedValueOnce({ data: { dataList: list(1) } } as never)
  await oweGuides()
  expect(namesOwed()).toEqual([])
  useUserStore().$patch({ instructInfoLoaded: false })
  read.mockResolvedValueOnce({ data: { dataList: list(0) } } as never)
  await oweGuides()
  expect(namesOwed()).toEqual(names)
})

it('ends the way in without the list too', async () => {
  vi.spyOn(userApi, 'getUserGuideInfo').mockRejectedValue(new Error('offline'))
  await oweGuides()
  expect([marks.getUserTaskBeginnerMark(), marks.getNewbieFinishMark(), namesOwed()]).toEqual([true, paddedDay(), []])
})
