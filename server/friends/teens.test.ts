import { afterEach, beforeEach, expect, it } from 'vitest'
import type { Operation } from '@/api/operation'
import { followRows } from '@/api/operations/follows'
import { giftRows } from '@/api/operations/gifts'
import { paymentRows } from '@/api/operations/payments'
import { postRows } from '@/api/operations/posts'
import { profileRows } from '@/api/operations/profile'
import { redPacketRows } from '@/api/operations/red-packets'
import { scriptRows } from '@/api/operations/scripts'
import { GiveType, RedPacketType } from '@/base/enums'
import { teenRefusals } from '@/base/teen-mode'
import type { Route } from '../handler'
import { messagingBackEnd } from '../messages/messaging-back-end'
import { actingOf } from '../rights'
import { routes } from '../routes'
import { seededRoleId } from '../seed'
import { createTestWorld } from '../test-device'

let world: ReturnType<typeof createTestWorld>
let teen: Awaited<ReturnType<typeof world.logIn>>
beforeEach(async () => {
  world = createTestWorld({ messagingSettings: { sendLimit: { count: 1e6, within: 1 } } })
  teen = await world.logIn('13800000002')
  world.world.database.run('update accounts set adolescentStatus = 1 where id = ?', teen.userId)
})
afterEach(() => world.close())

const me = seededRoleId('02/lin-daiyu')
const friend = seededRoleId('01/sun-wukong')
const stranger = seededRoleId('11/hades')
const postOf = (role: string) =>
  world.world.database.one<{ id: string }>('select id from posts where userRoleId = ? and not isPrivate', role)!.id

/** As if the role had written it. */
function scriptOf(role: string) {
  const { database } = world.world
  const { id } = database.one<{ id: string }>('select id from scripts where isOnline')!
  database.run('update scripts set userRoleId = ? where id = ?', role, id)
  return id
}

/** A packet for one member of a group that the teen is in. */
function packetFor(role: string) {
  const { database } = world.world
  const { groupId } = database.one<{ groupId: string }>('select groupId from groupMembers where userRoleId = ?', me)!
  database.run(
    'insert into groupMembers (groupId, userRoleId, joinedAt) values (?, ?, 0) on conflict do nothing',
    ...[groupId, role],
  )
  database.run('update accounts set usableStar = 100 where id = ?', teen.userId)
  const subType = RedPacketType.GROUP_EXCLUSIVE
  return { userRoleId: me, groupId, toUserRoleId: role, subType, totalAmount: 1, totalNum: 1, bless: '' }
}

const giftId = () => world.world.database.one<{ id: string }>('select id from gifts order by currencyValue limit 1')!.id
const gift = () => ({ userRoleIdFrom: me, giveType: GiveType.GIVE_FRIEND, tabType: 1, giftCount: 1, giftId: giftId() })
const { publishing, strangers, paying } = teenRefusals

it.each<[string, Operation<any>, (to: string) => Record<string, unknown>, string, string]>([
  ['follow', followRows.userRoleFollow, to => ({ fromUserRoleId: me, toUserRoleId: to }), '', strangers],
  ['give a gift', giftRows.giveGift2025, to => ({ ...gift(), userRoleIdTo: to }), '', strangers],
  ['like a post', postRows.thumbupPost, to => ({ userRoleId: me, postId: postOf(to) }), '', strangers],
  ['pay somebody in a group', redPacketRows.redPacketSendGroup, packetFor, '', strangers],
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

/** What the services keep that names both the teen's role and the stranger's. */
function between() {
  const { database } = world.world
  const tables = database.all<{ name: string }>("select name from sqlite_master where type = 'table'")
  const rows = tables.flatMap(({ name }) => database.all(`select * from ${name}`).map(row => JSON.stringify(row)))
  return rows.filter(row => row.includes(me) && row.includes(stranger)).length
}

/** Calls each with all that might lead to the stranger, and names those that did. */
async function leaksOf(candidates: Route[]) {
  const { database } = world.world
  const changes = () => database.one<{ count: number }>('select total_changes() as count')!.count
  const reply = database.one<{ id: string }>('select id from replies where userRoleId = ?', stranger)
  const things: Record<string, unknown> = { postId: postOf(stranger), replyId: reply?.id, giftId: giftId() }
  const leaks: string[] = []
  let known = between()
  for (const { row } of candidates) {
    const { keys, others, says } = actingOf(row)
    const valueOf = (key: string) =>
      keys.includes(key) ? me : others.includes(key) ? stranger : says.includes(key) ? '你好' : (things[key] ?? 1)
    const before = changes()
    await teen.call(row, Object.fromEntries([...row.keys, ...keys].map(key => [key, valueOf(key)])))
    if (changes() === before) continue
    const now = between()
    if (now > known) leaks.push(row.path)
    known = now
  }
  return leaks
}

it('names every operation by which a teen reaches a stranger, unless its row says that it may', async () => {
  const closed = routes.filter(({ row }) => row.verb === 'POST' && !row.options.open && row.options.teens !== true)
  expect(await leaksOf(closed)).toEqual([])

  world.world.database.run('update accounts set adolescentStatus = 0')
  const follow = closed.filter(({ row }) => row === followRows.userRoleFollow)
  expect(await leaksOf(follow)).toEqual([followRows.userRoleFollow.path])
})

it('takes messages of a teen to friends and own roles, and answers to no stranger', () => {
  const { mayReach } = messagingBackEnd(
    world.world,
    () => {},
    () => {},
  )
  const reached = [friend, seededRoleId('02/alice'), stranger].map(role => mayReach(me, role))
  expect([...reached, mayReach(stranger, me)]).toEqual([true, true, false, true])
})
