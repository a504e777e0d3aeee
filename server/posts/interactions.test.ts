/*
 * Plays through, over the app's own calls, which notices a role gets and when they vanish, and how
 * marks on comments behave. All tests share one world with three phones logged in. The first test
 * is a single story: each step relies on the posts, counts and readings that the steps before it
 * left behind, so steps can't be moved or dropped alone.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { noticeRows } from '@/api/operations/notices'
import { planetRows } from '@/api/operations/planets'
import { postRows } from '@/api/operations/posts'
import { rolePostRows } from '@/api/operations/role-posts'
import { shieldRows } from '@/api/operations/shield'
import { seededRoleId } from '../seed'
import { planetId } from '../seed/catalogue'
import { createTestWorld } from '../test-device'

// 孙悟空 and 猪八戒 are friends, 贾宝玉 knows neither of them. 福尔摩斯 is played by the same account as 孙悟空.
const monkey = seededRoleId('01/sun-wukong')
const sherlock = seededRoleId('01/sherlock')
const pig = seededRoleId('04/zhu-bajie')
const boy = seededRoleId('09/jia-baoyu')

let world: ReturnType<typeof createTestWorld>
type Phone = Awaited<ReturnType<typeof world.logIn>>
let phones: Record<'monkey' | 'pig' | 'boy', Phone>
beforeAll(async () => {
  world = createTestWorld()
  const [monkey, pig, boy] = [
    await world.logIn('13800000001'),
    await world.logIn('13800000004'),
    await world.logIn('13800000009'),
  ]
  phones = { monkey, pig, boy }
})
afterAll(() => world.close())

const write = async (phone: Phone, userRoleId: string, planet: string, atUserRoleIdList: string[], isPrivate = 0) => {
  const post = {
    userRoleId,
    planetId: planetId(planet),
    type: 2,
    content: '在吗',
    topics: [],
    imgs: [],
    atUserRoleIdList,
    isPrivate,
  }
  return (await phone.call(postRows.createPost, post)).data.id
}
/**
 * Asks for the number without marking anything as read.
 */
const unread = async () =>
  (await phones.pig.call(noticeRows.getUnreadCount, { userRoleId: pig })).data.planetMessageCount
/**
 * Fetching the first page marks all notices of the role as read, whichever tab is asked for. Each
 * call therefore also resets the unread count for the steps after it.
 */
const told = async (msgType: number | '' = '') => {
  const page = { userRoleId: pig, msgType, pageNum: 1, pageSize: 10 }
  return (await phones.pig.call(planetRows.queryStarMsgPageList, page)).data.dataList
}

it('tells a role who mentions, answers and likes it, until that is taken back or read', async () => {
  expect(await unread()).toBe(0)
  await write(phones.boy, boy, 'red-chamber', [pig])
  // A mention by someone who is no friend is not told.
  expect(await unread()).toBe(0)
  // Mentions nobody yet. The edit further down adds the mention.
  const older = await write(phones.monkey, monkey, 'journey-to-the-west', [])
  const question = await write(phones.monkey, monkey, 'journey-to-the-west', [pig])
  // The role mentions itself here, which must not count, since its own deeds are left out.
  const own = await write(phones.pig, pig, 'journey-to-the-west', [pig])

  const replyImgList = ['/media/test/planet/post/file_1.png']
  const comment = { postId: own, userRoleId: boy, replyContent: '在的', replyImgList, roleType: 1 }
  const { id: replyId } = (await phones.boy.call(postRows.createPostReply, comment)).data
  await phones.boy.call(postRows.thumbupPost, { postId: own, userRoleId: boy })
  // The friend's mention, the stranger's comment and the stranger's like. Comments and likes on
  // one's own post need no friendship.
  expect(await unread()).toBe(3)
  // Tab 2 holds comments and mentions, the newest first. The like is missing from it.
  const [answer, mention] = await told(2)
  expect(answer).toMatchObject({
    type: 2,
    userRoleFrom: { id: boy },
    replyId,
    replyContent: '[图片]在的',
    postUserRoleId: pig,
  })
  expect(mention).toMatchObject({ type: 5, userRoleFrom: { id: monkey }, postId: question, content: '在吗' })
  // The like has been read as well, although the tab did not show it.
  expect(await unread()).toBe(0)

  const isLiked = async () => (await told(1)).some(({ postId }) => postId === own)
  expect(await isLiked()).toBe(true)
  await phones.boy.call(postRows.unthumbPost, { postId: own, userRoleId: boy })
  expect(await isLiked()).toBe(false)

  const edit = async (atUserRoleIdList: string[]) => {
    const where = { postId: older, userRoleId: monkey, planetId: planetId('journey-to-the-west') }
    const post = { ...where, type: 2, content: '来吗', topics: [], imgs: [], atUserRoleIdList }
    await phones.monkey.call(postRows.editPost, post)
    return (await told(2)).map(({ postId }) => postId)
  }
  // It comes first although the other post was written later, because an added mention is told
  // with the time when it was added.
  expect((await edit([pig]))[0]).toBe(older)
  expect(await edit([])).not.toContain(older)

  // Told by another role of a friend's, it would tell who plays that one.
  await write(phones.monkey, sherlock, 'baker-street', [pig])
  expect(await unread()).toBe(0)

  // What was private at first is told when it is shown, and not again after it was hidden.
  const secret = await write(phones.monkey, monkey, 'journey-to-the-west', [pig], 1)
  expect((await told(2)).map(({ postId }) => postId)).not.toContain(secret)
  await phones.monkey.call(rolePostRows.cancelUserRolePostPrivate, { postId: secret })
  // Written before the last reading, yet unread: it is told as of the moment it was shown.
  expect(await unread()).toBe(1)
  expect((await told(2))[0]).toMatchObject({ userRoleFrom: { id: monkey }, postId: secret })
  // Both were told before, one as an added mention and one from the start. Hiding and showing them
  // again must tell neither anew.
  for (const postId of [secret, question]) {
    await phones.monkey.call(rolePostRows.setUserRolePostPrivate, { postId })
    await phones.monkey.call(rolePostRows.cancelUserRolePostPrivate, { postId })
  }
  expect(await unread()).toBe(0)

  await phones.pig.call(shieldRows.addShield, { userRoleId: pig, targetUserRoleId: monkey })
  const posts = (await told()).map(({ postId }) => postId)
  // Only the shielded friend's posts are looked for, as notices from others may remain.
  expect(posts.filter(id => [question, secret].includes(id))).toEqual([])
})

it('shows nobody the notices of another’s role', async () => {
  // The role belongs to another phone than the one that asks.
  const page = { userRoleId: pig, msgType: '', pageNum: 1, pageSize: 10 }
  expect((await phones.boy.call(planetRows.queryStarMsgPageList, page)).code).not.toBe(200)
})

it('gives a comment the mark that its reader wants, however often it is told, and turns it about for older apps', async () => {
  const postId = await write(phones.boy, boy, 'red-chamber', [])
  const said = { postId, userRoleId: boy, replyContent: '在', roleType: 1 }
  const { id: replyId } = (await phones.boy.call(postRows.createPostReply, said)).data
  const [LIKE, DISLIKE, NONE] = [1, 2, 3]
  const marks: unknown[] = []
  // The first group has no selfLike, as older apps send it: there a type that is already set takes
  // the mark back. In the second group selfLike names the mark that is wanted, so sending it again
  // changes nothing.
  for (const [type, selfLike] of [
    ...[[LIKE], [LIKE], [DISLIKE], [LIKE]],
    ...[
      [LIKE, LIKE],
      [DISLIKE, DISLIKE],
      [DISLIKE, DISLIKE],
      [LIKE, NONE],
      [LIKE, NONE],
    ],
  ]) {
    await phones.boy.call(postRows.evaluatePostReply, { replyId, userRoleId: boy, type, selfLike })
    const { data } = await phones.boy.call(postRows.queryLevelReplyList, { postId, level: 1, myUserRoleId: boy })
    marks.push(data.dataList[0]!.selfLike)
  }
  // The second LIKE without selfLike gives NONE, while the repeated DISLIKE with one stays
  // DISLIKE. Taking a mark off in the second group is done by asking for NONE.
  expect(marks).toEqual([LIKE, NONE, DISLIKE, LIKE, LIKE, DISLIKE, DISLIKE, NONE, NONE])
})
