import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { Operation } from '@/api/operation'
import { bondRows } from '@/api/operations/bonds'
import { giftRows } from '@/api/operations/gifts'
import { redPacketRows } from '@/api/operations/red-packets'
import { shopRows } from '@/api/operations/shop'
import { wordGameRows } from '@/api/operations/word-game'
import { HOUR } from '@/base/durations'
import { CustomMessageType as Kind, GameGroupType, GameStatus, GiveType, ItemType } from '@/base/enums'
import { endFriendship } from '../friends/friends'
import { recordId } from '../ids'
import { addToBag } from '../items/bag'
import { seededRoleId } from '../seed'
import { createTestWorld } from '../test-device'
import { cardOf, stateOf } from './cards'

const [monkey, poet, alice] = ['01/sun-wukong', '02/lin-daiyu', '02/alice'].map(seededRoleId) as [
  string,
  string,
  string,
]
const PAIR_CARD = recordId('item rivals')

let world: ReturnType<typeof createTestWorld>
let me: Awaited<ReturnType<typeof world.logIn>>
beforeEach(async () => {
  world = createTestWorld()
  me = await world.logIn('13800000001')
  const { database } = world.world
  database.run('update accounts set usableQib = 9999, usableStar = 9999 where id = ?', me.userId)
  addToBag(database, me.userId, PAIR_CARD, 1, '')
})
afterEach(() => {
  world.close()
  vi.useRealTimers()
})

const call = async <Data>(row: Operation<any, Data>, args: object) => (await me.call(row, { ...args })).data
const send = (kind: number, sent: object, ID = 'first', receiver = poet, group?: string) =>
  cardOf(world.world.database, kind, sent, {
    ID,
    userID: me.userId,
    role: monkey,
    receiver: group ? '' : receiver,
    to: group ?? '',
    inGroup: Boolean(group),
  })

const frame = () =>
  world.world.database.one('select id from items where type = ? and currencyValue > 0', ItemType.AVATAR_FRAME).id

/** Makes what a card tells of, and answers its ids. */
const things = {
  gift: async () => ({
    giftLogId: (
      await call(giftRows.giveGift2025, {
        userRoleIdFrom: monkey,
        userRoleIdTo: poet,
        giftId: recordId('gift rose'),
        giftCount: 1,
        giveType: GiveType.GIVE_FRIEND,
      })
    ).giftLogId,
  }),
  appearance: async () => ({
    giveItemLogId: await call(shopRows.giveAppearanceGift, {
      userRoleFromId: monkey,
      userRoleToId: poet,
      type: ItemType.AVATAR_FRAME,
      shopItemId: frame(),
      blessings: '送你',
    }),
  }),
  packet: async () => ({
    redPacketId: (
      await call(redPacketRows.redPacketSendSingle, { userRoleId: monkey, toUserRoleId: poet, totalAmount: 1 })
    ).redPacketId,
  }),
  game: async (toUserRoleId = poet) => ({
    gameGroupId: (
      await call(wordGameRows.createGameGroup, { type: GameGroupType.GAME, fromUserRoleId: monkey, toUserRoleId })
    )?.groupId,
  }),
  bond: async () => ({
    bondApplyId: (
      await call(bondRows.relationshipApply, {
        userRoleId: monkey,
        toUserRoleId: poet,
        bondCardId: PAIR_CARD,
        positionType: 1,
        declaration: '',
      })
    ).bondApplyId,
  }),
}

it.each([
  ['a gift', Kind.GIFT_MESSAGE, things.gift],
  ['something to wear', Kind.APPEARANCE_GIFT_MESSAGE, things.appearance],
  ['a red packet', Kind.RED_PACKET, things.packet],
  ['an invitation to a game', Kind.GAME_NSWC_MESSAGE, things.game],
  ['a bond', Kind.RELATIONSHIP_CARD_APPLY, things.bond],
])('tells of %s once, though the message comes again', async (_thing, kind, make) => {
  const sent = await make()
  const told = send(kind, sent)
  expect(told).toBeDefined()
  expect(send(kind, sent)).toEqual(told)
  // Not in another chat either, nor as another kind.
  const again = [send(kind, sent, 'second'), send(kind, sent, 'third', poet, '100000001')]
  expect([...again, send(Kind.RED_PACKET_CUSTOM, sent, 'fourth')]).toEqual([undefined, undefined, undefined])
})

it('lets a role be recommended as often as one likes', () => {
  const cards = ['first', 'second'].map(ID => send(Kind.RECOMMEND_CONTACT_CARD, { userRoleId: alice }, ID, alice))
  expect(cards).toEqual(Array(2).fill(expect.objectContaining({ userRoleId: alice })))
})

it('opens no offer over the pages of a stranger', async () => {
  const { database } = world.world
  const [game, bond] = [await things.game(), await things.bond()]
  endFriendship(database, monkey, poet)
  database.run('delete from groupMembers where userRoleId = ?', poet)
  expect([send(Kind.GAME_NSWC_MESSAGE, game), send(Kind.RELATIONSHIP_CARD_APPLY, bond)]).toEqual([undefined, undefined])
  expect(await things.game()).toEqual({ gameGroupId: undefined })

  // Members of one group may play.
  for (const userRoleId of [monkey, poet])
    database.run(
      'insert into groupMembers (groupId, userRoleId, joinedAt) values (?, ?, 0) on conflict do nothing',
      ...['100000001', userRoleId],
    )
  expect(send(Kind.GAME_NSWC_MESSAGE, await things.game())).toMatchObject({ gameStatus: GameStatus.WAIT_ACCEPT })
})

it('knows what has become of a card by the tables alone', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() })
  const { database } = world.world
  const [packet, bond, game] = [await things.packet(), await things.bond(), await things.game()]
  const states = () => [
    stateOf(database, Kind.RED_PACKET, { ...packet, isClaimed: true }),
    stateOf(database, Kind.RELATIONSHIP_CARD_APPLY, { ...bond, isAccepted: true }),
    stateOf(database, Kind.GAME_NSWC_MESSAGE, { ...game, gameStatus: GameStatus.FINISHED }),
    stateOf(database, Kind.C2C_MESSAGE, { isAccepted: true }),
  ]
  expect(states()).toEqual([{}, {}, { gameStatus: GameStatus.WAIT_ACCEPT }, {}])
  vi.setSystemTime(Date.now() + 25 * HOUR)
  const over = { gameStatus: GameStatus.NO_RESPONSE }
  expect(states()).toEqual([{ isClaimed: true, isExpired: true }, { isExpired: true }, over, {}])
})

it('tells what a gift is worth, by which a dear one plays for who gets it', async () => {
  const { currencyValue } = world.world.database.one('select * from gifts where id = ?', recordId('gift rose'))
  expect(send(Kind.GIFT_MESSAGE, await things.gift())).toMatchObject({ gift: { qib: currencyValue } })
})
