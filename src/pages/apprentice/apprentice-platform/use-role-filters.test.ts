import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { userApi } from '@/api'
import { lostNetwork } from '@/api/failures'
import { ROLE_CREATE_TYPE } from '@/base/enums'
import { useUserStore } from '@/stores/user'
import { useRoleFilters } from './use-role-filters'

it('begins with roles like the current one, also when the first question is lost; a refusal lets all through', async () => {
  setActivePinia(createPinia())
  useUserStore().setUserRole({ roleId: 'sherlock' })
  const role = { type: ROLE_CREATE_TYPE.DERIVATIVE }
  const refusal = { code: 1002, message: '角色不存在', data: null }
  const read = vi.spyOn(userApi, 'queryRoleDetail').mockResolvedValue({ data: role } as never)
  vi.spyOn(userApi, 'queryDeriveCategoryInfo').mockResolvedValue({ data: { id1: 'novels', id3: 'cases' } } as never)

  const filters = useRoleFilters()
  read.mockRejectedValueOnce(lostNetwork())
  await expect(filters.suggest()).rejects.toMatchObject(lostNetwork())
  await filters.suggest()
  expect(filters.asked('kuolie')).toEqual({ characterCategory: ['novels'], characterCategoryThree: ['cases'] })

  read.mockRejectedValueOnce(refusal)
  const others = useRoleFilters()
  await others.suggest()
  expect(others.asked('kuolie')).toEqual({})
})
