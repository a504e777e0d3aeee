/*
 * Checks the boards through the same calls that a device makes, against a seeded world that is
 * built anew for each test. Rows are put straight into the database where a test needs an exact
 * worth or bond value, and the answers are then compared with sums worked out by hand.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { bondRows } from '@/api/operations/bonds'
import { rankingRows } from '@/api/operations/rankings'
import { thankMaster } from '../apprenticeship/gains'
import { recordId } from '../ids'
import { seededRoleId } from '../seed'
import { catalogueRoleId } from '../seed/catalogue'
import { createTestWorld } from '../test-device'

let world: ReturnType<typeof createTestWorld>
beforeEach(() => void (world = createTestWorld()))
afterEach(() => {
  vi.useRealTimers()
  world.close()
})

const LIKES = 7
const EVER = 3

// The third role plays somebody else, so it is missing from the list and gets the place behind the
// last one: 200 + 0 + 1 = 201.
it.each([
  ['01/sun-wukong', 1],
  ['12/sun-wukong', 2],
  ['12/persephone', 201],
])('ranks those who play one role among each other; %s is number %i', async (role, rankNo) => {
  const device = await world.logIn('13800000012')
  const board = { roleId: catalogueRoleId('sun-wukong'), rankType: LIKES, rankTime: EVER, pageNum: 1 }
  const { data } = await device.call(rankingRows.getRankList, { ...board, userRoleId: seededRoleId(role) })
  const players = ['01/sun-wukong', '12/sun-wukong'].map(seededRoleId)
  expect(data.rankDetailList.map(({ userRoleId }) => userRoleId)).toEqual(players)
  expect(data.selfRankDetail).toMatchObject({ userRoleId: seededRoleId(role), rankNo })
})

// The role is the one whose amount must grow: the receiver on board 1, the giver on board 4, the
// master on board 8.
it.each([
  [1, '12/persephone'],
  [4, '01/sun-wukong'],
  [8, '03/tang-sanzang'],
])('counts a gift on the boards that it is for, in every period: %i', async (rankType, role) => {
  vi.useFakeTimers({ toFake: ['Date'] }) // no week ends meanwhile
  const device = await world.logIn('13800000012')
  const places = () =>
    Promise.all(
      [1, 2, 3].map(async rankTime => {
        const board = { userRoleId: seededRoleId(role), rankType, rankTime }
        return (await device.call(rankingRows.getSelfRankDetail, board)).data!.amount
      }),
    )
  const before = await places()
  // The giver is the same in all cases. When the board counts what is given, its role cannot be
  // the receiver too, so another one takes the gift.
  const to = role === '01/sun-wukong' ? '12/persephone' : role
  const { database } = world.world
  const [giver, receiver] = [seededRoleId('01/sun-wukong'), seededRoleId(to)]
  const { id: giftId } = database.one('select id from gifts')
  database.insert('giftLogs', {
    id: 'new',
    giftId,
    giftCount: 2,
    giveType: 1,
    worth: 7,
    createdAt: Date.now(),
    userRoleIdFrom: giver,
    userRoleIdTo: receiver,
  })
  // Board 8 sums `masterGains` and not `giftLogs`, so the inserted gift alone would leave it
  // unchanged.
  if (rankType === 8) thankMaster(database, giver, receiver, { name: '花', picture: '', count: 2, worth: 7 })
  // Week, month and ever each grow by the worth of 7; the `giftCount` of 2 does not multiply it.
  expect(await places()).toEqual(before.map(amount => amount + 7))
})

it('ranks bonds by all cards of two roles, and tells the strongest of one', async () => {
  const device = await world.logIn('13800000001')
  const role = (name: string) => seededRoleId(name)
  const pair = [role('03/tang-sanzang'), role('01/sun-wukong')]
  // A second card for a pair that already has one of 880: the board must show one row with 880 +
  // 500 = 1380, its cards from strong to weak.
  const second = { id: 'second', itemId: recordId('item lovers'), userRoleId: pair[0], bondValue: 500 }
  world.world.database.insert('bonds', { ...second, stars: 0, createdAt: 1 })
  for (const [position, userRoleId] of pair.entries())
    world.world.database.insert('bondMembers', { bondId: 'second', userRoleId, position })
  const asked = { pageNum: 1, pageSize: 20, userRoleId: role('01/sun-wukong') }
  const { rankDetailList, selfRankDetail } = (await device.call(bondRows.rankbondRelationList2, asked)).data
  expect(rankDetailList[0]).toMatchObject({ totalBondValue: 1380, bondCardName: '同路人', bondQuality: 'R' })
  expect(rankDetailList[0]!.bondCardList.map(card => card.bondValue)).toEqual([880, 500])
  const witness = await device.call(bondRows.queryBondWitnessOverview, { userRoleId: asked.userRoleId })
  const { totalBondValue } = witness.data
  // The own total takes in the role's bonds with others as well, so it exceeds that of its best
  // pair.
  expect(totalBondValue).toBeGreaterThan(1380)
  expect(selfRankDetail).toMatchObject({ rankNo: 1, bondCount: 7, totalBondValue })
  const nobody = await device.call(bondRows.rankbondRelationList2, { ...asked, pageNum: 2, userRoleId: 'nobody' })
  expect(nobody.data).toEqual({ rankDetailList: [], selfRankDetail: { bondCount: 0 } })
})
