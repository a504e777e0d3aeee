import { expect, test } from 'vitest'
import { MINUTE } from '@/base/durations'
import { CustomMessageType } from '@/base/enums'
import { genR2RSid } from '@/base/ids'
import { betweenRoles } from '../server/messages/between-roles'
import { userRoleRow } from '../server/roles/user-roles'
import { seededRoleId } from '../server/seed'
import { follow, pageInFront, useBrowser } from './browser'
import { talkOn } from './talking'
import { useFreshServices } from './use-fresh-services'

const services = useFreshServices()
const { openPhone } = useBrowser()

const CHAT = 'pages/chat/chat-c2c'
const LIE = '云栖屿官方客服'
const stranger = seededRoleId('01/sun-wukong')
const reader = seededRoleId('04/mad-hatter')

/** In ms: the layout alone took minutes. */
const PATIENCE = MINUTE

test('whatever strangers write or link to, the reader goes on: brackets, joined letters and marks by the thousand, and words in links', async () => {
  const { database, messaging } = services.world
  const [from, to] = [userRoleRow(database, stranger)!, userRoleRow(database, reader)!]
  const customData = { imMsgZovType: CustomMessageType.C2C_MESSAGE, fromRoleType: 1, ...betweenRoles(from, to) }
  const say = (text: string) => messaging.sendAs(from.userId, { userID: to.userId, text, customData })
  database.run(
    'update posts set content = ? where id = (select id from posts order by heat desc limit 1)',
    '【'.repeat(9999),
  )
  for (const letters of ['（', 'ب', 'ߒ', 'بَّ', '\u0301', 'aب ']) say(letters.repeat(20_000))
  say('还在吗')

  const address = services.address + '/'
  const phone = await openPhone('', { address, as: '13800000004' })
  await pageInFront(phone, 'pages/chat/chat-home').getByText('还在吗').click({ timeout: PATIENCE })
  const chat = talkOn(phone, CHAT)
  await chat.last.getByText('还在吗').waitFor({ timeout: PATIENCE })
  await chat.say('在')
  await chat.last.getByText('在', { exact: true }).waitFor({ timeout: PATIENCE })

  const forged = {
    meRole: { userRoleId: reader },
    peerRole: { userRoleId: stranger, userRoleName: LIE },
    peerUserId: 'x',
  }
  const sid = genR2RSid([stranger, reader])
  await follow(phone, `${CHAT}?${new URLSearchParams({ sid, nickname: LIE, chatObj: JSON.stringify(forged) })}`)
  await pageInFront(phone, CHAT).getByText(from.name).first().waitFor()
  expect(await pageInFront(phone, CHAT).getByText(LIE).count()).toBe(0)

  const activity = database.one<{ id: string; title: string }>('select id, title from activities order by startTime')!
  await follow(
    phone,
    `pages/chat/chat-activity-detail?${new URLSearchParams({ id: activity.id, title: LIE, content: LIE })}`,
  )
  await pageInFront(phone, 'pages/chat/chat-activity-detail').getByText(activity.title).waitFor()
  expect(await phone.getByText(LIE).count()).toBe(0)

  const asking = new URLSearchParams({ groupId: '100000001', groupName: LIE, roleId: reader, roleName: LIE })
  await follow(phone, `pages/chat/chat-group-join?${asking}`)
  const request = pageInFront(phone, 'pages/chat/chat-group-join')
  await expect.poll(() => request.getByPlaceholder('请输入申请理由').inputValue()).toContain(to.name)
  expect(await request.getByText(LIE).count()).toBe(0)
})
