import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { accountRows } from '@/api/operations/account'
import { friendRows } from '@/api/operations/friends'
import { matchingRows } from '@/api/operations/matching'
import { profileRows } from '@/api/operations/profile'
import { userRoleRows } from '@/api/operations/user-roles'
import { DAY } from '@/base/durations'
import { FriendApplyStatus } from '@/base/enums'
import { recordId } from '../ids'
import { seededRoleId } from '../seed'
import { createTestWorld } from '../test-device'

let world: ReturnType<typeof createTestWorld>
let nezha: Awaited<ReturnType<typeof world.logIn>>
const me = seededRoleId('08/nezha')

beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['Date'] }) // no day ends meanwhile
  world = createTestWorld()
  nezha = await world.logIn('13800000008')
})
afterEach(() => {
  vi.useRealTimers()
  world.close()
})

const draw = async () => (await nezha.call(friendRows.getOneMatchUserRole, { myUserRoleId: me })).data.id
const left = async () => (await nezha.call(userRoleRows.queryRandomNum, { userRoleId: me })).data
const labels = (...names: string[]) => names.map(name => recordId(`label ${name}`))
/** Two roles alone have a label that nobody else has. */
async function shareLabel(...others: string[]) {
  await nezha.call(profileRows.saveRoleCard, { userRoleId: me, labelIds: labels('养鱼') })
  for (const other of others) {
    world.world.database.run(
      'update roleCards set labelIds = ? where userRoleId = ?',
      JSON.stringify(labels('养鱼')),
      seededRoleId(other),
    )
  }
}

it('picks by the labels of the card, whom the role has not met first, ten times a day', async () => {
  await nezha.call(matchingRows.matchQueryV2, {}) // comes by itself, and costs nothing
  expect(await left()).toBe(10)
  const both = ['06/cao-cao', '07/paper-crane']
  await shareLabel(...both)
  expect([await draw(), await draw()].sort()).toEqual(both.map(seededRoleId).sort())
  for (let count = 0; count < 8; count++) expect(await draw()).toBeTruthy()
  expect((await nezha.call(friendRows.getOneMatchUserRole, { myUserRoleId: me })).message).toBe(
    '今日扩列匹配次数用完啦',
  )
  expect((await nezha.call(accountRows.getUserInfo)).data.usableMatchingCount).toBe(0)
  vi.setSystemTime(Date.now() + DAY)
  expect(await left()).toBe(10)
})

it('asks for a repeat of the same request only once', async () => {
  const ask = { myUserRoleId: me, requestId: 'lost answer' }
  const [first, again] = [
    await nezha.call(friendRows.getOneMatchUserRole, ask),
    await nezha.call(friendRows.getOneMatchUserRole, ask),
  ]
  expect([again.data, await left()]).toEqual([first.data, 9])
})

const between = (from: string, to: string) => ({ userRoleId: from, targetUserRoleId: to, kind: 'shield', createdAt: 1 })
it.each<[string, (peer: string) => void]>([
  ['blocked it', peer => world.world.database.insert('blocks', between(peer, me))],
  ['was blocked', peer => world.world.database.insert('blocks', between(me, peer))],
  ['is hidden', peer => world.world.database.run('update userRoles set isHide = 1 where id = ?', peer)],
  [
    'ignored its request',
    peer =>
      world.world.database.insert('friendRequests', {
        id: 'r',
        userRoleIdFrom: me,
        userRoleIdTo: peer,
        addSource: 2,
        status: FriendApplyStatus.IGNORED,
        createdAt: 1,
        updatedAt: 1,
      }),
  ],
  ['has other labels', peer => world.world.database.run('delete from roleCards where userRoleId = ?', peer)],
])('never finds a role that %s, and counts no match that found nobody', async (_, part) => {
  await shareLabel('06/cao-cao')
  part(seededRoleId('06/cao-cao'))
  expect([await draw(), await left()]).toEqual([undefined, 10])
})
