/*
 * Checks that the order of pairings follows the likes on their posts, and that a feed asked for by
 * a pairing's name holds posts with its topics and no others.
 */
import { expect, it } from 'vitest'
import { exploreRows } from '@/api/operations/explore'
import { postRows } from '@/api/operations/posts'
import { createTestWorld } from '../test-device'

it('ranks pairings by what is written about them, and finds those posts alone', async () => {
  const world = createTestWorld()
  const phone = await world.logIn('13800000002')
  const ranking = async () =>
    (await phone.call(exploreRows.getHotCpList, { pageNum: 1, pageSize: 20, keyword: '' })).data.dataList
  const before = await ranking()
  const last = before.at(-1)!
  expect(before.map(({ totalHeat }) => totalHeat)).toEqual(
    before.map(({ totalHeat }) => totalHeat).toSorted((one, other) => other - one),
  )

  const topics = last.topicList.map(({ topicName }) => topicName)
  // Each like adds 1 to the heat, so a thousand on every post of one topic should lift the last
  // pairing to the top.
  world.world.database.run(
    'update posts set likeCount = likeCount + 1000 where id in (select postId from postTopics where topic = ?)',
    topics[0],
  )
  expect((await ranking())[0]!.id).toBe(last.id)

  const feed = { planetId: '', topicType: 2, topic: last.cpName, lastSortKey: '' }
  const { dataList } = (await phone.call(postRows.queryPostList, feed)).data
  // An empty feed would pass the next check without proving anything.
  expect(dataList.length).toBeGreaterThan(0)
  expect(dataList.filter(post => !post.topics.some(topic => topics.includes(topic)))).toEqual([])
  // An unknown name must give no posts, not the unfiltered feed.
  expect((await phone.call(postRows.queryPostList, { ...feed, topic: '没有的CP' })).data.dataList).toEqual([])
  await world.close()
})
