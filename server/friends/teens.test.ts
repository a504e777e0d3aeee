import { afterEach, beforeEach, expect, it } from 'vitest'
import type { Operation } from '@/api/operation'
import { badgeRows } from '@/api/operations/badges'
import { bondRows } from '@/api/operations/bonds'
import { followRows } from '@/api/operations/follows'
import { giftRows } from '@/api/operations/gifts'
import { groupMemberRows } from '@/api/operations/group-members'
import { paymentRows } from '@/api/operations/payments'
import { postRows } from '@/api/operations/posts'
import { profileRows } from '@/api/operations/profile'
import { redPacketRows } from '@/api/operations/red-packets'
import { rolePostRows } from '@/api/operations/role-posts'
import { scriptRows } from '@/api/operations/scripts'
import { shopRows } from '@/api/operations/shop'
import { wordGameRows } from '@/api/operations/word-game'
import { GiveType } from '@/base/enums'
import { teenRefusals } from '@/base/teen-mode'
import { addToBag } from '../items/bag'
import { messagingBackEnd } from '../messages/messaging-back-end'
import { routes } from '../routes'
import { seededRoleId } from '../seed'
import { createTestWorld } from '../test-device'
import { createClever, friend, me, stranger } from './test-teen'

let world: ReturnType<typeof createTestWorld>
let teen: Awaited<ReturnType<typeof world.logIn>>
beforeEach(async () => {
  world = createTestWorld({ messagingSettings: { sendLimit: { count: 1e6, within: 1 } } })
  teen = await world.logIn('13800000002')
  world.world.database.run('update accounts set adolescentStatus = 1 where id = ?', teen.userId)
})
afterEach(() => world.close())

const postOf = (role: string) =>
  world.world.database.one<{ id: string }>('select id from posts where userRoleId = ? and not isPrivate', role)!.id

/** As if the role had written it. */
function scriptOf(role: string) {
  const { database } = world.world
  const { id } = database.one<{ id: string }>('select id from scripts where isOnline')!
  database.run('update scripts set userRoleId = ? where id = ?', role, id)
  return id
}

/** From the bag, or bought. */
function gift(tabType: 1 | 2) {
  const { id } = world.world.database.one<{ id: string }>('select id from gifts order by currencyValue limit 1')!
  addToBag(world.world.database, teen.userId, id, 1, '')
  return { userRoleIdFrom: me, giveType: GiveType.GIVE_FRIEND, tabType, giftCount: 1, giftId: id }
}
const { publishing, strangers, paying } = teenRefusals

it.each<[string, Operation<any>, (to: string) => Record<string, unknown>, string, string]>([
  ['follow', followRows.userRoleFollow, to => ({ fromUserRoleId: me, toUserRoleId: to }), '', strangers],
  ['give a gift', giftRows.giveGift2025, to => ({ ...gift(2), userRoleIdTo: to }), '', strangers],
  ['buy a gift', giftRows.giveGift2025, to => ({ ...gift(1), userRoleIdTo: to }), paying, strangers],
  ['like a post', postRows.thumbupPost, to => ({ userRoleId: me, postId: postOf(to) }), '', strangers],
  ['like a script', scriptRows.thumblikeStory, to => ({ userRoleId: me, storyId: scriptOf(to) }), '', strangers],
  [
    'comment',
    postRows.createPostReply,
    to => ({ userRoleId: me, postId: postOf(to), replyContent: '好' }),
    ...([publishing, publishing] as const),
  ],
  [
    'change the signature',
    profileRows.saveRoleCard,
    () => ({ userRoleId: me, roleDesc: '加我' }),
    publishing,
    publishing,
  ],
  ['choose labels', profileRows.saveRoleCard, () => ({ userRoleId: me, labelIds: [] }), '', ''],
  ['pay', paymentRows.createOrder, () => ({ skuId: 'star-60', payChannel: 1 }), paying, paying],
])('lets teens %s among friends, or says why not', async (_, row, args, amongFriends, withStrangers) => {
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
] as const

it('leaves a teen no way to strangers and nothing to pay for, unless a row says that it may', async () => {
  const { teen, faultsOf } = await createClever(world)
  const faults: string[] = []
  for (const { row } of routes) faults.push(...(await faultsOf(row)))
  expect(faults).toEqual([])

  world.world.database.run('update accounts set adolescentStatus = 0 where id = ?', teen.userId)
  for (const [row, fault] of ways) expect(await faultsOf(row)).toContain(`${row.verb} ${row.path} ${fault}`)
})

it('lets a teen speak to friends and own roles, and in groups of such alone', () => {
  const { database } = world.world
  const groupId = '900'
  const group = { id: groupId, groupName: '群', groupHead: '', upperLimit: 9, createdBy: teen.userId, createdAt: 0 }
  database.insert('roleGroups', group)
  const join = (userRoleId: string) => database.insert('groupMembers', { groupId, userRoleId, joinedAt: 0 })
  const { mayReach, mayReachGroup } = messagingBackEnd(
    world.world,
    () => {},
    () => {},
  )
  for (const role of [me, seededRoleId('02/alice'), friend]) join(role)
  const reached = [friend, seededRoleId('02/alice'), stranger].map(role => mayReach(me, role))
  expect([...reached, mayReach(stranger, me), mayReachGroup(me, groupId)]).toEqual([true, true, false, true, true])
  join(stranger)
  expect([mayReachGroup(me, groupId), mayReachGroup(stranger, groupId)]).toEqual([false, true])
})
