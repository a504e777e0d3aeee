import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { accountRows } from '@/api/operations/account'
import { anniversaryRows } from '@/api/operations/anniversary'
import { loginRows } from '@/api/operations/login'
import { paymentRows } from '@/api/operations/payments'
import { postRows } from '@/api/operations/posts'
import { profileRows } from '@/api/operations/profile'
import { DAY, MINUTE } from '@/base/durations'
import { createTestWorld } from '../test-device'
import { endLogOffs } from './log-off'

let world: ReturnType<typeof createTestWorld>
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  world = createTestWorld()
})
afterEach(() => {
  vi.useRealTimers()
  world.close()
})
type Device = Awaited<ReturnType<typeof world.logIn>>
const later = (ms: number) => vi.setSystemTime(Date.now() + ms)

async function bindPhone(device: Device, phone: string, typed?: string) {
  const { data: msgId, smsCode } = await device.call(loginRows.requestPhoneCode, { phone, codeType: 'login' })
  return device.call(loginRows.bindPhoneWithSmsCode, { phone, msgId, code: typed ?? smsCode })
}

it('moves an account to another phone number, which must be free and proven', async () => {
  const device = await world.logIn('13800000001')
  expect((await bindPhone(device, '13800000002')).message).toBe('该手机号已绑定其他账号')
  expect((await bindPhone(device, '13955556666', '000')).message).toBe('验证码错误')
  const { data } = await bindPhone(device, '13955556666')
  expect(data.loginTypes).toEqual([{ type: '手机', nickName: '139****6666' }])
  expect((await world.logIn('13955556666')).userId).toBe(device.userId)
  expect((await world.logIn('13800000001')).userId).not.toBe(device.userId)
})

it.each([
  ['on the last day', 15 * DAY - MINUTE, true],
  ['after the last day', 15 * DAY + MINUTE, false],
])('keeps an account that was given up when its user comes back %s', async (_, pause, isKept) => {
  const [device, friend] = [await world.logIn('13800000001'), await world.logIn('13800000002')]
  const { userRole } = (await device.call(accountRows.getUserInfo)).data
  await device.call(loginRows.logOff)
  expect((await device.call(loginRows.loginStatus)).data).toBe(2) // the app says goodbye
  later(6 * MINUTE)
  expect((await device.call(loginRows.loginStatus)).data).toBe(-1)
  later(pause - 6 * MINUTE)
  const back = await world.logIn('13800000001')
  expect(back.userId === device.userId).toBe(isKept)
  expect((await device.call(loginRows.loginStatus)).data).toBe(-1)
  later(20 * DAY)
  expect((await back.call(loginRows.loginStatus)).data).toBe(2)
  const { data } = await friend.call(profileRows.queryUserInfo, { userRoleId: userRole!.id })
  expect(data).toBeDefined()
  const [seen] = world.world.database.all('select isHide from userRoles where id = ?', userRole!.id)
  expect(seen.isHide).toBe(isKept ? 0 : 1)
})

it('leaves the groups of a forgotten account to those who stay, and nobody bound to it', async () => {
  const { database } = world.world
  const owned = database.all<{ groupId: string; userId: string; members: number }>(
    `select groupId, userId, (select count(*) from groupMembers as other where other.groupId = mine.groupId) as members
     from groupMembers as mine join userRoles on userRoles.id = userRoleId where permissionType = 100`,
  )
  const { groupId, userId, members } = owned.find(group => group.members > 2)!
  const ownRoles = 'select id from userRoles where userId = ?1'
  const bonds = () =>
    database.all(
      `select 1 from bonds join bondMembers on bondId = bonds.id where releasedAt is null and bondMembers.userRoleId in (${ownRoles})`,
      userId,
    ).length
  expect(bonds()).toBeGreaterThan(0)
  database.run('update accounts set leavingSince = 1 where id = ?', userId)
  endLogOffs(world.world)
  const left = database.all<{ permissionType: number; isOwn: number }>(
    `select permissionType, userRoleId in (${ownRoles}) as isOwn from groupMembers where groupId = ?2
     order by permissionType desc`,
    ...[userId, groupId],
  )
  expect([left.length, left[0]!.permissionType, left.some(({ isOwn }) => isOwn)]).toEqual([members - 1, 100, false])
  expect(left[1]!.permissionType).toBeLessThan(100)
  expect(bonds()).toBe(0)
})

const status = async (device: Device) => (await device.call(profileRows.getChildState)).data
const verify = (device: Device, adolescentPassword: string) =>
  device.call(profileRows.verifydChildPsw, { adolescentPassword })
const setPassword = async (device: Device, adolescentPassword: string, oldPassword?: string) =>
  (await device.call(profileRows.setChildPsw, { adolescentPassword, oldPassword })).message
const turn = async (device: Device, adolescentStatus: 0 | 1, adolescentPassword: string) =>
  (await device.call(profileRows.setChildModelState, { adolescentStatus, adolescentPassword })).message

async function teen() {
  const device = await world.logIn('13800000001')
  expect([await setPassword(device, '2580'), await turn(device, 1, '2580')]).toEqual(['', ''])
  return device
}

it.each<[string, (device: Device) => Promise<unknown>]>([
  ['a wrong password', device => turn(device, 0, '1234')],
  ['none at all', device => turn(device, 0, '')],
  [
    'a new password over the old one',
    async device => [await setPassword(device, '1234'), await turn(device, 0, '1234')],
  ],
  [
    'a new password right after the guardian has typed the old one',
    async device => [await verify(device, '2580'), await setPassword(device, '1234'), await turn(device, 0, '1234')],
  ],
  [
    'a check on another sign-in',
    async device => [await verify(device, '2580'), await setPassword(await world.logIn('13800000001'), '1234')],
  ],
  [
    'a check of long ago',
    async device => [await verify(device, '2580'), later(6 * MINUTE), await setPassword(device, '1234')],
  ],
  [
    'a check that was used',
    async device => [
      await verify(device, '2580'),
      await setPassword(device, '2580'),
      await setPassword(device, '1234'),
    ],
  ],
  [
    'the check with which the guardian began it',
    async device => [
      await turn(device, 0, '2580'),
      await verify(device, '2580'),
      await turn(device, 1, '2580'),
      await setPassword(device, '1234'),
      await turn(device, 0, '1234'),
    ],
  ],
  ['giving up the account', device => device.call(loginRows.logOff)],
  ['another phone number', device => bindPhone(device, '13955556666')],
])('does not end the teen mode for %s', async (_, attempt) => {
  const device = await teen()
  await attempt(device)
  later(20 * DAY)
  const again = await world.logIn('13800000001')
  expect(again.userId).toBe(device.userId)
  expect(await status(again)).toEqual({ adolescentStatus: 1, isSetPassword: true })
  expect(await turn(again, 0, '2580')).toBe('')
})

it('lets a guardian change the password, and keeps none of them readable', async () => {
  const device = await teen()
  expect((await verify(device, '2580')).data).toBe(true)
  const change = () => setPassword(device, '1470', '2580')
  expect([await change(), await change()]).toEqual(['', '']) // sent again
  expect([await turn(device, 0, '2580'), await turn(device, 0, '1470')]).toEqual(['密码错误，请重新输入', ''])
  const [{ adolescentPassword }] = world.world.database.all('select * from accounts where id = ?', device.userId)
  expect(adolescentPassword).not.toMatch(/1470|2580/)
})

it('lets nobody guess the password, by whichever operation, and makes them wait longer each time', async () => {
  const device = await teen()
  const guess = [() => verify(device, '0000'), () => turn(device, 0, '0000'), () => setPassword(device, '0000')]
  for (let tries = 0; tries < 5; tries++) await guess[tries % 3]!()
  expect((await verify(device, '2580')).message).toBe('错误次数过多，请10分钟后再试')
  expect(await turn(device, 0, '2580')).toBe('错误次数过多，请10分钟后再试')
  later(10 * MINUTE)
  for (let tries = 0; tries < 5; tries++) await verify(device, '0000')
  later(10 * MINUTE)
  expect((await verify(device, '2580')).message).toBe('错误次数过多，请10分钟后再试')
  later(10 * MINUTE)
  expect((await verify(device, '2580')).data).toBe(true)
})

it('refuses teens to publish and to pay, whatever the app believes', async () => {
  const device = await teen()
  const { userRole, planet } = (await device.call(accountRows.getUserInfo)).data
  const draft = { userRoleId: userRole!.id, planetId: planet!.id, type: 2, content: '你好' }
  expect((await device.call(postRows.createPost, draft)).message).toBe('当前正在青少年模式中，不能发布哦~')
  const order = await device.call(paymentRows.createOrder, { skuId: 'star-60', payChannel: 2 })
  expect(order.message).toBe('当前正在青少年模式中，不能购买或充值哦~')
  await turn(device, 0, '2580')
  expect((await device.call(postRows.createPost, draft)).message).toBe('')
})

it('takes a new address only from who knows the stored one', async () => {
  const device = await world.logIn('13800000001')
  const region = { province: '天津市', city: '天津市', district: '和平区', provinceCode: '120000' }
  const save = async (name: string, addressId = '') => {
    const address = { addressId, name, phone: '13912345678', ...region, detailAddress: '潇湘馆' }
    return (await device.call(anniversaryRows.editAddressInfo, address)).message
  }
  const stored = async () => (await device.call(anniversaryRows.getAddressList)).data.dataList
  expect([await save('林黛玉'), await save('贾宝玉')]).toEqual(['', '收货地址有变化，请重新打开此页'])
  const [known] = await stored()
  expect([await save('薛宝钗', known!.id), (await stored()).map(({ name }) => name)]).toEqual(['', ['薛宝钗']])
})
