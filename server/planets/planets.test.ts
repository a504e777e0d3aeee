import { expect, it } from 'vitest'
import { exploreRows } from '@/api/operations/explore'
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
  expect([await apply(), await apply()]).toEqual(['', '你已经申请过一个星球，请等待审核'])
  await world.close()
})

it('tells what is hot on the planets of one kind of work, or on all', async () => {
  const world = createTestWorld()
  const phone = await world.logIn('13800000002')
  const [all, ...kinds] = (await phone.call(exploreRows.getHotTopicCategoryList)).data
  const hot = async (categoryId: string) =>
    (await phone.call(exploreRows.getHotTopicList, { categoryId, pageNum: 1, pageSize: 100 })).data.dataList
  const everywhere = (await hot(all!.id)).map(({ topicName }) => topicName)
  const ofKinds = await Promise.all(kinds.map(({ id }) => hot(id)))

  // Each topic belongs to some kind of work, few to several.
  const known = ofKinds.flat().map(({ topicName }) => topicName)
  expect(everywhere.filter(topic => !known.includes(topic))).toEqual([])
  expect(new Set(known).size).toBeGreaterThan(known.length * 0.8)
  // The first of each list is marked as such.
  expect(ofKinds.flatMap(([first]) => first?.types[0] ?? [])).toEqual(ofKinds.filter(list => list.length).map(() => 6))
  await world.close()
})
