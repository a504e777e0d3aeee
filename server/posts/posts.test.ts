/*
 * Calls the post operations as a logged-in device would and checks what comes back: paging,
 * topics, and the months a home offers. One world and one login serve every test, so what one test
 * writes is still there for the next unless it is deleted. The database is reached directly for
 * what the tests don't send through an operation, such as a chosen creation time.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { postRows } from '@/api/operations/posts'
import { rolePostRows } from '@/api/operations/role-posts'
import type { Post } from '@/api/records/post'
import { createTestWorld } from '../test-device'
import { seededRoleId } from '../seed'
import { planetId } from '../seed/catalogue'

const wukong = seededRoleId('01/sun-wukong')
const daiyu = seededRoleId('02/lin-daiyu')

let world: ReturnType<typeof createTestWorld>
let device: Awaited<ReturnType<typeof world.logIn>>
beforeAll(async () => {
  world = createTestWorld()
  device = await world.logIn('13800000001')
})
afterAll(() => world.close())

const universe = { myUserRoleId: wukong, planetId: 'wlyz', sortType: 'new', topic: '', requestSource: 1 }

/**
 * Walks a list to its end: each answer's `extData` supplies the cursor for the next call.
 * `hasMore` starts at 1 so that the first page is asked for with an empty cursor.
 */
async function everyPage(args: Record<string, unknown>) {
  const posts: Post[] = []
  for (let lastSortKey = '', hasMore = 1; hasMore;) {
    const { data } = await device.call(postRows.queryShadowUniverseList, { ...args, lastSortKey })
    posts.push(...data.dataList)
    ;({ lastSortKey, hasMore } = data.extData)
  }
  return posts
}

/**
 * Truthy if the viewing role follows the author, or if another role of the same account does.
 */
const knows = (post: Post) => post.followStatus || post.followedByMeUserRoleList.length

// `constructor` is inherited by every plain object, so a bare lookup of sort orders by name would
// find a function instead of nothing.
it('lets no name of an order into the query', async () => {
  const { data } = await device.call(postRows.queryPostList, { planetId: '', sortType: 'constructor', lastSortKey: '' })
  expect(data.dataList.length).toBeGreaterThan(0)
})

it.each<[string, object, (post: Post) => unknown]>([
  ['everything new', { universeType: 5 }, () => true],
  ['the best', { universeType: 1 }, post => post.isGood],
  ['scenes', { universeType: 3 }, post => post.typeName === '对戏'],
  ['whom one follows', { universeType: 4, relationType: 2 }, knows],
])('pages through %s without a post twice, whatever is written meanwhile', async (_, tab, belongs) => {
  const { database } = world.world
  const first = await device.call(postRows.queryShadowUniverseList, { ...universe, ...tab, lastSortKey: '' })
  const posts = await everyPage({ ...universe, ...tab })
  // A full first page of 10 must lead to an eleventh post, or the walk never left page one. A
  // shorter first page only has to show that the tab isn't empty.
  expect(posts.length).toBeGreaterThan(first.data.dataList.length === 10 ? 10 : 0)
  expect(new Set(posts.map(post => post.id)).size).toBe(posts.length)
  expect(posts.filter(post => !belongs(post))).toEqual([])

  const { lastSortKey } = first.data.extData
  // A tab that fits on one page gives no cursor, so there is no second page to compare.
  if (!lastSortKey) return
  const next = () => device.call(postRows.queryShadowUniverseList, { ...universe, ...tab, lastSortKey })
  const before = await next()
  const { planetId } = posts[0]!
  const now = Date.now()
  // New, good and much liked, to rank high. If pages were cut by offset, it would push the tenth
  // post onto page two.
  const added = {
    id: 'meanwhile',
    userRoleId: daiyu,
    planetId,
    type: 1,
    content: '新',
    isGood: 1,
    likeCount: 500,
    repliedAt: now,
  }
  database.insert('posts', { ...added, createdAt: now })
  expect((await next()).data.dataList.map(post => post.id)).toEqual(before.data.dataList.map(post => post.id))
  // The next case of the table inserts the same id into the same world.
  database.run("delete from posts where id = 'meanwhile'")
})

it('files a post under topics that have a name, as others find them', async () => {
  const { planetId } = world.world.database.one('select planetId from roles where name = ?', '孙悟空')
  // The first two both come down to 吃, which is kept once; `#`, the line break and the object
  // leave no name; 99 characters are cut to 30.
  const topics = ['#吃', ' 吃 ', '#', '\n', '喝 水', {}, '长'.repeat(99)]
  const post = { userRoleId: wukong, planetId, type: 2, content: '馒头', topics }
  expect((await device.call(postRows.createPost, post)).data.topics).toEqual(['吃', '喝水', '长'.repeat(30)])
})

it('offers the months in which a home has something for whoever looks, and no others', async () => {
  const write = async (createdAt: string, draft: object) => {
    const post = { userRoleId: wukong, planetId: planetId('journey-to-the-west'), type: 2, content: '那年', ...draft }
    const { id } = (await device.call(postRows.createPost, post)).data
    world.world.database.run('update posts set createdAt = ? where id = ?', Date.parse(createdAt), id)
  }
  // Falls within the last second of January at +08:00. The range below ends at 23:59:59 and must
  // still include these 900 milliseconds.
  await write('2019-01-31T23:59:59.900+08:00', {})
  await write('2019-03-05T08:00+08:00', { isPrivate: 1 })
  await write('2019-05-05T08:00+08:00', { isSyncMy: 0 }) // written for a planet alone
  const monthsFor = async (phone: typeof device) => {
    const { data } = await phone.call(rolePostRows.getmyTimeList, { userRoleId: wukong })
    return data.dataList.find(({ year }) => year === 2019)?.postTimeVoList.map(({ month }) => month)
  }
  // The private March post shows to its own role only, and May is missing even there.
  expect(await monthsFor(device)).toEqual(['2019-03', '2019-01'])
  expect(await monthsFor(await world.logIn('13800000002'))).toEqual(['2019-01'])
  const january = { startTime: '2019-01-1 00:00:00', endTime: '2019-01-31 23:59:59' }
  const { data } = await device.call(rolePostRows.queryUserRolePostList, { userRoleId: wukong, ...january })
  expect(data.dataList).toHaveLength(1)
})
