import { expect, it, vi } from 'vitest'
import { taskApi } from '@/api'
import { useRedDotStore } from '@/stores/red-dots'
import { useUserStore } from '@/stores/user'
import { readLessons } from './lessons'

it.each([
  ['all are done', [3, 3], 1, 0],
  ['one is left', [3, 1], 0, 1],
  ['none have come', [], 0, 1],
])('marks the lessons as done when %s', async (_, statuses, doneTbTask, advanceTask) => {
  const dataList = statuses.map(groupStatus => ({ groupStatus, groupTitle: '', groupStatusText: '', tbTaskList: [] }))
  vi.spyOn(taskApi, 'getTbTaskList').mockResolvedValue({ code: 200, message: '', data: { dataList } } as never)
  useUserStore().setUser({ doneTbTask: 0 })
  useRedDotStore().$patch({ advanceTask: 1 })
  await readLessons()
  expect([useUserStore().user.doneTbTask, useRedDotStore().advanceTask]).toEqual([doneTbTask, advanceTask])
})
