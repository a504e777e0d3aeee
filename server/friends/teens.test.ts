/*
 * Tests what an account in teen mode can do, mostly through the same routes that the app calls.
 * Each test gets a world of its own with one teen logged in; the helpers put records into its
 * database and return arguments for a call. Some tests try chosen routes, two go through the whole
 * route table, so a route added later is tried as well. Several switch the mode off at the end and
 * expect the opposite result, which shows that the mode made the difference and that the probes
 * can find something.
 */
import { afterEach, beforeEach, expect, it } from 'vitest'
import type { Operation } from '@/api/operation'
import { anniversaryRows } from '@/api/operations/anniversary'
import { apprenticeshipRows } from '@/api/operations/apprenticeship'
import { badgeRows } from '@/api/operations/badges'
import { bondRows } from '@/api/operations/bonds'
import { catalogueRows } from '@/api/operations/catalogue'
import { collectionRows } from '@/api/operations/collections'
import { declarationRows } from '@/api/operations/declarations'
import { emojiRows } from '@/api/operations/emoji'
import { followRows } from '@/api/operations/follows'
import { friendRows } from '@/api/operations/friends'
import { giftRows } from '@/api/operations/gifts'
import { groupMemberRows } from '@/api/operations/group-members'
import { groupRows } from '@/api/operations/groups'
import { messageRows } from '@/api/operations/messages'
import { paymentRows } from '@/api/operations/payments'
import { planetRows } from '@/api/operations/planets'
import { postRows } from '@/api/operations/posts'
import { profileRows } from '@/api/operations/profile'
import { redPacketRows } from '@/api/operations/red-packets'
import { rolePostRows } from '@/api/operations/role-posts'
import { scriptRows } from '@/api/operations/scripts'
import { shopRows } from '@/api/operations/shop'
import { wordGameRows } from '@/api/operations/word-game'
import { GiveType, GroupPermissionType, ReadMarkerType } from '@/base/enums'
import { teenRefusals } from '@/base/teen-mode'
import { declare } from '../declarations/declarations'
import { requestToJoin } from '../groups/events'
import { recordId } from '../ids'
import { addToBag } from '../items/bag'
import { FOR_TWO, givePack } from '../items/festive-packs'
import { messagingBackEnd } from '../messages/messaging-back-end'
import { routes } from '../routes'
import { seededRoleId } from '../seed'
import { createTestWorld } from '../test-device'
import { createClever, friend, me, postOf, stranger } from './test-teen'

let world: ReturnType<typeof createTestWorld>
let teen: Awaited<ReturnType<typeof world.logIn>>
beforeEach(async () => {
  // So high a limit keeps bursts of calls in a test from being held back for their number.
  world = createTestWorld({ messagingSettings: { sendLimit: { count: 1e6, within: 1 } } })
  teen = await world.logIn('13800000002')
  // Set in the database with the device already logged in. Later tests flip it the same way in
  // mid-session, so they need a server that follows the change without a new log-in.
  world.world.database.run('update accounts set adolescentStatus = 1 where id = ?', teen.userId)
})
afterEach(() => world.close())

/** As if the role had written it. */
function scriptOf(role: string) {
  const { database } = world.world
  // Which script it is doesn't matter, but the seed must have one online, or the assertion hides
  // an undefined that throws here.
  const { id } = database.one<{ id: string }>('select id from scripts where isOnline')!
  database.run('update scripts set userRoleId = ? where id = ?', role, id)
  return id
}

/** From the bag, or bought. */
function gift(tabType: 1 | 2) {
  // The cheapest gift will do. One piece goes into the bag for either tabType and at each call, so
  // an empty bag can't be what refuses the second gift. A tabType of 2 takes it from the bag, 1
  // buys it.
  const { id } = world.world.database.one<{ id: string }>('select id from gifts order by currencyValue limit 1')!
  addToBag(world.world.database, teen.userId, id, 1, '')
  return { userRoleIdFrom: me, giveType: GiveType.GIVE_FRIEND, tabType, giftCount: 1, giftId: id }
}

/** Whether others may play what the account has made up. */
function playedBy(canBePlayedOthers: 0 | 1) {
  const { id } = world.world.database.one<{ id: string }>('select id from roles limit 1')!
  // The teen's account becomes the creator, so the answer depends on the value of the switch and
  // not on whose character it is.
  world.world.database.run('update roles set createrUserId = ? where id = ?', teen.userId, id)
  return { id, canBePlayedOthers }
}

function writtenWith(coCreatorRoleId: string) {
  // The list is stored without a co-author; the role is merely named in the arguments, and the
  // removal is expected to succeed all the same.
  const list = { id: recordId(), userRoleId: me, title: '', descr: '', coverImage: '', createdAt: 1, updatedAt: 1 }
  world.world.database.insert('postLists', list)
  return { postListId: list.id, userRoleId: me, coCreatorRoleId }
}

/** To join a group that the teen runs. */
function requestBy(role: string) {
  const { database } = world.world
  const groupId = '100000005'
  // Has no condition on the group, so the teen's role becomes owner wherever it is a member.
  database.run('update groupMembers set permissionType = ? where userRoleId = ?', GroupPermissionType.OWNER, me)
  // The role may be a member already, and a request to join makes sense just from outside.
  database.run('delete from groupMembers where groupId = ? and userRoleId = ?', groupId, role)
  requestToJoin(database, groupId, role, '')
  const { id } = database.one<{ id: string }>(
    'select id from groupEvents where userRoleIdA = ? and groupId = ?',
    role,
    groupId,
  )!
  return { groupLogId: id, handleUserRoleId: me }
}

function packFor(friendUserRoleId: string) {
  // A fresh pack is given at each call, so the one used with the friend doesn't leave the
  // stranger's turn without any.
  const { id } = world.world.database.one<{ id: string }>('select id from festivePacks where type = ?', FOR_TWO)!
  givePack(world.world.database, teen.userId, id)
  return { userRoleId: me, packId: id, friendUserRoleId, blessings: '新年好' }
}
const { publishing, strangers, paying } = teenRefusals

// Each row holds a name, the operation, its arguments, and the message expected with a friend and
// with a stranger; an empty message means that the call went through. The arguments are functions
// because the table is built while the file loads, before beforeEach has made a world to take
// records from.
it.each<[string, Operation<any>, (to: string) => Record<string, unknown>, string, string]>([
  ['follow', followRows.userRoleFollow, to => ({ fromUserRoleId: me, toUserRoleId: to }), '', strangers],
  ['give a gift', giftRows.giveGift2025, to => ({ ...gift(2), userRoleIdTo: to }), '', strangers],
  ['buy a gift', giftRows.giveGift2025, to => ({ ...gift(1), userRoleIdTo: to }), paying, strangers],
  [
    'like a post',
    postRows.thumbupPost,
    to => ({ userRoleId: me, postId: postOf(world.world.database, to) }),
    '',
    strangers,
  ],
  ['like a script', scriptRows.thumblikeStory, to => ({ userRoleId: me, storyId: scriptOf(to) }), '', strangers],
  [
    'comment',
    postRows.createPostReply,
    to => ({ userRoleId: me, postId: postOf(world.world.database, to), replyContent: '好' }),
    ...([publishing, publishing] as const),
  ],
  [
    'change the signature',
    profileRows.saveRoleCard,
    () => ({ userRoleId: me, roleDesc: '加我' }),
    publishing,
    publishing,
  ],
  ['open an own character', catalogueRows.setRolePlaySwitch, () => playedBy(1), publishing, publishing],
  ['close an own character', catalogueRows.setRolePlaySwitch, () => playedBy(0), '', ''],
  ['remove a co-author', collectionRows.removeCollectionCoCreator, writtenWith, '', ''],
  ['admit to an own group', groupRows.groupApplyAgree, requestBy, '', strangers],
  ['give half of a pack', anniversaryRows.useFestiveGift, packFor, '', strangers],
  ['choose labels', profileRows.saveRoleCard, () => ({ userRoleId: me, labelIds: [] }), '', ''],
  ['pay', paymentRows.createOrder, () => ({ skuId: 'star-60', payChannel: 1 }), paying, paying],
])('lets teens %s among friends, or says why not', async (_, row, args, amongFriends, withStrangers) => {
  // The calls run one after the other in the same world, the friend's first. Buying a gift shows
  // which refusal wins: with a friend it is the payment, with a stranger it is the stranger.
  const answers = [await teen.call(row, args(friend)), await teen.call(row, args(stranger))]
  expect(answers.map(({ message }) => message)).toEqual([amongFriends, withStrangers])
})

/** A way of each kind: without the mode they lead to strangers, which shows that the check sees them. */
const ways = [
  [followRows.userRoleFollow, 'reaches a stranger'],
  [groupMemberRows.setAdmin, 'reaches a stranger'],
  [groupMemberRows.transferGroupOwner, 'reaches a stranger'],
  [wordGameRows.oneMoreNSWCGame, 'reaches a stranger'],
  [wordGameRows.submitNSWCGameAnswer, 'says something to strangers'],
  [bondRows.applyRescission, 'says something to strangers'],
  [redPacketRows.redPacketSendGroup, 'says something to strangers'],
  [redPacketRows.redPacketReceiveGroup, 'reaches a stranger'],
  [shopRows.exchangeItem, 'pays'],
  [badgeRows.buyWall, 'pays'],
  [rolePostRows.queryUserRolePostList, 'reads what strangers write'],
  [friendRows.getFriendReqList, 'reads what strangers write'],
  [redPacketRows.redPacketdetailSingle, 'reads what strangers write'],
  [postRows.queryLevelReplyList, 'reads what strangers write'],
  [planetRows.queryStarMsgPageList, 'reads what strangers write'],
  [groupRows.getmyGroupApplyList, 'reads what strangers write'],
] as const

it('leaves a teen no way to strangers and nothing to pay for, unless a row says that it may', async () => {
  // This teen hides the one from beforeEach, and it is this one's account that is switched back
  // below.
  const { teen, faultsOf } = await createClever(world)
  const faults: string[] = []
  // Faults are gathered over all routes before the comparison, so a failing run names every route
  // concerned at once.
  for (const { row } of routes) faults.push(...(await faultsOf(row)))
  expect(faults).toEqual([])

  world.world.database.run('update accounts set adolescentStatus = 0 where id = ?', teen.userId)
  // A route may have further faults besides the one listed, so the test asks for containment and
  // not for equality.
  for (const [row, fault] of ways) expect(await faultsOf(row)).toContain(`${row.verb} ${row.path} ${fault}`)
})

it('keeps what strangers say from a teen until the mode ends, and nothing that friends say', async () => {
  const { database } = world.world
  const mode = (on: number) => database.run('update accounts set adolescentStatus = ? where id = ?', on, teen.userId)
  const [other, known] = [await world.logIn('13800000011'), await world.logIn('13800000001')]
  const postId = postOf(database, me)
  // Without a replyId the line is a comment on the post itself; with one it answers that comment.
  const say = (device: typeof teen, userRoleId: string, replyContent: string, replyId = '') =>
    device.call(postRows.createPostReply, { postId, userRoleId, replyContent, replyId, roleType: 1 })
  // Takes three views at once: the comments of the first level, the number of replies on the post,
  // and the requests received with their wording and their mark as new.
  const seen = async () => {
    const page = { postId, myUserRoleId: me, level: 1, lastSortKey: '', pageSize: 50 }
    const comments = (await teen.call(postRows.queryLevelReplyList, page)).data.dataList
    const { postDetail } = (await teen.call(postRows.queryPostDetailV2, { postId, myUserRoleId: me })).data
    const requests = (await teen.call(friendRows.getFriendReqList, { pageNum: 1, pageSize: 50, reqType: 1 })).data
    return {
      said: comments.map(({ replyContent }) => replyContent),
      count: postDetail.replyCount,
      asked: requests.dataList!.map(({ addWording, hasNew }) => [addWording, hasNew]),
    }
  }
  mode(0)
  // With the old replies gone, the expected comments and counts can be written out in full.
  // Requests with another status than 1 stay, which is why before.asked is part of the expectation
  // at the end.
  database.run('delete from replies where postId = ?', postId)
  database.run('delete from friendRequests where userRoleIdTo = ? and status = 1', me)
  const before = await seen()
  mode(1)

  const ask = { userRoleIdFrom: stranger, userRoleIdTo: me, addWording: '加我微信' }
  expect((await other.call(friendRows.friendApply, ask)).message).toBe('好友申请已发送')
  await say(other, stranger, '在吗')
  // The second comment's id is kept because a friend answers it, and this makes the two comments
  // of the stranger fare differently.
  const { id } = (await say(other, stranger, '小朋友几岁')).data
  await say(known, friend, '别理他', id)
  await say(known, friend, '写得好')
  const withheld = '青少年模式中，不显示陌生人的评论'
  // Of four replies the teen gets three. The stranger's first comment disappears, while the second
  // leaves a placeholder because a friend's answer hangs on it; that answer counts, though it
  // isn't on the first level. The list of requests is the same as before, without the stranger's.
  expect(await seen()).toEqual({ ...before, said: ['写得好', withheld], count: 3 })
  // All replies get the same likes, so the stranger's can't be missing from the list below for
  // having fewer.
  database.run('update replies set likeCount = 9 where postId = ?', postId)
  const { postDetail } = (await teen.call(postRows.queryPostDetailV2, { postId, myUserRoleId: me })).data
  expect(postDetail.godReplyList.map(({ replyContent }) => replyContent)).toEqual(['写得好'])
  // Neither ignoring all requests nor marking them as read may touch one that the teen wasn't
  // shown. It has to turn up as new once the mode is over, hence the 1 in the last expectation.
  await teen.call(friendRows.zovFriendAllIgnore)
  await teen.call(messageRows.newReadMessage, { msgType: ReadMarkerType.FRIEND_REQUESTS })

  mode(0)
  // Nothing was lost: the placeholder is the stranger's text again, the first comment is back, and
  // the count is 4.
  expect(await seen()).toEqual({
    said: ['写得好', '小朋友几岁', '在吗'],
    count: 4,
    asked: [['加我微信', 1], ...before.asked],
  })
})

it('warns a teen of no words that it doesn’t hear, and shows no stranger what it has declared', async () => {
  const { database } = world.world
  const [other, known] = [await world.logIn('13800000011'), await world.logIn('13800000001')]
  const turn = (on: number) => database.run('update accounts set adolescentStatus = ? where id = ?', on, teen.userId)
  // Each call has the stranger's device check risky words meant for the teen, then counts the
  // warnings in the teen's history with that stranger. The message is searched as JSON, so the
  // test doesn't depend on which field holds the warning.
  const heard = async () => {
    const risky = { content: '加微信', fromUserRoleId: stranger, toUserRoleId: me }
    await other.call(emojiRows.customSensitiveWordCheck, risky)
    const chat = { userRoleIdA: me, userRoleIdB: stranger }
    const { dataList } = (await teen.call(messageRows.getHistoryMsgListSingleFriend, chat)).data
    return dataList.filter(message => JSON.stringify(message).includes('谨防受骗')).length
  }
  const isDeclared = async (device: typeof teen, userRoleId: string) => {
    const page = { pageNum: 1, pageSize: 100, userRoleId }
    const { dataList } = (await device.call(declarationRows.getDeclarationList, page)).data
    return dataList!.some(entry => entry.userRoleId === me)
  }
  declare(database, me, 'friends', '一起写诗')
  // The order is the number of warnings, then whether the stranger sees the declaration, then
  // whether the friend does.
  const state = async () => [await heard(), await isDeclared(other, stranger), await isDeclared(known, friend)]
  expect(await state()).toEqual([0, false, true])
  turn(0)
  // The words have been checked twice by now, yet one warning is expected: the check during the
  // mode must not leave one that appears later.
  expect(await state()).toEqual([1, true, true])
})

it('ties no stranger to a teen who has asked for it before the mode began', async () => {
  const { teen, tiesStranger } = await createClever(world)
  const tying = async () => {
    const found = []
    // Just POST routes are tried, one after another, since they share one world and its records.
    for (const { row } of routes) if (row.verb === 'POST' && (await tiesStranger(row))) found.push(row.path)
    return found
  }
  expect(await tying()).toEqual([])
  world.world.database.run('update accounts set adolescentStatus = 0 where id = ?', teen.userId)
  const ties = [
    ...[
      friendRows.friendApply,
      friendRows.friendApplyAgree,
      apprenticeshipRows.apprenticeAgree,
      wordGameRows.acceptNSWCGame,
    ],
    ...[bondRows.relationshipAccept, bondRows.relationshipGroupAccept],
    ...[collectionRows.agreeCollectionCoCreator, groupRows.groupApplyAgree],
  ]
  // Sorted on both sides because the order of the route table is of no interest. The match is
  // exact, so a new route that ties strangers fails here until it is listed.
  expect((await tying()).sort()).toEqual(ties.map(({ path }) => path).sort())
})

it('lets a teen speak to friends and own roles, and in groups of such alone', () => {
  const { database } = world.world
  const groupId = '900'
  const group = { id: groupId, groupName: '群', groupHead: '', upperLimit: 9, createdBy: teen.userId, createdAt: 0 }
  database.insert('roleGroups', group)
  const join = (userRoleId: string) => database.insert('groupMembers', { groupId, userRoleId, joinedAt: 0 })
  // Asks the messaging back end directly instead of a route; the two empty callbacks fill
  // parameters that these checks don't need.
  const { mayReach, mayReachGroup } = messagingBackEnd(
    world.world,
    () => {},
    () => {},
  )
  // The group starts with two roles of the teen's own and a friend, written straight into the
  // table, so no rule about joining interferes.
  for (const role of [me, seededRoleId('02/alice'), friend]) join(role)
  const reached = [friend, seededRoleId('02/alice'), stranger].map(role => mayReach(me, role))
  // The last but one shows that the limit is one-sided here: the stranger may reach the teen,
  // though the teen may not reach the stranger.
  expect([...reached, mayReach(stranger, me), mayReachGroup(me, groupId)]).toEqual([true, true, false, true, true])
  join(stranger)
  // A single stranger closes the whole group to the teen, while the stranger may still speak in
  // it.
  expect([mayReachGroup(me, groupId), mayReachGroup(stranger, groupId)]).toEqual([false, true])
})
