/*
 * Lets two users, each on a phone of their own but against the same services, meet through what
 * they publish: one writes a declaration, a greeting or a message, and the other finds it and acts
 * on it. Nearly all steps go through the pages. The database is touched directly only to set up a
 * state, such as a block or an item in the bag, or to read what was stored in the end. Because
 * both phones see the same data, the steps of a test build on each other and their order matters.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { accountId, recordId } from '../server/ids'
import { addToBag } from '../server/items/bag'
import { seededRoleId } from '../server/seed/role-id'
import { goHome, pageInFront as front, tapNext, useBrowser, visit } from './browser'
import { useFreshServices } from './use-fresh-services'

const { openPhone } = useBrowser()
const services = useFreshServices()

const SQUARE = 'pages/apprentice/apprentice-platform'
const CHAT = 'pages/chat/chat-c2c'
const CABINET = 'pages/my/my-love-witness'
const BOARD = 'pages/role/role-starValue'
const [MONKEY, BAOYU] = ['13800000001', '13800000009']

async function phoneOf(number: string) {
  const phone = await openPhone('', { address: services.address, as: number })
  return phone
}

/**
 * Going home first lets this start from any page. The tabs are tapped in the order given, so a tab
 * within a tab comes second, as in `'师徒广场', '我要收徒'`.
 */
async function openSquare(phone: Page, ...tabs: string[]) {
  await goHome(phone)
  await phone.getByText('搭子广场').click()
  for (const tab of tabs) await tapNext(front(phone, SQUARE).getByRole('tab', { name: tab }))
}
/**
 * Cards are found by a piece of their text, so each declaration in these tests has wording of its
 * own.
 */
const card = (phone: Page, text: string) => front(phone, SQUARE).locator('.declaration-card', { hasText: text })
const publishFrom = (phone: Page, name: string | RegExp) => tapNext(front(phone, SQUARE).getByRole('button', { name }))
const confirm = (phone: Page) => tapNext(phone.locator('.dlg-info').getByRole('button', { name: '确认' }))

test('a role looks for partners in three lines, and for members of its group as often as a day allows', async () => {
  const [one, other] = await Promise.all([phoneOf(MONKEY), phoneOf(BAOYU)])
  await openSquare(one)
  await publishFrom(one, '发布扩列宣言')
  const words = one.getByRole('textbox', { name: '扩列宣言' })
  await words.fill('来打架\n来吃桃\n来翻跟头\n第四行')
  // Four lines went in and the fourth is cut off.
  await expect.poll(() => words.inputValue()).toBe('来打架\n来吃桃\n来翻跟头')
  await one.getByRole('button', { name: '发布', exact: true }).click()
  // The delete button marks the card as one's own; the other phone gets a button for adding a
  // friend on the same card.
  await card(one, '来翻跟头').getByRole('button', { name: '删除' }).waitFor()

  await openSquare(other)
  await tapNext(card(other, '来翻跟头').getByRole('button', { name: '加好友' }))
  await front(other, 'pages/kuolie/kuolie-add-friend').getByText('孙悟空').waitFor()

  const counted = one.waitForResponse(/group\/todayCount/) // until then the page has none
  await tapNext(front(one, SQUARE).getByRole('tab', { name: '宣群区' }))
  const { data: today } = await (await counted).json()
  const button = front(one, SQUARE).getByRole('button', { name: '宣群宣言' })
  // Starts from the number the service gives instead of assuming 0. From 0, the loop publishes 第0次
  // to 第4次 and the button goes from 0/5 to 5/5.
  for (let count = today.todayCount; count < 5; count++) {
    // The button must show the current count before it is tapped, so that each round starts from a
    // page that has taken in the last one.
    await button.getByText(`${count}/5`).waitFor()
    await tapNext(button)
    await one.getByRole('button', { name: '请选择群' }).click()
    await tapNext(one.getByRole('button', { name: '选择', exact: true }))
    await one.getByRole('textbox', { name: '招募宣言' }).fill(`第${count}次喊人`)
    await tapNext(one.getByRole('button', { name: '发布', exact: true }))
    await button.getByText(`${count + 1}/5`).waitFor()
  }
  expect(await button.isDisabled()).toBe(true)
  await openSquare(other, '宣群区')
  // The last round of the loop ran with a count of 4, hence this text.
  await tapNext(card(other, '第4次喊人').getByRole('button', { name: '加群' }))
  await front(other, 'pages/chat/chat-c2cgroup-materials').getByText('花果山水帘洞').first().waitFor()

  await tapNext(card(one, '第4次喊人').getByRole('button', { name: '删除' }))
  await confirm(one)
  await card(one, '第4次喊人').waitFor({ state: 'detached' })
  await button.getByText('5/5').waitFor() // what was said counts
})

test('pupil and master find each other: greeted once, asked with a gift, refused with the reasons', async () => {
  const [master, pupil] = await Promise.all([phoneOf(MONKEY), phoneOf(BAOYU)])
  await openSquare(pupil, '师徒广场')
  await publishFrom(pupil, '发布宣言')
  await pupil.getByRole('textbox', { name: '拜师宣言' }).fill('求一位会爬树的先生')
  await tapNext(pupil.getByRole('button', { name: '重新发布' }))
  await card(pupil, '求一位会爬树的先生').getByRole('button', { name: '删除' }).waitFor() // where masters look

  const greeting = front(master, CHAT).getByText('你好呀，看到你的拜师宣言')
  // The second round takes the same way to the chat, but the greeting must still stand there only
  // once.
  for (let times = 0; times < 2; times++) {
    await openSquare(master, '师徒广场', '我要收徒')
    await tapNext(card(master, '求一位会爬树的先生').getByRole('button', { name: '打个招呼' }))
    await greeting.first().waitFor()
    expect(await greeting.count()).toBe(1)
  }

  // Nobody greets across a block that came while the list was open.
  const [own, blocked] = [seededRoleId('09/jia-baoyu'), seededRoleId('01/sun-wukong')]
  // The list is loaded before the block is written, so the card still offers the greeting and the
  // refusal has to come when it is tapped.
  await openSquare(master, '师徒广场', '我要收徒')
  await card(master, '求一位会爬树的先生').waitFor()
  const { database } = services.world
  database.insert('blocks', { userRoleId: own, targetUserRoleId: blocked, kind: 'shield', createdAt: Date.now() })
  await tapNext(card(master, '求一位会爬树的先生').getByRole('button', { name: '打个招呼' }))
  await master.getByText('你已被对方屏蔽，无法打招呼').waitFor()
  // Lifted again, because this same pupil turns to this same master further down.
  database.run("delete from blocks where kind = 'shield' and userRoleId = ?", own)

  // The monkey has a master already.
  await openSquare(master, '师徒广场')
  await tapNext(card(master, '诸葛亮').getByRole('button', { name: '拜TA为师' }))
  await master.getByText('你已经有师父了').waitFor()
  // The refusal lists its conditions, and the row about having no master yet must be the one
  // marked as not met.
  await master.getByRole('listitem').filter({ hasText: '徒弟还没有师父' }).getByText('不满足').waitFor()

  // The gift goes into the bag by way of the database, before the pupil opens the page for
  // applying.
  addToBag(services.world.database, accountId(BAOYU), recordId('item study'), 1, '')
  await tapNext(front(pupil, SQUARE).getByRole('tab', { name: '我要拜师' }))
  await tapNext(card(pupil, '七十二变包教包会').getByRole('button', { name: '拜TA为师' }))
  await tapNext(front(pupil, 'pages/apprentice/apprentice-apply').getByText('发送申请'))
  const asked = 'select masterId, discipleId, source from apprenticeApplications'
  // The tap returns before the service has stored the application, so the row is polled for. The
  // master in it is the monkey, who could not become a pupil above but may take one.
  await expect
    .poll(() => services.world.database.one(asked))
    .toEqual({ masterId: seededRoleId('01/sun-wukong'), discipleId: seededRoleId('09/jia-baoyu'), source: 2 })
})

test('who has given a role most writes on its cabinet and its board, and the role may take that down', async () => {
  const [guard, role] = await Promise.all([phoneOf('13800000008'), phoneOf(MONKEY)])
  const id = seededRoleId('01/sun-wukong')
  // The account is switched to another role behind the app's back; the reload that follows makes
  // the app start again with it.
  services.world.database.run(
    'update accounts set currentRoleId = ? where id = ?',
    seededRoleId('08/nezha'),
    accountId('13800000008'),
  )
  await guard.reload()
  await visit(guard, CABINET, `authorRoleId=${id}`)
  await tapNext(front(guard, CABINET).getByRole('button', { name: '编辑留言' }))
  const words = guard.getByRole('textbox', { name: '编辑留言' })
  await words.fill('瓜'.repeat(50))
  // Fifty characters go in and 43 stay, the most that the field takes.
  expect(await words.inputValue()).toHaveLength(43)
  await words.fill('猴哥，瓜子我包了')
  await guard.goBack() // what was not sent waits
  await words.waitFor({ state: 'hidden' })
  await tapNext(front(guard, CABINET).getByRole('button', { name: '编辑留言' }))
  // Nothing is typed again before this tap, so the text that appears on the cabinet is the draft
  // that was kept when the user went back.
  await guard.getByRole('button', { name: '确定' }).click()
  await front(guard, CABINET).getByText('猴哥，瓜子我包了').waitFor()

  await visit(role, BOARD, `id=${id}`)
  await tapNext(front(role, BOARD).getByRole('button', { name: '删除留言' }))
  // Cancelling comes first and must leave the message standing; only the confirmed attempt after
  // it may remove it.
  await tapNext(role.getByRole('dialog', { name: '删除' }).getByRole('button', { name: '取消' }))
  await front(role, BOARD).getByText('猴哥，瓜子我包了').waitFor()
  await tapNext(front(role, BOARD).getByRole('button', { name: '删除留言' }))
  await tapNext(role.getByRole('dialog', { name: '删除' }).getByRole('button', { name: '确定' }))
  await front(role, BOARD).getByText('猴哥，瓜子我包了').waitFor({ state: 'detached' })
  // With the message gone there is nothing left to delete, so the button has to go as well.
  expect(await front(role, BOARD).getByRole('button', { name: '删除留言' }).count()).toBe(0)

  await visit(guard, BOARD, `id=${id}`)
  await tapNext(front(guard, BOARD).getByText('说点什么吧…'))
  // `words` searches the whole phone by the field's name, so it also finds the field opened from
  // the board. It is empty now that the message was taken down: neither the old text nor the draft
  // comes back.
  expect(await words.inputValue()).toBe('')
  await tapNext(guard.getByRole('button', { name: '确定' })) // an empty text may be sent
  await words.waitFor({ state: 'hidden' })
  await tapNext(front(guard, BOARD).getByRole('tab', { name: '礼物记录' }))
  await front(guard, BOARD).getByText('x4').first().waitFor()
})
