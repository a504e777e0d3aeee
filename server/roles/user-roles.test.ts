/*
 * Plays through the life of user roles by calling operations as several signed-in accounts: hiding
 * and taking back, sharing, the limit on roles, and the catalogue search. A fresh world is made
 * for each test, so a test may rewrite rows directly in the database without putting them back.
 * Expectations rest on the seeded roles and accounts, so a change to the seed can break them.
 */
import { afterEach, beforeEach, expect, it } from 'vitest'
import { catalogueRows } from '@/api/operations/catalogue'
import { userRoleRows } from '@/api/operations/user-roles'
import { actingOf } from '../rights'
import { routes } from '../routes'
import { seededRoleId } from '../seed'
import { catalogueRoleId } from '../seed/catalogue'
import { ROLE_LIMIT } from './taking-on'
import { createTestWorld } from '../test-device'

let world: ReturnType<typeof createTestWorld>
beforeEach(() => void (world = createTestWorld()))
afterEach(() => world.close())

/**
 * The role that the reading account acts as in the test that walks the routes.
 */
const monkey = seededRoleId('01/sun-wukong')
const { selectRole, hideMyRole, queryUserRoleListV2, queryUserRoleDetail, setMyRoleTop } = userRoleRows

it('gives a hidden role back as it was, and shows others that it is gone', async () => {
  const [owner, other] = [await world.logIn('13800000002'), await world.logIn('13800000001')]
  const id = seededRoleId('02/alice')
  const names = async () =>
    (await owner.call(queryUserRoleListV2, { type: 1 })).data.dataList.map(role => role.roleName)

  await owner.call(hideMyRole, { id })
  expect(await names()).toEqual(['林黛玉', '约翰·华生'])
  // Another account gets code 1009 and still the role's data, so the app can name who is gone.
  expect(await other.call(queryUserRoleDetail, { id })).toMatchObject({ code: 1009, data: { roleName: '爱丽丝' } })

  // Taking the catalogue role again must find the old row: the same `id` comes back, and neither
  // the planet nor the user number is announced as new.
  const again = await owner.call(selectRole, { roleId: catalogueRoleId('alice') })
  expect(again.data).toMatchObject({ id, isShowNewPlanet: 0, isShowUserNum: 0 })
  expect(await names()).toEqual(['爱丽丝', '林黛玉', '约翰·华生'])

  // Here `type` 0 puts the role on top, ahead of the one played last.
  await owner.call(setMyRoleTop, { userRoleId: seededRoleId('02/watson'), type: 0 })
  expect(await names()).toEqual(['约翰·华生', '爱丽丝', '林黛玉'])
})

it('tells nobody what a hidden role says of itself, whatever is asked', async () => {
  const other = await world.logIn('13800000001')
  const { database } = world.world
  const hidden = seededRoleId('02/lin-daiyu')
  // Read beforehand, because some operations look a role up by its `pid` instead of its id.
  const { pid } = database.one<{ pid: string }>('select pid from userRoles where id = ?', hidden)!
  // The same rare word in both fields makes a leak easy to find in a reply of whatever shape.
  database.run("update userRoles set isHide = 1, signature = '葬花人', tags = '葬花人' where id = ?", hidden)
  const telling = new Set<string>()
  for (const { row } of routes) {
    // Every other route is tried, so a newly added operation is covered without touching this
    // test. The check on "log" matches any path that contains these letters, "login" too.
    if (row.verb === 'POST' && row.happensOnce) continue
    if (row.path.includes('log')) continue
    const { keys } = actingOf(row)
    // Keys that say who acts get the caller's own role, `pid` gets the public id, and each
    // remaining key gets the hidden role's id, whatever it normally holds.
    const asked = row.keys.map(key => [key, keys.includes(key) ? monkey : key === 'pid' ? pid : hidden])
    const reply = await other.call(row, { ...Object.fromEntries(asked), pageNum: 1, pageSize: 50 })
    if (JSON.stringify(reply).includes('葬花人')) telling.add(row.path)
  }
  // Paths are collected instead of failing at the first, so a failure lists every operation that
  // tells.
  expect([...telling]).toEqual([])
})

it("keeps a character that its creator doesn't share, except for the creator and who has played it", async () => {
  const [creator, other] = [await world.logIn('13800000006'), await world.logIn('13800000009')]
  const player = await world.logIn('13800000001')
  const roleId = catalogueRoleId('ferry-man')
  const isShared = async ({ call }: typeof player) =>
    (await call(catalogueRows.queryRoleDetail, { id: roleId })).data.canBePlayedOthers
  // The player takes the role while it is still shared, then moves on to another, so that what it
  // keeps doesn't depend on the role being its current one.
  await player.call(selectRole, { roleId })
  await player.call(selectRole, { roleId: catalogueRoleId('alice') })
  const share = { id: roleId, canBePlayedOthers: 0 }
  expect((await other.call(catalogueRows.setRolePlaySwitch, share)).message).toBe('只有角色的创建者可以设置')
  await creator.call(catalogueRows.setRolePlaySwitch, share)
  // The same call succeeds for the creator, who owns the character, and for the player, who
  // already has a row for it.
  expect((await other.call(selectRole, { roleId })).message).toBe('该角色暂不允许他人扮演')
  expect((await creator.call(selectRole, { roleId })).code).toBe(200)
  expect((await player.call(selectRole, { roleId })).code).toBe(200)
  // The player goes on seeing 1 after the switch; the creator and the stranger see 0.
  expect([await isShared(creator), await isShared(other), await isShared(player)]).toEqual([0, 0, 1])
  const { name: keywords } = (await other.call(catalogueRows.queryRoleDetail, { id: roleId })).data
  const offered = async ({ call }: typeof player) =>
    (await call(catalogueRows.findSameNamePageList, { keywords, pageNum: 1, pageSize: 20 })).data.dataList.length
  // The search by name follows the same rule: the stranger isn't offered the character, the other
  // two are.
  expect([await offered(creator), await offered(other), await offered(player)]).toEqual([1, 0, 1])
})

// With a limit of 30, 31 different roles are asked for and the last is refused. The account must
// start without visible roles, or the refusal would come sooner.
it('stops at the number of roles that an account may play', async () => {
  const device = await world.logIn('13912345678')
  const { data } = await device.call(catalogueRows.queryRoleListV2, { pageSize: ROLE_LIMIT + 1 })
  const replies = []
  // One call after the other, since each must see the count that the one before it left.
  for (const { id } of data.dataList) replies.push((await device.call(selectRole, { roleId: id })).code)
  expect(replies).toEqual([...Array(ROLE_LIMIT).fill(200), 1001])
})

it('finds whose whole name was typed before more popular ones that contain it', async () => {
  const { database } = world.world
  // The longer name gets far more users, so popularity alone would put it first.
  database.run("update roles set userCount = 9999 where name = '麦考夫·福尔摩斯'")
  database.run("update roles set name = '福尔摩斯' where name = '夏洛克·福尔摩斯'")
  const { data } = await (
    await world.logIn('13800000002')
  ).call(catalogueRows.queryRoleListV2, { keywords: '福尔摩斯' })
  expect(data.dataList.slice(0, 2).map(role => role.name)).toEqual(['福尔摩斯', '麦考夫·福尔摩斯'])
})

// A list names roles that must be among those found, in any order; a number is the exact count.
// The last case expects a keyword with a quote to be searched as plain text and to find nothing.
it.each([
  [{ keywords: '福尔摩斯' }, ['夏洛克·福尔摩斯', '麦考夫·福尔摩斯']],
  [{ keywords: '西游记', pageSize: 3 }, 3],
  [{ keywords: "' or 1 --" }, 0],
])('finds roles by name and by work: %o', async (args, expected) => {
  const { data } = await (await world.logIn('13800000002')).call(catalogueRows.queryRoleListV2, args)
  const names = data.dataList.map(role => role.name)
  if (typeof expected === 'number') expect(names).toHaveLength(expected)
  else expect(names).toEqual(expect.arrayContaining(expected))
})
