import { afterAll, expect, it } from 'vitest'
import { collectionRows } from '@/api/operations/collections'
import { postRows } from '@/api/operations/posts'
import { rolePostRows } from '@/api/operations/role-posts'
import { MINUTE } from '@/base/durations'
import { seededRoleId } from '../seed'
import { planetId } from '../seed/catalogue'
import { collectionId } from '../seed/collections'
import { createTestWorld } from '../test-device'
import { approveCovers } from './collections'

const world = createTestWorld()
afterAll(() => world.close())

it('gathers the posts of a role in its collections, and nobody else’s there', async () => {
  const [monkey, poet] = [await world.logIn('13800000001'), await world.logIn('13800000002')]
  const [userRoleId, other] = [seededRoleId('01/sun-wukong'), seededRoleId('02/lin-daiyu')]
  const create = (title: string) =>
    monkey.call(collectionRows.createCollection, { userRoleId, title, desc: '一路向西', defaultImgIndex: 2 })
  expect((await create(' ')).message).toBe('请输入合集名称')
  const { id } = (await create('取经 路上')).data

  const draft = { userRoleId, planetId: planetId('journey-to-the-west'), type: 2, content: '又下雨了' }
  const post = (await monkey.call(postRows.createPost, { ...draft, postListId: id, isSyncMy: 0 })).data
  await monkey.call(postRows.createPost, draft)
  expect(post).toMatchObject({ postListId: id, listTitle: '取经路上', num: 1 })
  const foreign = { ...draft, userRoleId: other, planetId: planetId('red-chamber'), postListId: id }
  expect((await poet.call(postRows.createPost, foreign)).message).toBe('你不是该合集的共创者')

  const [listed] = (await poet.call(collectionRows.getCollectionList, { userRoleId })).data.dataList
  expect(listed).toMatchObject({ id, num: 1, creatorRoleName: '孙悟空', defaultImgIndex: 2 })
  const gathered = await poet.call(rolePostRows.queryUserRolePostList, { userRoleId, postListId: id })
  expect(gathered.data.dataList.map(({ content }) => content)).toEqual(['又下雨了'])

  await monkey.call(postRows.createPost, { ...draft, content: '只给自己', postListId: id, isPrivate: 1 })
  const numFor = async (phone: typeof monkey) =>
    (await phone.call(collectionRows.queryCollectionDetail, { postListId: id, userRoleId })).data.num
  expect([await numFor(monkey), await numFor(poet)]).toEqual([2, 1])

  const change = { postListId: id, userRoleId, title: '回程路上', desc: '一路向东', topics: ['水'.repeat(999)] }
  expect((await poet.call(collectionRows.updateCollection, { ...change, userRoleId: other })).message).toBe(
    '该合集不存在',
  )
  expect((await monkey.call(collectionRows.updateCollection, change)).data).toMatchObject({
    title: '回程路上',
    topics: ['水'.repeat(30)],
  })

  const second = (await create('猴子们')).data.id
  const shared = collectionId('road')
  const order = async () =>
    (await monkey.call(collectionRows.getCollectionList, { userRoleId })).data.dataList.map(found => found.id)
  expect(await order()).toEqual([second, id, shared])
  const sort = { userRoleId, dragPostListId: second }
  await monkey.call(collectionRows.sortCollections, { ...sort, targetPostListId: id })
  expect(await order()).toEqual([id, second, shared])
  await monkey.call(collectionRows.sortCollections, sort)
  expect(await order()).toEqual([second, id, shared])

  await monkey.call(postRows.editPost, { ...draft, postId: post.id, postListId: '' })
  expect(await numFor(poet)).toBe(0)
  await monkey.call(postRows.editPost, { ...draft, postId: post.id, postListId: id })
  expect((await poet.call(collectionRows.deletecollection, { postListId: id })).message).toBe('该合集不存在')
  await monkey.call(collectionRows.deletecollection, { postListId: id })
  const home = await monkey.call(rolePostRows.queryUserRolePostList, { userRoleId })
  expect(home.data.dataList.find(found => found.id === post.id)?.postListId).toBe('')
})

it('puts the first posts into a new collection with it, once, and nobody else’s', async () => {
  const monkey = await world.logIn('13800000001')
  const userRoleId = seededRoleId('01/sun-wukong')
  const write = async (content: string) => {
    const draft = { userRoleId, planetId: planetId('journey-to-the-west'), type: 2, content }
    return (await monkey.call(postRows.createPost, draft)).data.id
  }
  const own = [await write('第一难'), await write('第二难')]
  const { id: foreign } = world.world.database.one('select id from posts where userRoleId <> ?', userRoleId)
  const draft = {
    userRoleId,
    title: '八十一难',
    desc: '才两难',
    postAddIds: [...own, foreign],
    requestId: 'lost answer',
  }
  const first = await monkey.call(collectionRows.createCollection, draft)
  expect(await monkey.call(collectionRows.createCollection, draft)).toEqual(first)
  expect(first.data.num).toBe(2)
  const gathered = await monkey.call(rolePostRows.queryUserRolePostList, { userRoleId, postListId: first.data.id })
  expect(gathered.data.dataList.map(({ id }) => id)).toEqual(own)
})

it('lets an uploaded cover wait for its review, once', async () => {
  const monkey = await world.logIn('13800000001')
  const userRoleId = seededRoleId('01/sun-wukong')
  const draft = { userRoleId, title: '封面', desc: '换了又换', coverImage: '/content/moments/peach-thief.webp' }
  const { id, imageAuditStatus } = (await monkey.call(collectionRows.createCollection, draft)).data
  const change = async (changes: object) =>
    (await monkey.call(collectionRows.updateCollection, { ...draft, postListId: id, ...changes })).data.imageAuditStatus
  approveCovers(world.world.database, MINUTE)
  expect([imageAuditStatus, await change({ title: '还是它' })]).toEqual([1, 1])
  approveCovers(world.world.database, 0)
  expect(await change({ title: '又是它' })).toBe(0)
  expect(await change({ coverImage: '/content/moments/two-monkeys.webp' })).toBe(1)
  expect(await change({ coverImage: '', defaultImgIndex: 3 })).toBe(0)
  // Meanwhile others go on seeing the cover that was chosen before.
  await change({})
  expect((await monkey.call(collectionRows.queryCollectionDetail, { postListId: id })).data.defaultImgIndex).toBe(3)
})
