import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { accountRows } from '@/api/operations/account'
import { matchingRows } from '@/api/operations/matching'
import { messageRows } from '@/api/operations/messages'
import { userRoleRows } from '@/api/operations/user-roles'
import { readExtra } from '@/base/read-extra'
import { seededRoleId } from '../seed'
import { catalogueRoleId } from '../seed/catalogue'
import { createTestWorld } from '../test-device'

let world: ReturnType<typeof createTestWorld>
beforeEach(() => void (world = createTestWorld()))
afterEach(() => {
  vi.useRealTimers()
  world.close()
})

const nezha = seededRoleId('08/nezha')

it('brings two strangers a question that both answer', async () => {
  const asker = await world.logIn('13800000008')
  await asker.call(userRoleRows.selectRole, { roleId: catalogueRoleId('nezha') })
  const found = (await asker.call(matchingRows.matchQueryV2, { userId: asker.userId })).data!
  const pair = { userRoleFromId: nezha, userRoleToId: found.id }
  const first = { ...pair, questionId: '1', optionFrom: 'B' }
  expect((await asker.call(matchingRows.matchAnswer, first)).message).toBe('这次缘分已经溜走了')

  const question = (await asker.call(matchingRows.matchAccept, { userRoleId: nezha })).data
  const another = (await asker.call(matchingRows.matchChangeQuestion, { questionId: question.id })).data
  expect(another.id).not.toBe(question.id)
  await asker.call(matchingRows.matchAnswer, { ...first, questionId: another.id })

  const phone = world.world.database.one('select identity from identities where userId = ?', found.userId).identity
  const asked = await world.logIn(phone)
  const cards = async () => {
    const roles = { userRoleIdA: found.id, userRoleIdB: nezha }
    const { dataList } = (await asked.call(messageRows.getHistoryMsgListSingleFriend, roles)).data
    return dataList.map(message => ({
      from: message.userIdFrom,
      ...readExtra(readExtra(message.msgCustomData).extra),
    })) as Record<string, any>[]
  }
  const often = Array.from({ length: 45 }, () =>
    asker.call(matchingRows.matchAnswer, { ...first, questionId: another.id }),
  )
  expect((await Promise.all(often)).map(({ message }) => message)).toContain('操作太频繁，请稍后再试')
  const [card] = await cards()
  expect(card).toMatchObject({ from: asker.userId, question: another, optionFrom: 'B' })
  const reply = { recordId: card!.recordId, userRoleFromId: found.id, userRoleToId: nezha, questionId: another.id }
  expect((await asked.call(matchingRows.matchAnswer, { ...reply, optionTo: 'Z' })).message).toBe('请选择一个选项')
  // Somebody else is named whom no block keeps away: the answer would reach who has asked all the same.
  const past = { ...reply, userRoleToId: seededRoleId('01/sun-wukong'), optionTo: 'B' }
  expect((await asked.call(matchingRows.matchAnswer, past)).message).toBe('这次缘分已经溜走了')
  await asked.call(matchingRows.matchAnswer, { ...reply, optionTo: 'B' })
  expect((await cards())[0]).toMatchObject({ from: asked.userId, optionFrom: 'B', optionTo: 'B' })
  expect((await asked.call(matchingRows.matchAnswer, { ...reply, optionTo: 'B' })).message).toBe('你已经回答过了')
})

it('ends with a quota of its own, without proposing anybody twice', async () => {
  vi.useFakeTimers({ toFake: ['Date'] }) // no day ends meanwhile
  const device = await world.logIn('13800000008')
  const offered = []
  for (let count = 0; count < 10; count++) offered.push((await device.call(matchingRows.matchQueryV2, {})).data!.id)
  expect(new Set(offered).size).toBe(10)
  expect((await device.call(matchingRows.matchQueryV2, {})).code).toBe(1001)
  expect((await device.call(accountRows.getUserInfo)).data.usableMatchingCount).toBe(10)
})

it('draws plot lines that have not been used, from the own world when asked', async () => {
  const device = await world.logIn('13800000001')
  const draw = async (type: number) =>
    (await device.call(matchingRows.plotRandomOne, { type, userRoleId: seededRoleId('01/sun-wukong') })).data
  const seen = new Set<string>()
  for (let count = 0; count < 4; count++) {
    const { plotId } = await draw(2)
    seen.add(plotId)
    await device.call(matchingRows.plotSend, { plotId })
  }
  expect(seen.size).toBe(4)
  expect(seen).not.toContain((await draw(1)).plotId)
})
