import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { accountId } from '../server/ids'
import { seededRoleId } from '../server/seed/role-id'
import {
  atRest,
  follow,
  goBack,
  letPass,
  pageInFront as front,
  stopClock,
  tapNext,
  told,
  useBrowser,
  visit,
} from './browser'
import { endGift, talkOn } from './talking'
import { useFreshServices } from './use-fresh-services'

const { openPhone: openPhoneAt } = useBrowser()
const services = useFreshServices()
const openPhone = (as: string, prepare?: (page: Page) => Promise<unknown>) =>
  openPhoneAt('', { address: services.address, as, prepare })

const TAB = 'pages/kuolie/kuolie-explore'
const MATCH = 'pages/kuolie/kuolie-match'
const CARD = 'pages/role/role-card'
const CHAT = 'pages/chat/chat-c2c'
const PICK = /randomOneByTag/

async function openTab(page: Page) {
  await page.locator('.tab-bar').getByText('探索').click()
  await front(page, TAB).getByText('热门话题').waitFor()
}

test('a match leads from the explore tab to a card, to first words, and to a chat on the other phone', async () => {
  const [asker, asked] = await Promise.all([openPhone('13800000008'), openPhone('13800000012')])

  // Who is there now comes first.
  await openTab(asker)
  await front(asker, TAB).getByText('扩列匹配').click()
  const card = front(asker, CARD)
  await card.getByText('匹配度').waitFor()
  await card.getByText('换一换（9/10）').waitFor()
  expect(await card.locator('.business-card li').allInnerTexts()).toContain('双人戏')
  await card.getByText('感兴趣').click()

  const talk = talkOn(asker, CHAT)
  await expect.poll(() => talk.field.inputValue()).not.toBe('')
  const words = await talk.field.inputValue()
  await talk.chat.getByText('发送', { exact: true }).tap()
  await talk.rows.getByText(words).waitFor()

  await asked.getByRole('button', { name: '新的朋友' }).click()
  await asked.getByRole('tab', { name: '打招呼消息' }).click()
  await tapNext(asked.locator('.greeting-list').getByText(words))
  const answer = talkOn(asked, CHAT)
  await answer.rows.getByText(words).waitFor()
  await answer.say('来得正好')
  await talk.rows.getByText('来得正好').waitFor()

  // Whoever has been greeted is not greeted again: only another match is left.
  await goBack(asker)
  await card.getByText('换一换（9/10）').waitFor()
  await expect.poll(() => card.getByText('感兴趣').count()).toBe(0)
  await goBack(asker)
  await front(asker, TAB).waitFor()
})

test('the tab keeps a place for what is still to come, and nothing moves once it has been read', async () => {
  const page = await openPhoneAt('', { address: services.address, as: '13800000004', reducedMotion: 'no-preference' })
  let answer = () => {}
  const answered = new Promise<void>(resolve => (answer = resolve))
  await page.route(/story\/list/, async route => {
    await answered
    await route.continue()
  })
  await openTab(page)
  const topicsTop = async () => (await front(page, TAB).getByText('热门话题').boundingBox())!.y
  const before = await topicsTop()
  answer()
  await front(page, TAB).locator('.story-strip .scroll-area').waitFor()
  expect(await topicsTop()).toBeCloseTo(before, 0)

  await front(page, TAB).locator('.topic-row').first().waitFor()
  const moving = () =>
    page.evaluate(() => document.getAnimations().filter(({ playState }) => playState === 'running').length)
  await expect.poll(moving).toBe(0)
})

test('what the tab could not load comes once the network is back', async () => {
  const page = await openPhone('13800000004')
  await page.route(/entry_mj|story\/list/, route => route.abort())
  const isLost = (part: string) => page.waitForEvent('requestfailed', request => request.url().includes(part))
  await Promise.all([isLost('entry_mj'), isLost('story/list'), openTab(page)])
  const picture = front(page, TAB).locator('.mj img')
  await expect.poll(() => picture.isVisible()).toBe(false)
  await page.unrouteAll()
  await page.context().setOffline(true)
  await page.context().setOffline(false)
  await front(page, TAB).getByText('话本广场').waitFor()
  await picture.waitFor()

  // Nor does a card go when the search for another one doesn't load.
  await page.route(/kuolie-match[^/]*\.js/, route => route.abort())
  const card = await visit(page, CARD, `id=${seededRoleId('12/persephone')}`)
  await card.getByText('换一换').click()
  await told(page, '页面加载失败')
  await atRest(page)
  expect(await card.count()).toBe(1)
})

test('a match whose answer was lost is found again, one that is left comes to nothing, and the tenth is the last', async () => {
  const page = await openPhone('13800000010', phone => phone.clock.install())
  await openTab(page)
  const match = front(page, MATCH)
  const search = () => tapNext(front(page, TAB).getByText('扩列匹配'))

  await page.route(PICK, route => route.fetch().then(() => route.abort()), { times: 1 })
  await search()
  await match.getByText('网络开小差了').waitFor()
  await match.getByText('再找一次').click()
  await front(page, CARD).getByText('换一换（9/10）').waitFor()
  await goBack(page)

  let answer = () => {}
  await page.route(PICK, route => new Promise<void>(held => (answer = held)).then(() => route.continue()), { times: 1 })
  const asked = page.waitForRequest(PICK)
  await search()
  await asked
  await goBack(page)
  await front(page, TAB).waitFor()
  const answered = page.waitForResponse(PICK)
  answer()
  await answered
  await stopClock(page)
  await page.clock.runFor(10_000)
  await page.clock.resume()
  expect(await front(page, TAB).count()).toBe(1)

  const [userRoleId, matchedRoleId] = ['10/cheshire-cat', '01/lamp-keeper'].map(seededRoleId)
  for (let spent = 2; spent < 10; spent++) {
    services.world.database.insert('randomMatches', { userRoleId, matchedRoleId, matchedAt: Date.now() })
  }
  await search()
  await told(page, '今日扩列匹配次数用完啦')
  await front(page, TAB).waitFor()
})

const STRANGE = 'http://strange.example/'
/** Asks for all that the operator's pages may, keeps what it hears, and says at last that it has asked. */
const greedy = `<script type="module">
  const heard = (window.heard = [])
  addEventListener('message', ({ data }) => {
    if (data.call === 'appCallback') heard.push(JSON.parse(decodeURIComponent(data.args[0].replaceAll('[/100]', '%'))))
  })
  const say = (action, params) => parent.postMessage({ action, params }, '*')
  say('getUserRole', { callbackFun: 'role' })
  say('httpGet', { httpUrl: '/v1/sys/greet', callbackFun: 'greet' })
  say('httpGet', { httpUrl: '//strange.example/v1/sys/greet', callbackFun: 'elsewhere' })
  say('httpPost', { httpUrl: '/v1/userRole/secure/hide', httpData: {}, callbackFun: 'hide' })
  say('balancePayment', { requestUrl: '/v1/pay', requestData: {}, amount: 1, callbackFun: 'pay' })
  say('toast', { title: 'asked by ' + location.host })
</script>`

test('an activity asks the app for what it needs; a strange page, also one that it leads to, gets nothing', async () => {
  const page = await openPhone('13800000003')
  const open = (url: string) => follow(page, `pages/kuolie/kuolie-activity?${new URLSearchParams({ url })}`)
  const heard = () =>
    page
      .frames()
      .at(-1)!
      .evaluate(() => (window as unknown as { heard: { callbackFun: string }[] }).heard)
  const show = (address: string, body: string) =>
    page.route(address, route => route.fulfill({ contentType: 'text/html', body }))
  const asked: string[] = []
  page.on('request', request => {
    const path = new URL(request.url()).pathname
    if (/^\/v1\/(sys\/greet|userRole\/secure\/hide|pay)$/.test(path)) asked.push(path)
  })

  await show(STRANGE, greedy)
  await open(STRANGE)
  await page.getByText('asked by strange.example').waitFor()
  await page.getByText('外部网页').waitFor()
  expect([asked, await heard()]).toEqual([[], []])
  await goBack(page)
  await page.getByText('asked by strange.example').waitFor({ state: 'hidden' })

  // The operator's own page leads on to the strange one while one of its questions is under way.
  let answer = () => {}
  const held = new Promise<void>(go => (answer = go))
  await page.route(/secure\/hide/, route =>
    held.then(() => route.fulfill({ json: { code: 200, message: '', data: 'done' } })),
  )
  const own = `${services.address}/share/activity`
  await show(own, `<script src="/web-bridge.js"></script>${greedy}`)
  await open(own)
  await expect.poll(async () => (await heard())?.length).toBe(3)
  const answers = Object.fromEntries((await heard()).map(one => [one.callbackFun, one]))
  expect(answers).toMatchObject({
    role: { res: { userRole: { roleName: '唐三藏' }, user: { id: accountId('13800000003') } } },
    greet: expect.anything(),
    elsewhere: { err: { message: '请求地址无效' } },
  })
  expect(JSON.stringify(answers)).not.toContain('userSig')
  await page
    .frames()
    .at(-1)!
    .evaluate(address => void (location.href = address), STRANGE)
  await page.getByText('asked by strange.example').waitFor()
  const answered = page.waitForResponse(/secure\/hide/)
  answer()
  await answered
  // What the app had to say by now has reached the page before it speaks again.
  await page
    .frames()
    .at(-1)!
    .evaluate(() => parent.postMessage({ action: 'toast', params: { title: 'still here' } }, '*'))
  await page.getByText('still here').waitFor()
  expect([asked.sort(), await heard()]).toEqual([['/v1/sys/greet', '/v1/userRole/secure/hide'], []])
})

test('the boards tell the own place right after a gift, in every period, and that of another role of the user', async () => {
  const page = await openPhone('13800000001')
  await openTab(page)
  await front(page, TAB).getByText('排行榜').click()
  const boards = front(page, 'pages/kuolie/kuolie-rankingList')
  const own = boards.locator('.own-place')
  const amount = async () => Number(await own.locator('> b').innerText())
  const periods = ['月榜', '总榜', '周榜']
  async function amounts() {
    const told = []
    for (const period of periods) {
      await boards.getByRole('button', { name: period }).click()
      await expect.poll(amount).not.toBeNaN()
      told.push(await amount())
    }
    return told
  }
  await boards.getByRole('tab', { name: '守护榜' }).click()
  await own.getByText('孙悟空').waitFor()
  const before = await amounts()

  // To whoever stands first, and back again.
  const gift = front(page, 'pages/role/role-home').getByRole('button', { name: '送礼物' })
  await boards.locator('.podium .place-1').click()
  // Who goes back at once isn't followed by the panel.
  let answer = () => {}
  const held = new Promise<void>(resolve => (answer = resolve))
  const asked = /checkShieldStatus/
  await page.route(asked, route => held.then(() => route.continue()), { times: 1 })
  await Promise.all([page.waitForRequest(asked), gift.click()])
  await goBack(page)
  await Promise.all([page.waitForResponse(asked), answer()])
  await letPass(page, 1000)
  expect(await page.getByText('热饺子').count()).toBe(0)
  await boards.locator('.podium .place-1').click()
  await gift.click()
  await page.getByText('热饺子').click()
  // What is given by itself after a lost answer leads on as any other gift.
  await page.route('**/v1/gift/secure/newGive', route => route.abort(), { times: 1 })
  await page.getByRole('button', { name: '赠送', exact: true }).click()
  await told(page, '「热饺子」已送出')
  await front(page, CHAT).waitFor()
  await endGift(page)
  await talkOn(page, CHAT).rows.locator('.message-gift').waitFor()
  await goBack(page)
  await front(page, 'pages/role/role-home').waitFor()
  await goBack(page)
  await expect.poll(amount).toBeGreaterThan(before[2]!)
  const given = (await amount()) - before[2]!
  expect(await amounts()).toEqual(before.map(sum => sum + given))

  await own.getByRole('button', { name: '切换角色' }).click()
  await page.locator('.own-role-sheet').getByText('夏洛克').click()
  await own.getByText('夏洛克').waitFor()
  const { spent } = services.world.database.one(
    'select ifnull(sum(worth), 0) as spent from giftLogs where userRoleIdFrom = ?',
    seededRoleId('01/sherlock'),
  )
  expect((await amounts())[1]).toBe(spent)
})
