import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { accountRows } from '@/api/operations/account'
import { catalogueRows } from '@/api/operations/catalogue'
import { friendRows } from '@/api/operations/friends'
import { matchingRows } from '@/api/operations/matching'
import { profileRows } from '@/api/operations/profile'
import { userRoleRows } from '@/api/operations/user-roles'
import { DAY } from '@/base/durations'
import { FriendApplyStatus } from '@/base/enums'
import { seededRoleId } from '../seed'
import { createTestWorld } from '../test-device'
import { drawMatch } from './random-matches'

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
/** These roles alone have a label that nobody else has. */
async function shareLabel(...others: string[]) {
  const { database } = world.world
  database.insert('cardLabels', { id: 'rare', label: '养龙', position: 99 })
  await nezha.call(profileRows.saveRoleCard, { userRoleId: me, labelIds: ['rare'] })
  for (const other of others) {
    database.run('update roleCards set labelIds = ? where userRoleId = ?', '["rare"]', seededRoleId(other))
  }
}

it('finds somebody for a newcomer by any label that the card offers, and somebody else when that account plays no more', async () => {
  const { database } = world.world
  const newcomer = await world.logIn('13912345678')
  const [character] = (await newcomer.call(catalogueRows.queryRoleListV2)).data.dataList
  await newcomer.call(userRoleRows.selectRole, { roleId: character!.id })
  const { id: userRoleId } = database.one<{ id: string }>('select id from userRoles where userId = ?', newcomer.userId)!
  const { labels } = (await newcomer.call(profileRows.queryUserInfo, { userRoleId })).data
  const alone: string[] = []
  for (const { id, label } of labels!) {
    await newcomer.call(profileRows.saveRoleCard, { userRoleId, labelIds: [id] })
    const partner = drawMatch(database, newcomer.userId, userRoleId, [])
    database.run('update userRoles set isHide = 1 where userId = ?', partner?.userId)
    if (!drawMatch(database, newcomer.userId, userRoleId, [])) alone.push(label)
    database.run('update userRoles set isHide = 0')
    database.run('delete from randomMatches')
  }
  expect([labels!.length, alone]).toEqual([73, []])
})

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

it('comes back to whom the role met longest ago, whoever is there', async () => {
  const three = ['06/cao-cao', '07/paper-crane', '04/mad-hatter'].map(name => seededRoleId(name))
  await shareLabel('06/cao-cao', '07/paper-crane', '04/mad-hatter')
  const { database } = world.world
  const { userId } = database.one<{ userId: string }>('select userId from userRoles where id = ?', three[1])!
  const met: string[] = []
  for (let count = 0; count < 9; count++) {
    vi.setSystemTime(Date.now() + 1000)
    met.push(drawMatch(database, nezha.userId, me, [userId])!.id)
  }
  const round = met.slice(0, 3)
  expect([round.toSorted(), met]).toEqual([three.toSorted(), [...round, ...round, ...round]])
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
