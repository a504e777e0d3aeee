import { afterEach, beforeEach, expect, it } from 'vitest'
import { catalogueRows } from '@/api/operations/catalogue'
import { planetRows } from '@/api/operations/planets'
import { roleApplicationRows } from '@/api/operations/role-applications'
import { userRoleRows } from '@/api/operations/user-roles'
import { MINUTE } from '@/base/durations'
import { planetId } from '../seed/catalogue'
import { createTestWorld } from '../test-device'
import { approveApplications, DAILY_LIMIT, decideApplication } from './applications'
import { ROLE_LIMIT } from './taking-on'

let world: ReturnType<typeof createTestWorld>
beforeEach(() => void (world = createTestWorld()))
afterEach(() => world.close())

const ORIGINAL = 2

async function applicant(phone = '13800000005') {
  const device = await world.logIn(phone)
  const { data: worlds } = await device.call(catalogueRows.queryOcRoleDetail, {})
  const body = {
    name: '阿盐',
    headIcon: '/content/portraits/alice.webp',
    gender: 'F',
    age: '17',
    height: '160',
    weight: '',
    appearanceFeatures: '白发',
    characterTraits: '爱睡',
    interestsHobbies: '晒太阳',
    characterExperiences: '从海里来',
    worldviewDescription: '海边的镇子',
    categoryId: worlds.ocSecondList[0]!.categoryId,
    canBePlayedOthers: 0,
    addToMyRole: 1,
  }
  const send = (changes = {}) =>
    device.call(roleApplicationRows.roleCreate, { type: ORIGINAL, roleOcApply: { ...body, ...changes } })
  const list = async () =>
    (await device.call(roleApplicationRows.queryRoleCreateList, { type: ORIGINAL, pageNum: 1, pageSize: 20 })).data
      .dataList
  const roles = async () =>
    (await device.call(userRoleRows.queryUserRoleList)).data.dataList.map(({ roleName }) => roleName)
  return { device, body, send, list, roles }
}

it('brings in a character once the operators have agreed, after it was refused and mended', async () => {
  const { device, body, send, list, roles } = await applicant()
  expect((await send({ characterTraits: '' })).code).not.toBe(200)
  await send()
  const { applyId } = (await list())[0]!
  const update = (changes = {}) =>
    device.call(roleApplicationRows.roleCreateUpdate, { applyId, type: ORIGINAL, roleOcApply: { ...body, ...changes } })
  expect((await update()).message).toBe('该申请已不能修改')
  decideApplication(world.world, applyId, false)
  expect((await update({ name: '小盐' })).code).toBe(200)
  expect(await list()).toMatchObject([{ roleOcApply: { name: '小盐', applyStatus: 1 } }])

  const stranger = await world.logIn('13800000006')
  expect((await stranger.call(roleApplicationRows.roleCreateCancel, { applyId })).message).toBe('该申请不存在')
  approveApplications(world.world, MINUTE)
  expect(await roles()).not.toContain('小盐')
  approveApplications(world.world, 0)
  expect(await roles()).toContain('小盐')
  const { roleOcApply } = (await list())[0]!
  expect(roleOcApply).toMatchObject({ applyStatus: 2, roleId: expect.any(String) })
  const asked = { roleId: roleOcApply!.roleId }
  expect((await stranger.call(userRoleRows.selectRole, asked)).message).toBe('该角色暂不允许他人扮演')
})

it('forgets a withdrawn one, and takes only so many a day', async () => {
  const { device, send, list, roles } = await applicant('13800000007')
  for (let times = 0; times < DAILY_LIMIT; times++) expect((await send()).code).toBe(200)
  expect((await send()).message).toBe('今日可申请的角色已达上限，明天再来吧~')
  for (const { applyId } of await list()) await device.call(roleApplicationRows.roleCreateCancel, { applyId })
  approveApplications(world.world, 0)
  expect(await roles()).not.toContain('阿盐')
})

it('puts characters of a work that nobody has named yet together on the shelf that was chosen', async () => {
  const { device } = await applicant()
  const another = await world.logIn('13800000006')
  const { data } = await device.call(catalogueRows.queryRoleCategoryList, { level: 1 })
  const shelf = data.dataList[1]!
  const body = {
    name: '堂吉诃德',
    headIcon: '/content/portraits/alice.webp',
    descr: '骑士',
    createReason: '想演',
    addToMyRole: 0,
    category3Name: '堂吉诃德',
    categoryId1: shelf.id,
    categoryId2: '',
    categoryId3: '',
  }
  await device.call(roleApplicationRows.roleCreate, { type: 1, roleCommonApply: body })
  await another.call(roleApplicationRows.roleCreate, { type: 1, roleCommonApply: { ...body, name: '桑丘' } })
  approveApplications(world.world, 0)
  const works = await device.call(catalogueRows.searchLevel3Category, { name: '吉诃德', type: 1 })
  expect(works.data.dataList).toMatchObject([{ name3: '堂吉诃德', level1Id: shelf.id }])
  const same = await device.call(catalogueRows.findSameNamePageList, { keywords: '堂吉诃德', pageNum: 1, pageSize: 20 })
  expect(same.data.dataList).toHaveLength(1)
})

it('goes on after whatever an application says of its place', async () => {
  const { device, send, list } = await applicant()
  expect((await send({ categoryId: 'x' })).message).toBe('请选择角色所属的世界')
  const derived = { ...(await applicant('13800000006')).body, category3Name: '新书', createReason: '想演' }
  const roleDeriveApply = { ...derived, categoryId1: 'x', categoryId2: 'x', categoryId3: 'x' }
  expect((await device.call(roleApplicationRows.roleCreate, { type: 3, roleDeriveApply })).code).toBe(200)
  await send()
  approveApplications(world.world, 0)
  expect(await list()).toMatchObject([{ roleOcApply: { applyStatus: 2 } }])
})

it('gives no account more roles than it may play', async () => {
  const { device, send, list, roles } = await applicant()
  await send()
  const known = world.world.database.all<{ id: string }>('select id from roles where type = 1 limit ?', ROLE_LIMIT)
  for (const { id } of known) await device.call(userRoleRows.selectRole, { roleId: id })
  expect(await roles()).toHaveLength(ROLE_LIMIT)
  approveApplications(world.world, 0)
  expect(await list()).toMatchObject([{ roleOcApply: { applyStatus: 2 } }])
  expect(await roles()).toHaveLength(ROLE_LIMIT)
})

it('takes the short forms too: the character stands on the planet and among the works that were named', async () => {
  const { device, body, list } = await applicant()
  const [area] = (await device.call(catalogueRows.queryRoleCategoryList, { level: 1 })).data.dataList
  const kinds = await device.call(catalogueRows.queryRoleCategoryList, { level: 2, parentId: area!.id })
  const [planet] = (await device.call(planetRows.queryAllPlantList, {})).data.dataList
  const knight = {
    name: '桑丘',
    headIcon: body.headIcon,
    descr: '骑驴的人',
    createReason: '想演',
    planetId: planet!.id,
    categoryId1: area!.id,
    categoryId2: kinds.data.dataList[1]!.id,
  }
  expect((await device.call(catalogueRows.createRole, { ...knight, categoryId2: area!.id })).code).not.toBe(200)
  expect((await device.call(catalogueRows.createRole, knight)).code).toBe(200)
  const pilgrim = { ...knight, name: '白龙马', planetId: planetId('journey-to-the-west') }
  await device.call(catalogueRows.createRole, { ...pilgrim, categoryId2: kinds.data.dataList[0]!.id })
  const works = async () => (await device.call(catalogueRows.queryRoleLevel1AndLevel3)).data
  const before = await works()

  const words = Object.fromEntries(
    [
      'race',
      'eyeColor',
      'hairColor',
      'personality',
      'flaws',
      'hobbies',
      'skills',
      'favoriteFoods',
      'constellation',
    ].map(key => [key, '白']),
  )
  const salt = { ...body, ...words, descr: '海边长大。', politicalAffiliationId: '1' }
  expect((await device.call(catalogueRows.createOCRole, { ...salt, politicalAffiliationId: '0' })).code).not.toBe(200)
  expect((await device.call(catalogueRows.createOCRole, salt)).code).toBe(200)
  expect(await list()).toMatchObject([{ roleOcApply: { name: '阿盐', characterExperiences: '海边长大。' } }])

  approveApplications(world.world, 0)
  const found = await device.call(catalogueRows.queryRoleListV2, { categoryId2: knight.categoryId2, keywords: '桑丘' })
  expect(found.data.dataList).toMatchObject([{ name: '桑丘', planet: { id: planet!.id } }])
  const horse = await device.call(catalogueRows.queryRoleListV2, { keywords: '白龙马' })
  expect(horse.data.dataList).toMatchObject([{ category: { name3: '西游记' } }])
  expect(await works()).toEqual(before) // a kind is no work
})
