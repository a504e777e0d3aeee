import { afterEach, beforeEach, expect, it } from 'vitest'
import { achievementRows } from '@/api/operations/achievements'
import { titleRows } from '@/api/operations/titles'
import { ResultCode } from '@/base/enums'
import { seededRoleId } from '../seed'
import type { Merit } from '../tasks/merits'
import { timesDone } from '../tasks/merits'
import { count } from '../tasks/progress'
import { createTestWorld } from '../test-device'

let world: ReturnType<typeof createTestWorld>
beforeEach(() => void (world = createTestWorld()))
afterEach(() => world.close())

const [userRoleId, other] = ['01/sherlock', '01/lamp-keeper'].map(seededRoleId) as [string, string]
const does = (merit: Merit, times: number) => {
  for (let time = 0; time < times; time++) count(world.world, userRoleId, merit)
}
type Device = Awaited<ReturnType<typeof world.logIn>>
async function list(device: Device, role = userRoleId) {
  const question = { userRoleId: role, categoryCode: 'all', pageNum: 1, pageSize: 100 }
  return (await device.call(achievementRows.getAchievementList, question)).data.dataList
}
const coins = async (device: Device, role = userRoleId) =>
  (await device.call(achievementRows.getAchievementStats, { userRoleId: role })).data.achievementCoin

it('pays an achievement once to the role that has reached it, whoever claims it 1,000 times at once', async () => {
  const [device, stranger] = await Promise.all(['13800000001', '13800000002'].map(world.logIn))
  does('post', 50)
  const reached = (await list(device!)).filter(({ status }) => status === 1)
  expect(reached.map(({ title }) => title)).toEqual(['落下第一笔', '笔耕不辍'])
  const achievementId = reached[1]!.id
  const claim = (device: Device, role: string, id = achievementId) =>
    device.call(achievementRows.getAchievementItem, { achievementId: id, userRoleId: role })
  const open = (await list(device!)).find(({ status }) => !status)!
  expect([
    (await claim(stranger!, userRoleId)).code,
    (await claim(device!, other)).code,
    (await claim(device!, userRoleId, open.id)).code,
  ]).toEqual([ResultCode.NO_AUTHC, ResultCode.FAIL, ResultCode.FAIL])

  const replies = await Promise.all(Array.from({ length: 1000 }, () => claim(device!, userRoleId)))
  const paid = replies.filter(({ code }) => code === ResultCode.SUCCESS)
  expect(paid.map(({ data }) => data.rewards)).toEqual([
    [expect.objectContaining({ amount: 50 }), expect.objectContaining({ type: 'title', titleName: '说书人' })],
  ])
  expect([await coins(device!), await coins(device!, other)]).toEqual([50, 0])
  const titles = await device!.call(titleRows.getTitleList, { userRoleId, type: 1, pageNum: 1, pageSize: 10 })
  expect(titles.data.dataList.map(({ titleName, hasNew }) => [titleName, hasNew])).toContainEqual(['说书人', 1])

  const claimAll = async () =>
    (await device!.call(achievementRows.getAchievementAll, { userRoleId })).data.rewards.map(({ amount }) => amount)
  expect([await claimAll(), await claimAll(), await coins(device!)]).toEqual([[10], [], 60])
})

it('says nothing of a hidden achievement until it is claimed, and hears from the device only what it alone knows', async () => {
  const device = await world.logIn('13800000001')
  const report = async (event: string) =>
    (await device.call(achievementRows.achievementEvent, { event, userRoleId })).code
  const hidden = async () => (await list(device)).filter(({ isHidden }) => isHidden)
  expect(JSON.stringify(await hidden())).not.toMatch(/背景|装修|深夜/)
  expect([await report('GIFT'), await report('constructor')]).toEqual([ResultCode.FAIL, ResultCode.FAIL])
  expect([await report('CHAT_BG_SETTING'), await report('CHAT_BG_SETTING')]).toEqual([200, 200])
  expect(timesDone(world.world.database, [userRoleId], 'chatBackground')).toBe(1)

  const [reached] = await hidden()
  expect(reached).toMatchObject({ status: 1, title: '隐藏成就', description: '', targetValue: 0 })
  await device.call(achievementRows.getAchievementItem, { achievementId: reached!.id, userRoleId })
  expect(await hidden()).toContainEqual(expect.objectContaining({ status: 2, title: '装修队长' }))
})
