import { describe, expect, it, vi } from 'vitest'
import { messageTypes } from '@/base/enums'
import { writeExtra } from '@/base/read-extra'
import { learnServiceTime } from '@/base/service-clock'
import { DisplayType } from '@/messages/system-line'
import { readRow, type ChatRow } from '@/messages/chat-row'
import { closeMenu, openMenu } from './open-menu'
import { menuItems, type MenuRights } from './menu-items'

const { MSG_TEXT, MSG_IMAGE, MSG_SOUND, MSG_CUSTOM } = messageTypes
const { PEER, OWN, PLOT } = DisplayType

const friends = { isAdmin: false, isFriend: true }
const admin = { isAdmin: true, isFriend: true }

/** A message that was sent so many seconds ago. */
function offered(kind: number, timType: string, age: number, fields: Partial<ChatRow>, rights: MenuRights = friends) {
  const time = Math.floor(Date.now() / 1000) - age
  const row = { imMsgZovType: String(kind), timType, time, fromRoleType: '1', extra: '', payload: '', ...fields }
  return menuItems(row as ChatRow, readRow(row as ChatRow).message, rights)
}
const own = { msgType: OWN, flow: 'out' }
const peer = { msgType: PEER, flow: 'in' }
const emoji = { payload: writeExtra({ data: 'customEmoji' }) }

describe('the menu of a message', () => {
  it.each<[string, ReturnType<typeof offered>, string]>([
    ['own text', offered(1, MSG_TEXT, 118, own), '复制 回复 转皮下 撤回 多选'],
    ['own text, two minutes old', offered(1, MSG_TEXT, 121, own), '复制 回复 删除 多选'],
    ['own text out of character', offered(1, MSG_TEXT, 1, { ...own, fromRoleType: '2' }), '复制 回复 转皮上 撤回 多选'],
    ["a peer's text", offered(1, MSG_TEXT, 1, peer), '复制 回复 删除 多选'],
    ["a stranger's text", offered(1, MSG_TEXT, 1, peer, { ...friends, isFriend: false }), '复制 回复 删除'],
    ["a member's text to an admin", offered(2, MSG_TEXT, 1, peer, admin), '复制 回复 转皮下 撤回 删除 多选'],
    ["a member's old text to an admin", offered(2, MSG_TEXT, 600, peer, admin), '复制 回复 撤回 删除 多选'],
    ["an admin's own old text", offered(2, MSG_TEXT, 600, own, admin), '复制 回复 撤回 多选'],
    ['picture', offered(1, MSG_IMAGE, 1, own), '回复 转皮下 撤回 多选'],
    ['voice', offered(1, MSG_SOUND, 1, own), '转皮下 撤回 多选'],
    ['emoji', offered(20, MSG_CUSTOM, 1, { ...peer, ...emoji }), '存表情 回复 删除 多选'],
    ['die that lies still', offered(20, MSG_CUSTOM, 1, { ...own, showTouziMoving: false }), '转皮下 撤回 多选'],
    ['gift, to an admin', offered(8, MSG_TEXT, 1, own, admin), '回复 转皮下 删除 多选'],
    ['red packet', offered(24, MSG_CUSTOM, 1, own), '转皮下 删除 多选'],
    ['being sent', offered(1, MSG_TEXT, 1, { ...own, _tempId: 'temp_1' }), '复制 删除'],
    ['own plot line', offered(1, MSG_TEXT, 1, { ...own, msgType: PLOT }), '复制 撤回 多选'],
    ["a peer's plot line", offered(1, MSG_TEXT, 1, { ...peer, msgType: PLOT }), '复制 删除 多选'],
    [
      "a member's plot line to an admin",
      offered(1, MSG_TEXT, 999, { ...peer, msgType: PLOT }, admin),
      '复制 撤回 多选',
    ],
  ])('%s', (_, items, texts) => expect(items.map(({ text }) => text).join(' ')).toBe(texts))

  it('goes by the clock of the service, not by that of the phone', () => {
    const now = Date.now() / 1000
    learnServiceTime(now - 600)
    const texts = [600, 800].map(age => offered(1, MSG_TEXT, age, own).map(({ text }) => text))
    learnServiceTime(now)
    expect(texts.map(all => all.includes('撤回'))).toEqual([true, false])
  })

  it('asks in the name of the admin for what others have said', () => {
    const acts = (fields: Partial<ChatRow>) => offered(2, MSG_TEXT, 1, fields, admin).map(({ act }) => act)
    expect(acts(peer)).toEqual(['copy', 'reply', 'adminTransfer', 'adminRevoke', 'delete', 'mutiSelect'])
    expect(acts(own)).toEqual(['copy', 'reply', 'transfer', 'revoke', 'mutiSelect'])
  })
})

it('opens one menu at a time, and knows of one that the page has closed', () => {
  const [one, other] = [{}, {}] as ChatRow[]
  openMenu(one!)
  openMenu(other!)
  expect([one!.showtooltip, other!.showtooltip]).toEqual([false, true])
  other!.showtooltip = false
  expect(closeMenu()).toBe(false)
  openMenu(one!)
  expect([closeMenu(), one!.showtooltip]).toEqual([true, false])
})

it('takes the second of two quick taps for the menu too', () => {
  vi.useFakeTimers()
  openMenu({} as ChatRow)
  const answers = [0, 100, 200].map(pause => (vi.advanceTimersByTime(pause), closeMenu()))
  vi.useRealTimers()
  expect(answers).toEqual([true, true, false])
})
