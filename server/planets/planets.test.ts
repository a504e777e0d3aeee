/*
 * Follows an application from refusal to the founded planet, and checks the lists of hot topics
 * against each other. The first test depends on its order: each step works on the row that the one
 * before has left or deleted.
 */
import { expect, it, vi } from 'vitest'
import { exploreRows } from '@/api/operations/explore'
import { planetRows } from '@/api/operations/planets'
import { createTestWorld } from '../test-device'
import { approvePlanets, decidePlanet } from './applications'

it('founds one planet for each account that asks whole, and settles its own characters there', async () => {
  const world = createTestWorld()
  const phone = await world.logIn('13800000002')
  const { data } = await phone.call(planetRows.queryPlantCategoryList, { level: 1 })
  const categoryId1 = data.dataList[0]!.id
  const whole = { name: '桃花岛', icon: '/content/a.png', descr: '岛上只有桃花。', createReason: '想去。', categoryId1 }
  const apply = async (changes = {}) => (await phone.call(planetRows.createPlant, { ...whole, ...changes })).message
  expect(await apply({ name: ' ' })).toBe('请填写星球名称')
  expect(await apply({ categoryId1: '' })).toBe('请选择星球来源')
  expect(await apply({ name: '云栖镇' })).toBe('已经有这个星球了')
  expect([await apply(), await apply()]).toEqual(['', '你已经申请过一个星球，请等待审核'])

  const { database } = world.world
  // Records what is pushed, so that the wording of both decisions can be compared at the end.
  const notices = vi.spyOn(world.world.messaging, 'pushNotice')
  const { userId } = database.one<{ userId: string }>('select userId from planetApplications')!
  // A refusal deletes the row, which is why the same application goes through again right after.
  decidePlanet(world.world, userId, false)
  expect(await apply()).toBe('')
  const original = database.one<{ id: string }>(
    'select id from roles where planetId = (select id from planets where isNewUserPlanet)',
  )!
  // Founding moves only characters that the founder has created and that live on the newcomers'
  // planet, so the founder is given one of those first.
  database.run('update roles set createrUserId = ? where id = ?', userId, original.id)
  // With a wait of 0 the application sent a moment ago is already due.
  approvePlanets(world.world, 0)
  expect(notices.mock.calls.map(([{ text }]) => text)).toEqual([
    '您申请的星球【桃花岛】未通过审核，可以修改后重新申请',
    '您申请的星球【桃花岛】已通过审核，快去看看吧~',
  ])
  const found = await phone.call(planetRows.queryPlantList, {
    categoryId1,
    keywords: '桃花岛',
    pageNum: 1,
    pageSize: 9,
  })
  // Arrays have to match in length too: exactly one planet, with exactly this character.
  expect(found.data.dataList).toMatchObject([{ name: '桃花岛', roleIds: [original.id] }])
  // Another name is needed here, since a taken one is refused before the account's earlier
  // application is looked at.
  expect(await apply({ name: '桃花源' })).toBe('每个账号只能创建 1 个星球')
  await world.close()
})

it('tells what is hot on the planets of one kind of work, or on all', async () => {
  const world = createTestWorld()
  const phone = await world.logIn('13800000002')
  // The first category stands for all planets, the others for one kind of work each.
  const [all, ...kinds] = (await phone.call(exploreRows.getHotTopicCategoryList)).data
  const hot = async (categoryId: string) =>
    (await phone.call(exploreRows.getHotTopicList, { categoryId, pageNum: 1, pageSize: 100 })).data.dataList
  const topics = await hot(all!.id)
  const everywhere = topics.map(({ topicName }) => topicName)
  const ofKinds = await Promise.all(kinds.map(({ id }) => hot(id)))

  // Each topic belongs to some kind of work, few to several.
  const known = ofKinds.flat().map(({ topicName }) => topicName)
  // Both lists are read as a single page of 100; a topic beyond that in a kind's list would look
  // unknown here.
  expect(everywhere.filter(topic => !known.includes(topic))).toEqual([])
  // Repeated topics shrink the set: of 10 entries at least 9 must differ.
  expect(new Set(known).size).toBeGreaterThan(known.length * 0.8)
  // The first of each list is marked as such.
  expect(ofKinds.flatMap(([first]) => first?.types[0] ?? [])).toEqual(ofKinds.filter(list => list.length).map(() => 6))
  // In a young world all of them are new, which would tell nothing.
  expect(topics.filter(({ types }) => types.includes(5))).toHaveLength(3)
  await world.close()
})
