/*
 * Exercises the post operations end to end: three logged-in accounts call API rows in a test
 * world, and the assertions read the answers back. Where no operation can bring about a state, a
 * test writes to the database itself. One world serves the whole run, so blocks, hidden roles and
 * planet flags outlive the test that sets them and have to be undone there. Only the post is new
 * for each test, and the helpers read its id when they are called.
 */
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest'
import type { Operation } from '@/api/operation'
import { giftRows } from '@/api/operations/gifts'
import { postRows } from '@/api/operations/posts'
import { rolePostRows } from '@/api/operations/role-posts'
import { shieldRows } from '@/api/operations/shield'
import { MINUTE } from '@/base/durations'
import { GiveType } from '@/base/enums'
import { addToBag } from '../items/bag'
import { recordId } from '../ids'
import { seededRoleId } from '../seed'
import { planetId } from '../seed/catalogue'
import { createTestWorld } from '../test-device'

// 猪八戒 writes, 贾宝玉 tries what is not his to do, 孙悟空 administers the areas.
const author = seededRoleId('04/zhu-bajie')
/**
 * The digits before the slash are those that end the phone numbers used below, which ties pig to
 * the author's role and boy to the stranger's.
 */
const stranger = seededRoleId('09/jia-baoyu')
const home = planetId('journey-to-the-west')

let world: ReturnType<typeof createTestWorld>
type Phone = Awaited<ReturnType<typeof world.logIn>>
/**
 * Empty until beforeAll has run, hence the "!" at each use. The default parameters below are safe
 * to name boy because they are evaluated per call.
 */
let [pig, boy, admin]: Phone[] = []
beforeAll(async () => {
  world = createTestWorld()
  for (const number of ['04', '09', '01']) {
    const phone = await world.logIn(`138000000${number}`)
    if (number === '04') pig = phone
    else if (number === '09') boy = phone
    else admin = phone
  }
})
afterAll(() => world.close())

/**
 * Carries no requestId, so each createPost with it makes a post of its own; the test of repeated
 * requests adds one.
 */
const draft = { planetId: home, userRoleId: author, type: 2, content: '馒头', imgs: [], topics: ['吃'], canCopy: 1 }
let post: string
// Vitest takes a function returned from beforeEach for a cleanup, so void lets the hook return
// nothing. Posts of earlier tests stay in the world, which is why the tests look for this id
// instead of comparing whole feeds.
beforeEach(async () => void (post = (await pig!.call(postRows.createPost, draft)).data.id))

/**
 * Hands back the whole answer rather than its data, so that a refusal can be matched by its
 * message too.
 */
const seen = (phone = boy!, role = stranger) =>
  phone.call(postRows.queryPostDetailV2, { postId: post, myUserRoleId: role, requestSource: 1 })
const comment = (phone: Phone, userRoleId: string, fields = {}) =>
  phone.call(postRows.createPostReply, { postId: post, userRoleId, replyContent: '好', roleType: 1, ...fields })
const inFeed = async (phone = boy!, role = stranger) => {
  const feed = { planetId: home, type: 2, sortType: 'new', topic: '', lastSortKey: '', myUserRoleId: role }
  return (await phone.call(postRows.queryPostList, feed)).data.dataList.some(({ id }) => id === post)
}

// Two kinds of attempts: acts reserved for the author or an area's admin, and acts open to
// strangers, such as liking and commenting, which must fail here because userRoleId names a role
// of another account. The edits change the content, so one that slipped through would show in the
// comparison.
it.each<[string, Operation<any, any>, object]>([
  ['delete it', rolePostRows.deleteUserRolePostPrivate, {}],
  ['pin it', rolePostRows.setUserRolePostTop, {}],
  ['unpin it', rolePostRows.cancelUserRolePostTop, {}],
  ['hide it', rolePostRows.setUserRolePostPrivate, {}],
  ['publish it', rolePostRows.cancelUserRolePostPrivate, {}],
  ['rewrite it', postRows.editPost, { ...draft, userRoleId: stranger, content: '不是馒头' }],
  ['rewrite it in its author’s name', postRows.editPost, { ...draft, content: '不是馒头' }],
  ['move it', postRows.changePostType, { planetId: home, oldType: 2, newType: 3 }],
  ['like it in its author’s name', postRows.thumbupPost, { userRoleId: author }],
  ['comment in its author’s name', postRows.createPostReply, { userRoleId: author, replyContent: '好' }],
])('lets no stranger %s', async (_, row, args) => {
  // A refusal code alone doesn't prove that nothing was written. Comparing the full detail before
  // and after also catches a handler that changes the post first and refuses later.
  const before = await seen()
  const refused = await boy!.call(row, { postId: post, ...args })
  expect(refused.code).not.toBe(200)
  expect(await seen()).toEqual(before)
})

it('takes posts on the planet where their role lives, or that of newcomers, and leaves old ones where they are', async () => {
  // There is no separate operation for this: a post changes its planet by an edit that names
  // another planetId.
  const move = async (planet: string) =>
    (await pig!.call(postRows.editPost, { ...draft, postId: post, planetId: planetId(planet) })).code
  const { code } = await pig!.call(postRows.createPost, { ...draft, planetId: planetId('red-chamber') })
  // The red chamber is not the home of the author's role, so creating there and moving there both
  // fail, while an edit that names the present planet passes.
  expect([code, await move('red-chamber'), await move('journey-to-the-west')]).toEqual([1001, 1001, 200])
  world.world.database.run('update planets set isNewUserPlanet = 1 where id = ?', planetId('red-chamber'))
  expect(await move('red-chamber')).toBe(200)
  // The post stands in the red chamber by now. With the flag gone its role could no longer move
  // there, yet the edit passes because written() checks the home only when the planet changes.
  world.world.database.run('update planets set isNewUserPlanet = 0')
  expect(await move('red-chamber')).toBe(200)
})

it('shows a private post to its author alone, wherever one looks, and lets nobody act on it', async () => {
  // Makes the later false meaningful: the post was in this feed before it became private.
  expect(await inFeed()).toBe(true)
  await pig!.call(rolePostRows.setUserRolePostPrivate, { postId: post })
  expect(await inFeed()).toBe(false)
  const ofRole = { userRoleId: author, lastSortKey: '' }
  const isAtHome = async (phone: Phone, myUserRoleId: string) =>
    (await phone.call(rolePostRows.queryUserRolePostList, { ...ofRole, myUserRoleId })).data.dataList.some(
      ({ id }) => id === post,
    )
  // The list of a role's own posts differs by viewer: the stranger misses the private post, the
  // author's account still finds it.
  expect([await isAtHome(boy!, stranger), await isAtHome(pig!, author)]).toEqual([false, true])
  // All six calls start while the array is built and are awaited one by one. That is fine since
  // none of them may change anything, so their order doesn't matter.
  for (const attempt of [
    seen(),
    comment(boy!, stranger),
    boy!.call(postRows.thumbupPost, { postId: post, userRoleId: stranger }),
    boy!.call(postRows.queryLevelReplyList, { postId: post, level: 1, myUserRoleId: stranger }),
    boy!.call(postRows.queryLikeList, { postId: post }),
    boy!.call(postRows.recommendGood, { postId: post, userRoleId: stranger }),
  ]) {
    // recommendGood has a message of its own for private posts, but a stranger gets this one,
    // because postToRead comes before that check.
    expect(await attempt).toMatchObject({ message: '作者已将帖子设为私密' })
  }
  expect(await seen(pig!, author)).toMatchObject({ data: { postDetail: { isPrivate: 1 } } })
})

it('keeps those apart of whom one refuses the other', async () => {
  // When the author does the blocking, the stranger is told that the post is deleted and so
  // doesn't learn of the block.
  await pig!.call(shieldRows.addShield, { userRoleId: author, targetUserRoleId: stranger })
  expect(await inFeed()).toBe(false)
  expect(await seen()).toMatchObject({ message: '帖子已被删除' })
  expect(await comment(boy!, stranger)).toMatchObject({ message: '帖子已被删除' })
  // Must go before the other direction is tried, or the feed would lack the post for the old
  // reason and prove nothing about the new one.
  await pig!.call(shieldRows.removeShield, { userRoleId: author, targetUserRoleId: stranger })

  await boy!.call(shieldRows.addShield, { userRoleId: stranger, targetUserRoleId: author })
  expect(await inFeed()).toBe(false)
  // Here the stranger did the blocking, so the answer may say so openly.
  expect(await comment(boy!, stranger)).toMatchObject({ message: '对方已被你屏蔽，无法评论' })
  await boy!.call(shieldRows.removeShield, { userRoleId: stranger, targetUserRoleId: author })
  expect(await inFeed()).toBe(true)
})

it('has hidden roles neither comment nor be answered', async () => {
  const { database } = world.world
  const hide = (role: string, isHide: number) =>
    database.run('update userRoles set isHide = ? where id = ?', isHide, role)
  // Written while the role is still visible, since a hidden one can't comment; the id is needed
  // for the answers tried below.
  const { data: said } = await comment(boy!, stranger)
  hide(stranger, 1)
  expect(await comment(boy!, stranger)).toMatchObject({ message: '该角色已被隐藏' })
  // The row still exists, but a comment by a hidden role is treated as deleted, both for answering
  // and for rating.
  expect(await comment(pig!, author, { replyId: said.id })).toMatchObject({ message: '评论已被删除' })
  expect(await pig!.call(postRows.evaluatePostReply, { replyId: said.id, userRoleId: author, type: 1 })).toMatchObject({
    message: '评论已被删除',
  })
  // Later tests comment as this role in the same world.
  hide(stranger, 0)
})

it('takes pictures from the media store alone, and leaves an edited post those it has', async () => {
  const own = '/media/test/planet/post/file_1.png'
  const small = `${own}?imageMogr2/format/jpg/size-limit/100k!`
  // Each breaks another part of an acceptable address: a foreign host, a path that climbs out of
  // the media folder, and a query other than the resizing one in small.
  const foreign = [
    'https://elsewhere.example/media/test/file_1.png',
    '/media/../v1/file.png',
    `${own}?then=/v1/file.png`,
  ]
  // Foreign addresses are dropped without a refusal: of four given, one is kept.
  expect((await comment(pig!, author, { replyImgList: [own, ...foreign] })).data.replyImgList).toEqual([own])

  const older = '/content/moments/buns.webp'
  // Written straight into the table, because an address outside the media folder would be dropped
  // on the way through createPost.
  world.world.database.run('update posts set imgs = ? where id = ?', JSON.stringify([older]), post)
  const change = { ...draft, postId: post, imgs: [older, small, ...foreign] }
  // Five addresses go in and two stay: older because the post already had it, small because it is
  // in the store.
  expect((await pig!.call(postRows.editPost, change)).data.imgs).toEqual([older, small])
  const video = { video: foreign[0], videoImg: foreign[0] }
  // A new post has no earlier pictures to fall back on, so older is dropped as well. The foreign
  // video is dropped first, which is why small survives: a valid video would have emptied the
  // pictures.
  expect((await pig!.call(postRows.createPost, { ...change, ...video })).data).toMatchObject({
    imgs: [small],
    video: '',
  })
})

it('lets a comment be deleted by its writer and by the post’s author, with its thread', async () => {
  const { data: first } = await comment(boy!, stranger)
  await comment(pig!, author, { replyId: first.id })
  const { data: second } = await comment(boy!, stranger)
  const count = async () => (await seen()).data.postDetail.replyCount
  expect(await count()).toBe(3)
  // Administering areas gives no right over comments; the admin is answered as if the comment
  // weren't there.
  expect(await admin!.call(postRows.deletePostReply, { replyId: first.id })).toMatchObject({ message: '评论已被删除' })
  await pig!.call(postRows.deletePostReply, { replyId: first.id })
  // Deleting the first comment takes its answer along: 3 - 2 = 1.
  expect(await count()).toBe(1)
  await boy!.call(postRows.deletePostReply, { replyId: second.id })
  expect(await count()).toBe(0)
})

it('has the post’s author pin one comment at a time, beside what the operators have pinned', async () => {
  const { database } = world.world
  let minutes = 0
  const write = async (fields?: object) => {
    const { id } = (await comment(boy!, stranger, fields)).data
    // Moves each comment one minute further ahead than the last, so that those written within the
    // same millisecond still have a definite order by time: official +1, first +2, second +3,
    // third +4.
    database.run('update replies set createdAt = createdAt + ? where id = ?', MINUTE * ++minutes, id)
    return id
  }
  const official = await write()
  const [first, second, third] = [await write(), await write(), await write()]
  const answer = await write({ replyId: first })
  const label = (id: string, type: number) => database.run('update replies set labelType = ? where id = ?', type, id)
  label(official, 1)
  label(second, 3)
  const list = async () => {
    const { data } = await boy!.call(postRows.queryLevelReplyList, { postId: post, level: 1, myUserRoleId: stranger })
    return data.dataList.map(({ id, isPinned, labelType }) => [id, isPinned, labelType])
  }
  const pin = (replyId: string, isPinned = 1, phone = pig!, userRoleId = author) =>
    phone.call(postRows.pinPostReply, { replyId, isPinned, userRoleId })
  const newest = [third, 0, 0]
  // Labelled comments lead, official above second although it is older; the rest follow with the
  // newest first. The answer is missing, as it belongs to a thread and not to level 1.
  const before = [[official, 0, 1], [second, 0, 3], newest, [first, 0, 0]]
  expect(await list()).toEqual(before)

  const gone = await write()
  await boy!.call(postRows.deletePostReply, { replyId: gone })
  // In turn: a stranger's role, the author's role claimed from the stranger's phone, an answer
  // inside a thread, and a deleted comment.
  for (const refused of [pin(first, 1, boy!, stranger), pin(first, 1, boy!, author), pin(answer), pin(gone)]) {
    expect((await refused).code).not.toBe(200)
  }
  expect(await list()).toEqual(before)

  await pin(first)
  expect(await list()).toEqual([[first, 1, 0], [official, 0, 1], [second, 0, 3], newest])
  await pin(second)
  // second has already taken the pin from first, so this late request must leave the pin of second
  // alone.
  await pin(first, 0) // a phone that doesn't know yet
  // A pin outranks labels but doesn't remove them: second keeps its 3 and falls back to its old
  // place once unpinned.
  expect(await list()).toEqual([[second, 1, 3], [official, 0, 1], newest, [first, 0, 0]])
  await pin(second, 0)
  expect(await list()).toEqual(before)
})

// The limit counts all pinned posts of the role, so this relies on no other test leaving one
// pinned.
it('pins three posts of a role, none of them private', async () => {
  const posts = [post]
  for (const content of ['二', '三', '四']) {
    posts.push((await pig!.call(postRows.createPost, { ...draft, content })).data.id)
  }
  const pin = (postId?: string) => pig!.call(rolePostRows.setUserRolePostTop, { postId })
  const codes = []
  for (const id of posts) codes.push((await pin(id)).code)
  expect(codes).toEqual([200, 200, 200, 1001])
  // Pinning a pinned post again succeeds although all three places are taken, since the count
  // leaves out the post itself.
  expect((await pin(posts[0])).code).toBe(200)
  await pig!.call(rolePostRows.setUserRolePostPrivate, { postId: posts[0] })
  // Hiding the first post cleared its pin, which frees the place that the fourth was refused
  // before.
  expect((await pin(posts[3])).code).toBe(200)
  expect((await pin(posts[0])).message).toBe('私密帖子仅自己可见噢~')
})

it('lets the admins of the areas move posts and choose the best', async () => {
  await admin!.call(postRows.changePostType, { postId: post, planetId: home, oldType: 2, newType: 3 })
  await boy!.call(postRows.recommendGood, { postId: post, userRoleId: stranger })
  // One stranger's recommendation is recorded but stays below the five that are needed, so isGood
  // is still 0.
  expect((await seen()).data.postDetail).toMatchObject({ typeName: '创作', isGood: 0, userRecommendGood: 1 })
  await admin!.call(postRows.recommendGood, { postId: post, userRoleId: seededRoleId('01/sun-wukong') })
  expect((await seen()).data.postDetail.isGood).toBe(1)
  // Even an admin can't move a post to a type whose code isn't above 0.
  expect((await admin!.call(postRows.changePostType, { postId: post, planetId: home, newType: -1 })).code).toBe(1001)
})

it('publishes once, however often a lost answer is asked for again', async () => {
  const again = { ...draft, requestId: 'the answer was lost' }
  // The array awaits the first answer before the second request is sent, so the repeat arrives
  // after the post exists.
  const [one, other] = [await pig!.call(postRows.createPost, again), await pig!.call(postRows.createPost, again)]
  expect(other.data.id).toBe(one.data.id)
})

it('takes gifts for a post at its own price, from the giver’s own bag, and counts each giver once', async () => {
  const { database } = world.world
  const rose = recordId('gift rose')
  const gift = { userRoleIdFrom: stranger, userRoleIdTo: author, postId: post, giveType: GiveType.GIVE_POST }
  const give = (fields = {}) =>
    boy!.call(giftRows.giveGift2025, { ...gift, tabType: 1, giftId: rose, giftCount: 1, ...fields })
  const balance = () => database.one('select usableQib, usableStar from accounts where id = ?', boy!.userId)
  const before = balance()

  // The roses lie in the bag of the receiver's account, so a gift from the giver's bag must still
  // fail.
  addToBag(database, pig!.userId, rose, 99, '')
  expect(await give({ tabType: 2, giftCount: 99 })).toMatchObject({ message: '背包里的礼物不够了' })
  expect((await give({ userRoleIdTo: seededRoleId('01/sun-wukong') })).code).toBe(1001)
  expect((await give({ giftCount: -1 })).code).toBe(1001)
  // Covers the negative count as well, which would otherwise raise the giver's balance.
  expect(balance()).toEqual(before)

  // The sums of 0 sent along have no effect: one rose and then two cost 30 together, 10 apiece.
  await give({ qib: 0, currencyValue: 0 })
  await give({ giftCount: 2 })
  expect(balance()).toEqual({ ...before, usableQib: before.usableQib - 30 })
  const { postDetail, postGiftRank } = (await seen()).data
  // Two gifts, but one giver.
  expect(postDetail.sendGiftUserNum).toBe(1)
  expect(postGiftRank).toMatchObject({ myAmount: 30, rankList: { dataList: [{ amount: 30 }] } }) // as the panel promised
})

it('keeps for its author alone what a post said before each edit', async () => {
  const edit = (fields: object) => pig!.call(postRows.editPost, { ...draft, postId: post, ...fields })
  // Privacy is no part of what a post says, so this edit leaves no version behind.
  await edit({ isPrivate: 1 })
  await edit({ content: '包子' })
  await edit({ content: '包子', topics: ['喝'] })
  const { data } = await pig!.call(rolePostRows.getUserRoleRecord, { postId: post })
  // Two versions from three edits, the latest first. The present state, 包子 with 喝, is not among
  // them.
  expect(data.dataList.map(({ content, topics }) => [content, topics])).toEqual([
    ['包子', ['吃']],
    ['馒头', ['吃']],
  ])
  expect((await boy!.call(rolePostRows.getUserRoleRecord, { postId: post })).code).not.toBe(200)
})
