import { afterEach, beforeEach, expect, it } from 'vitest'
import { actingRoleKey, get, post } from '@/api/operation'
import { accountRows } from '@/api/operations/account'
import { followRows } from '@/api/operations/follows'
import { shieldRows } from '@/api/operations/shield'
import { systemRows } from '@/api/operations/system'
import { userRoleRows } from '@/api/operations/user-roles'
import { ResultCode } from '@/base/enums'
import { routes } from './routes'
import { seededRoleId } from './seed'
import { createTestWorld } from './test-device'

let world: ReturnType<typeof createTestWorld>
beforeEach(() => void (world = createTestWorld()))
afterEach(() => world.close())

const own = seededRoleId('02/lin-daiyu')
const foreign = seededRoleId('01/sun-wukong')

it('refuses a signature made with another salt or for another token', async () => {
  const device = await world.logIn('13800000002')
  expect((await device.call(accountRows.getUserInfo, {}, 'other salt')).code).toBe(ResultCode.ERR_AUTH)
  expect((await device.call(accountRows.getUserInfo)).code).toBe(ResultCode.SUCCESS)
  expect((await world.device().call(systemRows.getDict)).data.greetList).not.toEqual([])
})

it.each([
  ['hide', userRoleRows.hideMyRole, { id: foreign }],
  ['pin', userRoleRows.setMyRoleTop, { userRoleId: foreign, type: 0 }],
  ['follow', followRows.userRoleFollow, { fromUserRoleId: foreign, toUserRoleId: own }],
  ['block', shieldRows.addShield, { userRoleId: foreign, targetUserRoleId: own }],
  ['read the block list', shieldRows.getShieldList, { userRoleId: foreign }],
])("doesn't let an account %s in the name of another's role", async (_, row, args) => {
  const device = await world.logIn('13800000002')
  expect((await device.call(row, args)).code).toBe(ResultCode.NO_AUTHC)
  const swapped = Object.fromEntries(
    Object.entries(args).map(([key, value]) => [key, value === foreign ? own : value === own ? foreign : value]),
  )
  const allowed = await device.call(row, swapped)
  expect(allowed).toMatchObject(row === userRoleRows.hideMyRole ? { message: '当前角色不能删除' } : { code: 200 })
})

it('tells an operation that nobody has built by a code of its own, and logs it once', async () => {
  const row = post('/v1/nothing/here')
  expect((await world.device().call(row)).code).toBe(1404)
  await world.device().call(row)
  expect(world.lines.filter(line => line.includes('/v1/nothing/here'))).toHaveLength(1)
})

it('survives arguments of any type', async () => {
  const device = await world.logIn('13800000002')
  const odd = { pageNum: [], pageSize: { a: 1 }, type: true, userRoleIds: 'x', id: { $gt: '' } }
  expect((await device.call(userRoleRows.queryUserRoleListV2, odd)).code).toBe(ResultCode.SUCCESS)
  expect((await device.call(userRoleRows.getUserUsingItemList, odd)).data.dataList).toEqual([])
  expect((await device.call(get('/v1/userRole/detail'), odd)).code).toBe(ResultCode.FAIL)
})

it('refuses every write in the name of another account’s role, whatever the path', async () => {
  const device = await world.logIn('13800000002')
  const allowed: string[] = []
  for (const { row } of routes) {
    const acting = actingRoleKey(row)
    if (row.verb !== 'POST' || !acting) continue
    const { code } = await device.call(row, { [acting]: foreign })
    if (code !== ResultCode.NO_AUTHC) allowed.push(row.path)
  }
  expect(allowed).toEqual([])
})

it.each([[[]], [{ $gt: '' }], [true], [-1], ['x'], [1e300], [null]])(
  'answers every operation when all that it is sent is %j',
  async odd => {
    const device = await world.logIn('13800000002')
    for (const { row } of routes) {
      if (row.path.includes('/login/') || row.path.includes('logout')) continue
      const args = Object.fromEntries(row.keys.map(key => [key, odd]))
      await device.call(row, args)
      const acting = actingRoleKey(row)
      if (acting) await device.call(row, { ...args, [acting]: own })
    }
    expect(world.lines.filter(line => line.includes('failed'))).toEqual([])
  },
)
