import { afterEach, beforeEach, expect, it } from 'vitest'
import { rankingRows } from '@/api/operations/rankings'
import { seededRoleId } from '../seed'
import { catalogueRoleId } from '../seed/catalogue'
import { createTestWorld } from '../test-device'

let world: ReturnType<typeof createTestWorld>
beforeEach(() => void (world = createTestWorld()))
afterEach(() => world.close())

const LIKES = 7
const EVER = 3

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
