import { expect, it, vi } from 'vitest'
import { chatApi } from '@/api'
import { reportMissingRank } from './report-missing-rank'

it.each([
  ['a rank told as text', [{ id: 7, permissionType: '1' }], 0],
  ['no entry of the role', [{ id: 8, permissionType: 0 }], 1],
  ['a rank that there is not', [{ id: 7, permissionType: 5 }], 1],
  ['no rank', [{ id: 7, permissionType: '' }], 1],
])('%s: %j makes %i reports', async (_, members, reports) => {
  const dataList = members.map(({ id, permissionType }) => ({ id: `900-${id}`, groupUser: { id }, permissionType }))
  vi.spyOn(chatApi, 'getGroupMemberList').mockResolvedValue({ code: 200, message: '', data: { dataList } } as any)
  const save = vi.spyOn(chatApi, 'saveErrorMsg').mockResolvedValue({} as any)
  save.mockClear()
  await reportMissingRank('900', '7')
  expect(save).toHaveBeenCalledTimes(reports)
})
