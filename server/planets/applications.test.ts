/*
 * Sends applications through the handler as a logged-in phone would and compares the messages that
 * come back, where an empty one means success.
 */
import { expect, it } from 'vitest'
import { planetRows } from '@/api/operations/planets'
import { createTestWorld } from '../test-device'

it('takes one whole application for a planet from each account', async () => {
  const world = createTestWorld()
  const phone = await world.logIn('13800000002')
  const { data } = await phone.call(planetRows.queryPlantCategoryList, { level: 1 })
  const categoryId1 = data.dataList[0]!.id
  const whole = { name: '桃花岛', icon: '/a.png', descr: '岛上只有桃花。', createReason: '想去。', categoryId1 }
  const apply = async (changes = {}) => (await phone.call(planetRows.createPlant, { ...whole, ...changes })).message
  expect(await apply({ name: ' ' })).toBe('请填写星球名称')
  expect(await apply({ categoryId1: '' })).toBe('请选择星球来源')
  expect(await apply({ name: '云栖镇' })).toBe('已经有这个星球了')
  // The first call is awaited before the second begins, so the second meets the row that the first
  // has stored.
  expect([await apply(), await apply()]).toEqual(['', '你已经申请过一个星球，请等待审核'])
  await world.close()
})
