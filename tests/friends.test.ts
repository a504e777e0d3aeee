import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { accountId, recordId } from '../server/ids'
import { wearItem } from '../server/items/decorations'
import { seededRoleId } from '../server/seed/role-id'
import { ShieldStatus } from '../src/base/enums'
import { genR2RSid } from '../src/base/ids'
import { follow, goBack, goHome, pageInFront as front, tapNext, told, useBrowser, visit } from './browser'
import { useFreshServices } from './use-fresh-services'
import { talkOn } from './talking'

const { openPhone: openPhoneAt } = useBrowser()
const services = useFreshServices()
const openPhone = (as: string, prepare?: (page: Page) => Promise<unknown>) =>
  openPhoneAt('', { address: services.address, as, prepare })

const HOME = 'pages/chat/chat-home'
const SEARCH = 'pages/kuolie/kuolie-search'
const FOUND = 'pages/kuolie/kuolie-search-user-list'
const APPLICATION = 'pages/kuolie/kuolie-add-friend'
const SHIELD_STATUS = /checkShieldStatus/

/** Through the menu of the chat home; leaves the found people open. */
async function find(page: Page, keyword: string) {
  await goHome(page)
  await page.getByRole('button', { name: '添加' }).click()
  await page.getByText('加好友/群').click()
  await front(page, SEARCH).getByPlaceholder('输入角色姓名/角色ID').fill(keyword)
  await front(page, SEARCH).getByText('搜索好友').click()
  const people = front(page, FOUND).locator('.role-row')
  await people.first().waitFor()
  expect(await people.count()).toBe(1)
  return people
}

async function ask(page: Page, pid: string, wording: string) {
  await tapNext((await find(page, pid)).getByText('+好友'))
  await front(page, APPLICATION).getByPlaceholder('添加好友的理由').fill(wording)
  await front(page, APPLICATION).getByText('发送申请').click()
  await front(page, FOUND).waitFor()
}

test('a greeting becomes a friendship: found by the number, ignored once, accepted the next time', async () => {
  const [asker, asked] = await Promise.all([openPhone('13800000009'), openPhone('13800000012')])

  // Who is no friend yet stands apart.
  const newFriends = asked.getByRole('button', { name: '新的朋友' })
  await newFriends.getByText('1', { exact: true }).waitFor()
  expect(await front(asked, HOME).getByText('贾宝玉').count()).toBe(0)

  const pid = (await (await find(asker, '珀耳塞福涅')).locator('.c-pid').innerText()).replace(/\D/g, '')
  await ask(asker, pid, '在吗')
  await newFriends.getByText('2', { exact: true }).click()
  const request = (wording: string) => asked.locator('.friend-request-row', { hasText: wording })
  await asked.route(/zovFriendIgnore/, route => route.abort(), { times: 1 })
  const failure = asked.waitForEvent('requestfailed', call => call.url().includes('zovFriendIgnore'))
  await tapNext(request('在吗').getByText('忽略'))
  await failure
  await tapNext(request('在吗').getByText('忽略')) // nothing was ignored
  await request('在吗').getByText('已忽略').waitFor()

  const wording = '借一把花锄？a=1&b=#'
  await ask(asker, pid, wording)
  await tapNext(request(wording))
  await expect.poll(() => front(asked, APPLICATION).getByPlaceholder('添加好友的理由').inputValue()).toBe(wording)
  await front(asked, APPLICATION).getByText('通过验证').click()
  await request(wording).getByText('已通过').waitFor()
  await front(asker, FOUND).getByText('发消息').waitFor()
  await asked.getByRole('tab', { name: '打招呼消息' }).click()
  await asked.getByText('当前没有打招呼消息').waitFor()

  await Promise.all([goHome(asker), goHome(asked)])
  await front(asker, HOME).getByText('珀耳塞福涅').waitFor()
  await tapNext(front(asked, HOME).getByText('贾宝玉'))
  await front(asked, 'pages/chat/chat-c2c').getByText('落了的花').waitFor()
})

test('a block closes the application; while nobody can tell of one, it is written as the role it was opened for', async () => {
  const page = await openPhone('13800000010')
  const values = { id: seededRoleId('06/cao-cao'), meRoleId: seededRoleId('10/moriarty') }
  const openApplication = () => follow(page, `${APPLICATION}?${new URLSearchParams(values)}`)

  await page.route(SHIELD_STATUS, route =>
    route.fulfill({ json: { code: 200, message: '', data: ShieldStatus.BY_PEER } }),
  )
  await openApplication()
  // Its word can come while the page is still opening over the home.
  await page.getByText('你已被对方屏蔽，无法添加好友').waitFor()
  await page.locator(`[data-route="${APPLICATION}"]`).waitFor({ state: 'detached' })

  await page.unroute(SHIELD_STATUS)
  await page.route(SHIELD_STATUS, route => route.abort(), { times: 1 })
  await openApplication()
  await front(page, APPLICATION).getByText('莫里亚蒂教授').waitFor()
  await front(page, APPLICATION).getByText('发送申请').click()
  await front(page, HOME).waitFor()
  await page.getByRole('button', { name: '新的朋友' }).click()
  const request = page.locator('.friend-request-row', { hasText: '曹操' })
  await request.getByText('我的角色:莫里亚蒂教授').waitFor()
  await request.getByText('等待处理').waitFor()
})

test('all requests are ignored and all greetings marked read at once, after a question', async () => {
  const page = await openPhone('13800000001')
  await page.getByRole('button', { name: '新的朋友' }).click()
  const request = page.locator('.friend-request-row', { hasText: '林未晚' })
  await request.getByText('接受').waitFor()
  await page.getByRole('button', { name: '清除' }).click()
  await page.getByText('是否忽略所有未处理的好友申请？').waitFor()
  await page.getByRole('button', { name: '确定' }).click()
  await request.getByText('已忽略').waitFor()

  await page.getByRole('tab', { name: '打招呼消息' }).click()
  const unread = page.locator('.greeting-list .unread-badge')
  await unread.waitFor()
  await page.getByRole('button', { name: '清除' }).click()
  await page.locator('.dlg-info').getByRole('button', { name: '清除' }).click()
  await unread.waitFor({ state: 'detached' })
})

test('groups are found by a part of their names, and again by what was searched before', async () => {
  const page = await openPhone('13800000001')
  const search = await visit(page, SEARCH, 'togroup=2')
  const field = search.getByPlaceholder('输入群名或ID')
  const hit = search.locator('.group-row mark', { hasText: '夜话' })

  await search.getByText('贝克街旁听席').waitFor()
  await field.fill('夜话')
  await field.press('Enter')
  await hit.waitFor()
  await search.getByText('取消').click()
  await search.getByText('贝克街旁听席').waitFor()

  await page.reload()
  await field.click()
  await search.getByRole('button', { name: '夜话', exact: true }).click()
  await hit.waitFor()
  await expect.poll(() => search.locator('.group-row:visible').count()).toBe(1)
})

test('a friend is found among the contacts by a word, and recommended to another one', async () => {
  const page = await openPhone('13800000001')
  await page.getByRole('button', { name: '添加' }).click()
  await page.getByText('通讯录').click()
  const contacts = front(page, 'pages/chat/chat-friend-list')
  await tapNext(contacts.getByRole('heading', { name: '唐三藏' }))

  const talk = talkOn(page, 'pages/chat/chat-c2c')
  await talk.chat.getByText('唐三藏').first().waitFor()
  await talk.openPanel()
  await tapNext(talk.chat.getByRole('button', { name: '给TA推荐名片' }))
  const friend = contacts.locator('.friend-row:visible')
  await contacts.getByText('我的好友').waitFor()
  expect(await friend.getByText('唐三藏').count()).toBe(0) // it is who gets the card
  await contacts.getByPlaceholder('好友名称').fill('八戒')
  await expect.poll(() => friend.count()).toBe(1)
  await tapNext(friend.getByText('猪八戒'))
  const dialog = page.locator('.recommend-dialog')
  await dialog.getByText('[好友名片]').waitFor()
  await dialog.getByPlaceholder('输入留言').fill('他吃得多')
  await dialog.getByRole('button', { name: '发送' }).click()

  await talk.rows.locator('.message-contact', { hasText: '猪八戒' }).getByText('[向你推荐了好友名片]').waitFor()
  await talk.last.getByText('他吃得多').waitFor()
})

test('the store gives coins, sells something to wear, and more of it goes to a friend with a letter', async () => {
  const [giver, friend] = await Promise.all([openPhone('13800000001'), openPhone('13800000002')])
  await giver.locator('.tab-bar').getByText('我', { exact: true }).click()
  await giver.getByRole('button', { name: '道具商城' }).click()
  const store = front(giver, 'pages/common/prop-store')
  const sold = (name: string) => store.locator('.item-cell', { hasText: name })
  await sold('免费领取').getByRole('button', { name: '领取', exact: true }).click()
  await sold('免费领取').getByText('已领取').waitFor()

  await store.getByRole('tab', { name: '装扮商城' }).click()
  await sold('桃花流水').getByRole('button', { name: '购买' }).click()
  await giver.getByRole('button', { name: '确认购买' }).click()
  await giver.getByText('恭喜获得').waitFor()
  await giver.getByRole('button', { name: '放入背包' }).click()
  await store.getByRole('button', { name: '充值' }).getByText('2892').waitFor()

  await tapNext(sold('王座').getByRole('button', { name: '赠送' }))
  await tapNext(front(giver, 'pages/chat/chat-friend-list').getByRole('heading', { name: '林黛玉' }))

  const letter = giver.getByRole('dialog', { name: '外观礼物' })
  const words = letter.getByLabel('祝福语')
  await words.fill('配你的诗')
  await words.fill('配\n你\n的\n诗\n！')
  await told(giver, '最多只能输入四行')
  await expect.poll(() => words.inputValue()).toBe('配你的诗')
  await giver.route('**/itemShop/secure/giveFriendItem', route => route.abort(), { times: 1 })
  await tapNext(letter.getByRole('button', { name: '赠送' }))
  const sent = talkOn(giver, 'pages/chat/chat-c2c').last
  await sent.getByText('配你的诗').waitFor()
  const gives = services.world.database.all("select id from itemGives where blessings = '配你的诗'")
  expect(gives).toHaveLength(1)

  await front(friend, HOME).getByRole('heading', { name: '孙悟空' }).first().click()
  await tapNext(talkOn(friend, 'pages/chat/chat-c2c').last.locator('.message-appearance-gift'))
  const received = friend.getByRole('dialog', { name: '外观礼物' })
  for (const text of ['配你的诗', '孙悟空赠', '已领取']) await received.getByText(text).waitFor()
  await sent.getByText('谢谢你的礼物').waitFor()

  // What somebody puts on shows as soon as a friend opens their chat again.
  wearItem(services.world.database, seededRoleId('01/sun-wukong'), recordId('item royal'))
  await goBack(friend)
  await received.waitFor({ state: 'detached' })
  await goHome(friend)
  await tapNext(front(friend, HOME).getByRole('heading', { name: '孙悟空' }).first())
  await talkOn(friend, 'pages/chat/chat-c2c').last.locator('img.frame[src*="royal"]').waitFor()
})

test('what was bought leaves the bag for a role, and half of a pack goes to a friend with a letter', async () => {
  // No prompt for a rating comes in between.
  const asked = { userId: accountId('13800000008'), triggerType: 0, shownAt: Date.now() }
  services.world.database.insert('ratingPrompts', asked)
  const page = await openPhone('13800000008')
  await page.locator('.tab-bar').getByText('我', { exact: true }).click()
  await page.getByRole('button', { name: '我的背包' }).click()
  const bag = front(page, 'pages/my/my-bag')
  const thing = (name: string) => bag.locator('.item-cell:visible', { hasText: name })
  await bag.getByRole('tab', { name: '头像框' }).click()
  await tapNext(thing('王座').getByRole('button', { name: '去获取' }))
  const sold = front(page, 'pages/common/prop-store').locator('.item-cell', { hasText: '王座' })
  await tapNext(sold.getByRole('button', { name: '购买' }))
  services.world.database.run("update items set currencyValue = currencyValue + 3 where name = '王座'")
  await page.getByRole('button', { name: '确认购买' }).click()
  await page.getByRole('button', { name: '继续购买' }).click()
  await page.getByRole('button', { name: '放入背包' }).click()
  await goBack(page)
  await thing('王座').getByText('×1').click()
  await page.getByRole('button', { name: '绑定当前角色' }).click()
  await page.getByRole('button', { name: '绑定', exact: true }).click()
  await thing('王座').getByRole('button', { name: '去获取' }).waitFor()

  await bag.getByRole('tab', { name: '礼包' }).click()
  await tapNext(thing('比翼礼盒').getByRole('button', { name: '使用' }))
  await page.getByRole('dialog').getByText('礼包内容').waitFor()
  await tapNext(page.getByRole('dialog').getByRole('button', { name: '使用' }))
  const pack = front(page, 'pages/my/my-festive-gift-use')
  await pack.getByRole('tab', { name: '好友角色绑定' }).click()
  await told(page, '请先选择自己的角色')
  for (const [name, button] of [
    ['哪吒', '确认选择'],
    ['孙悟空', '确认赠送'],
  ] as const) {
    await pack.locator('.role-row:visible', { hasText: name }).click()
    await tapNext(pack.getByRole('button', { name: button }))
  }
  const letter = page.getByRole('dialog', { name: '外观礼物' })
  await expect.poll(() => letter.getByLabel('祝福语').inputValue()).toBe('隔着屏幕，也算并肩。')
  const giving = '**/v1/anniversary/secure/useGiftPack'
  await page.route(giving, route => route.abort())
  await tapNext(letter.getByRole('button', { name: '赠送' }))
  await told(page, '网络波动，恢复后会自动完成')
  await letter.getByRole('button', { name: '取消' }).click()
  await goBack(page)
  await thing('比翼礼盒').waitFor()
  await page.unroute(giving)
  await page.evaluate(() => window.standIn!.network('wifi'))
  await thing('比翼礼盒').waitFor({ state: 'detached' })
  await goBack(page)
  await page.locator('.tab-bar').getByText('消息').click()
  await front(page, HOME).getByText('送给孙悟空一份外观礼物').waitFor()
})

test('while the friends cannot be read nobody is taken for a stranger, and the device remembers them', async () => {
  const loseFriends = (page: Page) => page.route(/friend\/myListV2/, route => route.abort())
  const page = await openPhone('13800000002', loseFriends)
  const [me, friend] = [seededRoleId('02/lin-daiyu'), seededRoleId('01/sun-wukong')]
  const home = await visit(page, 'pages/role/role-home', `id=${friend}`)
  await home.getByRole('button', { name: '刷新好友关系' }).waitFor()

  await visit(page, 'pages/chat/chat-c2c', `sid=${genR2RSid([me, friend])}`)
  const talk = talkOn(page, 'pages/chat/chat-c2c')
  const redPacket = talk.chat.getByRole('button', { name: '红包' })
  await talk.openPanel()
  await talk.chat.getByRole('button', { name: '骰子' }).waitFor()
  const claims = talk.chat.getByRole('button', { name: /红包|切换发言|加为好友/ })
  expect(await claims.count()).toBe(0)
  await page.unrouteAll()
  await page.evaluate(() => window.standIn!.network('wifi'))
  await redPacket.waitFor() // on the open panel

  await loseFriends(page)
  await page.reload()
  await talk.openPanel()
  await redPacket.waitFor()
  await talk.chat.getByLabel('返回').click()
  await home.getByRole('button', { name: '发消息' }).waitFor()
})

test('who was found and asked is seen to be asked, and a second tap shows the request', async () => {
  const page = await openPhone('13800000006')
  await ask(page, '小青', '断桥边见过')
  const waiting = front(page, FOUND).getByText('等待验证')
  await tapNext(waiting)
  expect(await front(page, APPLICATION).getByPlaceholder('添加好友的理由').inputValue()).toBe('我：断桥边见过')
  await front(page, APPLICATION).getByRole('button', { name: '等待验证' }).waitFor()
  await find(page, '小青')
  await waiting.waitFor()
})
