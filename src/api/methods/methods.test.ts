import { beforeEach, expect, test, vi } from 'vitest'
import { chatApi, commonApi, titleApi, userApi } from '@/api'
import { handOver } from '@/host/hand-overs'
import { request } from '../http-client'
import { connectSession, session } from '../session'

vi.mock('../http-client', () => ({ request: vi.fn() }))

const answer = (data: unknown) =>
  vi.mocked(request).mockResolvedValueOnce({ code: 200, message: '', data } as Awaited<ReturnType<typeof request>>)
const sent = () => JSON.parse(JSON.stringify(vi.mocked(request).mock.lastCall![2] ?? {}))

beforeEach(() => void vi.mocked(request).mockReset())

test.each([
  [{ usableQib: 0 }, { usableQib: 0 }],
  [
    { usableQib: 5, usableStar: 7, giftLogId: 'g' },
    { usableQib: 5, usableStar: 7 },
  ],
  [{ usableQib: null, usableStar: null }, undefined],
  [null, undefined],
])('a gift answered with %j', async (data, balances) => {
  const setUser = vi.fn()
  connectSession({ ...session, setUser })
  answer(data)
  await userApi.giveGift2025({
    giftId: 1,
    giftCount: 1,
    tabType: 1,
    giveType: 1,
    userRoleIdFrom: 'r1',
    price: 1,
    currencyType: 2,
    starLimit: 0,
  })
  expect(setUser.mock.calls).toEqual(balances ? [[balances]] : [])
})

test('a newly taken role is noted, and congratulated on only where the back end says so', async () => {
  const addUserRoleId = vi.fn()
  connectSession({ ...session, addUserRoleId })
  answer({ id: 'r1', isShowNewPlanet: 0, isShowUserNum: 0 })
  await userApi.selectRole({ roleId: 1 })
  expect(handOver.read('choosenRoleHodler.value')).toBeUndefined()
  answer({ id: 'r2', isShowNewPlanet: '1' })
  await userApi.selectRolewithheadimg({ roleId: 2 })
  expect(handOver.read('choosenRoleHodler.value')).toMatchObject({ id: 'r2' })
  expect(addUserRoleId.mock.calls).toEqual([['r1'], ['r2']])
})

test.each([
  [
    { coverImage: '', coverImg: 'b', defaultImgIndex: 0 },
    { coverImage: 'b', defaultImgIndex: 0 },
  ],
  [{ coCreatorRoleIds: [], defaultImgIndex: null }, { coCreatorRoleIds: [] }],
  [{ coCreatorRoleIds: null }, { coCreatorRoleIds: null }],
])('a collection from %j', async (draft, body) => {
  const words = { userRoleId: 'r1', title: '合集', desc: '简介', topics: [] }
  await userApi.createCollection({ ...words, ...draft })
  expect(sent()).toEqual({ ...words, ...body, requestId: expect.any(String) })
})

const apprenticeship = {
  myUserRoleId: 'r1',
  masterUserRoleId: 'r1',
  discipleUserRoleId: 'r2',
  masterDiscipleApplyId: '1',
}

test('an apprenticeship that was settled before resolves, other refusals reject', async () => {
  vi.mocked(request).mockRejectedValueOnce({ code: 1013 }).mockRejectedValueOnce({ code: 1001 })
  expect(await userApi.apprenticeAgree(apprenticeship)).toEqual({ code: 1013 })
  await expect(userApi.apprenticeAgree(apprenticeship)).rejects.toEqual({ code: 1001 })
})

test('the group summaries are read to the end', async () => {
  const page = (length: number, totalGroupNum: number) =>
    answer({ dataList: Array.from({ length }, (_, id) => ({ id })), extData: { totalGroupNum } })
  page(20, 45)
  page(20, 45)
  page(5, 45)
  expect((await chatApi.getGroupNotificationByPages()).data.dataList).toHaveLength(45)
  page(20, 45)
  page(0, 45)
  expect((await chatApi.getGroupNotificationByPages()).data.dataList).toHaveLength(20)
  page(3, 0)
  await chatApi.getGroupNotificationByPages()
  expect(request).toHaveBeenCalledTimes(6)
})

test('an error report takes the call stack into its text', async () => {
  const report = { userId: 'u1', msgType: 1, errorInfo: 'x' }
  await chatApi.saveErrorMsg({ ...report, callStack: 'a' })
  expect(sent()).toEqual({ ...report, errorInfo: 'x\n[CallStack]:\na' })
  await chatApi.saveErrorMsg({ ...report, callStack: '' })
  expect(sent()).toEqual(report)
})

test('arguments in the address are encoded', async () => {
  await chatApi.queryGroupOwner({ groupId: '1&x=2' })
  expect(vi.mocked(request).mock.lastCall![1]).toBe('/v1/groupMember/secure/selectIsGroupOwner?groupId=1%26x%3D2')
})

test('only counted events are sent; a title is taken off without its id', async () => {
  await commonApi.eventInfo({ event: 'Expansion_Sucss' })
  expect(request).not.toHaveBeenCalled()
  await commonApi.eventInfo({ event: 'Release' })
  expect(sent()).toEqual({ event: 'Release' })
  await titleApi.bindTitle({ userRoleId: '', isWear: 0, titleId: 0 })
  expect(sent()).toEqual({ userRoleId: '', isWear: 0 })
})
