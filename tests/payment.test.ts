import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import type { Page, Route } from 'playwright-core'
import { expect, test } from 'vitest'
import { accountId } from '../server/ids'
import { seededRoleId } from '../server/seed/role-id'
import { follow, goBack, logIn, pageInFront as front, tapNext, told, useBrowser } from './browser'
import { useFreshServices } from './use-fresh-services'

const { openPhone } = useBrowser()
const services = useFreshServices()

const HOME = 'pages/chat/chat-home'
const WALLET = 'pages/my/my-wallet'
const WEB_PAGE = 'pages/common/webview'
const IPHONE = 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_0 like Mac OS X) AppleWebKit/605.1.15 Version/17.0 Mobile/15E148'

const openHosted = (page: Page, address = `${services.address}/share/sample`) =>
  follow(page, `${WEB_PAGE}?url=${encodeURIComponent(address)}`)
const hosted = (page: Page) => page.frameLocator('iframe')

const signedIn = (number: string, userAgent?: string) =>
  openPhone('', { address: services.address, userAgent, as: number })

/** The account's movements of money after the gift for newcomers, the oldest first. */
const ledgerOf = (number: string) =>
  services.world.database
    .all<{ amount: number }>('select amount from ledger where userId = ? order by id', accountId(number))
    .slice(2)
    .map(({ amount }) => amount)

interface Buyer {
  userAgent?: string
  /** The buyer tells what became of it itself. */
  inFrame?: boolean
  open: (page: Page) => Promise<unknown>
  pay: (page: Page) => Promise<unknown>
  missing: string
  late: string
  paid: string
  afterRestart?: string
}

/** Those who buy 星钻 for money. Each pays another way. */
const buyers: Record<string, Buyer> = {
  'the wallet, by WeChat Pay': {
    open: (page: Page) => follow(page, WALLET),
    async pay(page: Page) {
      await page.getByText('¥ 6', { exact: true }).click()
      await page.getByText('立即支付').click()
    },
    missing: '微信客户端未安装，请去应用市场安装微信',
    late: '支付已提交，正在验证中',
    paid: '已获得',
  },
  "the recharge panel, at Apple's store": {
    userAgent: IPHONE,
    open: (page: Page) => follow(page, 'pages/test/gallery?subject=payment'),
    async pay(page: Page) {
      const tier = page.getByText('¥ 6', { exact: true })
      if (!(await tier.isVisible())) await page.locator('[data-sample=购买星钻]').click()
      await tier.click()
    },
    missing: '支付失败，请稍后重试',
    late: '支付已提交，正在验证中',
    paid: '已获得',
    afterRestart: '之前的支付已到账',
  },
  'a hosted page, by Alipay': {
    inFrame: true,
    open: openHosted,
    pay: (page: Page) => hosted(page).getByText('支付宝支付 6 元').click(),
    missing: '支付宝客户端未安装，请去应用市场安装支付宝',
    late: '支付结果确认中，请稍后刷新页面',
    paid: '"success": true',
  },
}

async function buyOften(buyer: Buyer, number: string) {
  const page = await signedIn(number, buyer.userAgent)
  await buyer.open(page)
  async function pay(ending: string, sentence: string) {
    await buyer.pay(page)
    await page.getByRole('button', { name: ending, exact: true }).click()
    // A toast may be gone before anybody looks, but its words stay.
    await (buyer.inFrame ? hosted(page) : page).getByText(sentence).waitFor({ state: 'attached' })
    const close = page.getByRole('dialog').getByRole('button', { name: /^(确认|知道了)$/ })
    if (await close.isVisible()) await close.click()
  }
  await pay('支付，但到账很慢', buyer.late)
  await pay('取消', '已取消支付')
  await pay('没有安装支付应用', buyer.missing)
  await pay('支付', buyer.paid)
  await page.locator('.recharge-panel').waitFor({ state: 'detached' }) // it has done its work

  await buyer.pay(page)
  const restarted = page.waitForEvent('domcontentloaded')
  await page.getByRole('button', { name: '支付，随后应用被关闭' }).click()
  await restarted
  if (buyer.afterRestart) await page.getByText(buyer.afterRestart).waitFor()
  // Until it has started, the app itself may still lead elsewhere.
  await page.locator('.app-page:not([inert], .expected)').first().waitFor()

  await follow(page, WALLET)
  // The late payment comes while the buyer looks at the balance.
  await expect.poll(() => front(page, WALLET).locator('dd').first().innerText()).toBe('780')
  expect(ledgerOf(number)).toEqual([60, 60, 60])
}

test('however a payment ends, its buyer is told the truth and gets what was paid for, once', async () => {
  await Promise.all(Object.values(buyers).map((buyer, index) => buyOften(buyer, `1380000000${index + 1}`)))
})

test('a hosted page sells for both currencies once the user has agreed, and for new 星钻 where they lack', async () => {
  const page = await signedIn('13800000006')
  await openHosted(page, `${services.address}/share/sample?userRoleId=${seededRoleId('06/cao-cao')}`)
  const answer = (name: string) => page.getByRole('button', { name, exact: true }).click()
  const costs = () => page.getByRole('dialog').locator('dd').allInnerTexts()

  await hosted(page).getByText('320 朵玫瑰').click()
  await page.getByText('星钻补足').waitFor()
  expect(await costs()).toEqual(['3000', '200'])
  const spendElsewhere = (sum: number) =>
    services.world.database.run(
      'update accounts set usableQib = usableQib - ? where id = ?',
      sum,
      accountId('13800000006'),
    )
  spendElsewhere(100)
  await answer('确认购买')
  await expect.poll(costs).toEqual(['2900', '300'])
  await answer('取消')
  spendElsewhere(-100)
  await hosted(page).getByText('已取消支付').waitFor()

  await hosted(page).getByText('380 朵玫瑰').click()
  await page.getByText('星钻余额不足').waitFor()
  await answer('确认购买')
  await answer('立即购买') // the tier that suffices is chosen
  await answer('支付')
  await tapNext(page.getByRole('button', { name: '确认', exact: true })) // read first: nothing may cover it meanwhile
  await page.getByText('星钻补足').waitFor()
  expect(await costs()).toEqual(['3000', '800'])
  await answer('确认购买')
  await hosted(page).getByText('"success": true').waitFor()
  expect(ledgerOf('13800000006')).toEqual([325, -3000, -800])

  await follow(page, WALLET)
  await page.getByText('¥ 328').click()
  await answer('立即支付')
  await page.getByPlaceholder('输入真实姓名').fill('阿依古丽·买买提')
  await page.getByPlaceholder('输入身份证号').fill('11010119900307123x')
  await answer('提交认证')
  await answer('支付')
  await page.getByRole('dialog').getByText('3730').waitFor()
})

const shownFrame = async (page: Page, address: string) => {
  await expect.poll(() => page.frames().some(frame => frame.url().startsWith(address))).toBe(true)
  const frame = page.frames().find(frame => frame.url().startsWith(address))!
  await frame.waitForLoadState()
  return frame
}

test('a stranger in the web view gets nothing: no payment, no request, no page, no way to keep the user', async () => {
  const stranger = createServer((_, response) => response.end('<h1>stranger</h1>'))
  await new Promise<void>(listening => stranger.listen(0, '127.0.0.1', listening))
  const strange = `http://127.0.0.1:${(stranger.address() as AddressInfo).port}`
  const page = await signedIn('13800000005')
  const asked: string[] = []
  page.on('request', request => asked.push(request.url()))

  const params = { skuId: 'star-60', payChannel: 1, callbackFun: 'alert' }
  const gift = { requestUrl: '/v1/gift/secure/newGive', requestData: {}, amount: 1 }
  const messages = [
    { action: 'onMounted' },
    { action: 'activityPay', params },
    { action: 'activityPay', params, own: true, origin: services.address },
    [{ data: { arg: { action: 'ACTIVITYPAY', params } } }],
    { action: 'balancePayment', params: gift },
    { action: 'navigateTo', params: { url: '/pages/my/my-wallet' } },
    { action: 'switchTab', params: { url: '/pages/star/star-home' } },
    { action: 'login' },
    { action: 'toast', params: { title: '恭喜中奖' } },
    { action: 'setH5BackIntercept', params: { enabled: true } },
    { action: 'constructor' },
    { called: 1, isDone: true },
  ]
  await openHosted(page, strange)
  await front(page, WEB_PAGE).getByText('外部网页').waitFor()
  const frame = await shownFrame(page, strange)
  const send = `messages => messages.forEach(message => top.postMessage(message, '*'))`
  await frame.evaluate(`window.heard = []; addEventListener('message', ({ data }) => heard.push(data))`)
  await frame.evaluate(`(${send})(${JSON.stringify(messages)})`)
  // It speaks through a page of the operator's that it shows itself.
  await frame.evaluate(
    `document.body.appendChild(document.createElement('iframe')).src = '${services.address}/share/x'`,
  )
  await (await shownFrame(page, services.address + '/share')).evaluate(`(${send})(${JSON.stringify(messages)})`)
  await page.evaluate(() => window.standIn!.keyboard(300))
  expect(await frame.evaluate(`try { top.location = 'about:blank' } catch { 'refused' }`)).toBe('refused')
  expect(await frame.evaluate('heard')).toEqual([])
  await page.evaluate(() => window.standIn!.key('backbutton'))
  await front(page, HOME).waitFor()
  expect(asked.filter(path => /\/v1\/.*(payment|gift|login|purse)/.test(path))).toEqual([])
  expect(await page.getByText('恭喜中奖').count()).toBe(0)

  await page.context().setOffline(true)
  await openHosted(page, strange)
  await front(page, WEB_PAGE).getByText('网络断开了').waitFor()
  await page.context().setOffline(false)
  const covered = await shownFrame(page, strange)
  await follow(page, WALLET)
  await front(page, WALLET).waitFor()
  // The app has heard it while the page was covered: it comes from another process.
  await page.evaluate(() => {
    addEventListener('message', ({ data }) => data.action === 'goback' && Object.assign(window, { isAsked: true }))
  })
  await covered.evaluate(`top.postMessage({ action: 'goback' }, '*')`)
  await page.waitForFunction(() => 'isAsked' in window)
  await page.evaluate(() => window.standIn!.key('backbutton'))
  await front(page, WEB_PAGE).waitFor()
  // The app itself takes no place in its own web view.
  await covered.evaluate(`location = '${services.address}'`)
  await front(page, HOME).waitFor()
  expect(page.frames().length).toBe(1)
  stranger.close()
})

test("the operator's own pages reach only the back end's operations and the pages for users", async () => {
  const page = await signedIn('13800000007')
  await openHosted(page)
  const frame = await shownFrame(page, services.address + '/share')
  const request = (requestUrl: string) =>
    frame.evaluate(
      `new Promise(onPaid => {
        Object.assign(window, { onPaid })
        appBridge.send('balancePayment', { requestUrl: ${JSON.stringify(requestUrl)}, requestData: {}, callbackFun: 'onPaid' })
      })`,
    )
  for (const url of [
    '//x.test/v1/a',
    'https://x.test/v1/a',
    '/\\x.test/a',
    '/v1/../media',
    '/v1/a?b=1',
    '/v1/%2e%2e/a',
    '',
  ])
    expect(await request(url), url).toEqual({ success: false, message: '支付信息缺失' })

  const lead = (action: string, params: unknown) =>
    frame.evaluate(`appBridge.send('${action}', ${JSON.stringify(params)})`)
  for (const url of ['/pages/test/gallery', '/pages/none', 'https://x.test/', 'javascript:alert(1)'])
    await lead('navigateTo', { url })
  await lead('houseInvite', { userHouseId: 7, houseName: '家', appearanceImage: 'a.png&meroleid=1#' })
  await front(page, 'pages/chat/chat-friend-list').waitFor()
  await expect.poll(() => page.url()).toContain('chat-friend-list')
  const query = new URLSearchParams(page.url().split('?')[1])
  expect([query.get('appearanceImage'), query.getAll('meroleid').length]).toEqual(['a.png&meroleid=1#', 1])
  const routes = await page.locator('[data-route]').evaluateAll(all => all.map(one => one.getAttribute('data-route')))
  expect(routes.slice(-2)).toEqual([WEB_PAGE, 'pages/chat/chat-friend-list'])
})

/** A phone package as its makers write it: what the app asks of it is noted, and money flows at the local back end. */
async function installShell(page: Page) {
  await page.addInitScript(() => {
    if (window !== top) return
    const asked: Record<string, unknown[]> = {}
    const answers: Record<string, (...args: any[]) => unknown> = {
      'pay.providers': () => [{ id: 'wxpay' }],
      'pay.request': (provider, order) =>
        fetch('/stand-in/paid', { method: 'POST', body: JSON.stringify({ provider, order }) }),
      'media.saveToAlbum': async (file: Blob) => {
        if (asked['media.saveToAlbum']!.length > 1) throw { errMsg: 'saveToAlbum:fail auth deny', denied: true }
        const { width } = await createImageBitmap(file)
        if (!width) throw new Error('an empty picture')
      },
      'app.openSettings': () => {},
      'app.leave': () => {},
      'push.register': () => {},
      'push.createChannel': () => {},
    }
    const own = {
      asked,
      tell: (_event: string) => {},
    }
    Object.assign(window, { own })
    window.phoneShell = {
      offers: call => call in answers,
      async call(call, ...args) {
        ;(asked[call] ??= []).push(args)
        return answers[call]!(...args)
      },
      listen: tell => void (own.tell = tell as typeof own.tell),
    }
  })
}

test('in a phone package the phone pays, keeps pictures, brings notices and goes back; hosted pages never reach it', async () => {
  const page = await openPhone('', { address: services.address, prepare: installShell })
  const tell = (event: string) => page.evaluate(event => (window as any).own.tell(event), event)
  const asked = (call: string) => page.evaluate(call => (window as any).own.asked[call], call)
  await logIn(page, '13800000008')
  await expect.poll(() => asked('push.createChannel')).toMatchObject([[{ id: 'IM', name: 'IM消息', importance: 4 }]])
  await expect.poll(() => asked('push.register')).toMatchObject([[{ androidOPPOChannelID: 'IM' }]])

  await follow(page, WALLET)
  await buyers['the wallet, by WeChat Pay']!.pay(page)
  await page.getByText('已获得').waitFor()
  expect(await asked('pay.request')).toMatchObject([['wxpay', { prepayid: expect.any(String) }]])
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /^(确认|知道了)$/ })
    .click()

  await follow(page, 'pages/test/gallery?subject=media')
  await page.getByRole('button', { name: '保存名片' }).click()
  await page.getByText('保存成功').waitFor()
  await tapNext(page.getByRole('button', { name: '保存名片' }))
  await page.getByRole('button', { name: '去设置' }).click()
  await expect.poll(() => asked('app.openSettings')).toEqual([[]])

  await openHosted(page)
  const frame = await shownFrame(page, services.address + '/share')
  expect(await frame.evaluate(`[window, parent, top].map(window => typeof window.phoneShell)`)).toEqual(
    Array(3).fill('undefined'),
  )
  for (const route of ['pages/test/gallery', WALLET, HOME]) {
    await tell('backKey')
    await front(page, route).waitFor()
  }
  expect(await asked('app.leave')).toBeUndefined()
  await tell('backKey')
  await expect.poll(() => asked('app.leave')).toEqual([[]])
  await tell('pushTap')
  await front(page, 'pages/star/star-home').waitFor()
})

test('what was bought is paid once when its answer is lost, whoever opens the store anew or restarts, and the buyer hears of it', async () => {
  const number = '13800000007'
  const page = await signedIn(number)
  const bought = () =>
    services.world.database.all(
      'select itemId from bagLogs where userId = ? and descr = ?',
      accountId(number),
      '商城购买',
    )
  const buy = async () => {
    const store = front(page, 'pages/common/prop-store')
    await tapNext(store.locator('.item-cell', { hasText: '玫瑰' }).getByRole('button', { name: '购买' }))
    await tapNext(page.getByRole('button', { name: '确认购买' }))
  }
  const before = ledgerOf(number).length
  const asked: unknown[] = []
  async function loseAnswer(route: Route) {
    asked.push(await route.fetch())
    await route.abort()
  }
  await page.context().route('**/v1/itemShop/secure/exchange', loseAnswer)
  await follow(page, 'pages/common/prop-store')
  await buy()
  await told(page, '网络波动，恢复后会自动完成')
  await goBack(page)
  await goBack(page)
  await follow(page, 'pages/common/prop-store')
  await buy()
  await told(page, '网络波动，恢复后会自动完成')
  const tries = asked.length
  await page.reload()
  await expect.poll(() => asked.length).toBeGreaterThan(tries)
  await page.context().unrouteAll()
  await told(page, '「玫瑰」购买成功')
  expect([ledgerOf(number).length - before, bought().length]).toEqual([1, 1])

  await follow(page, 'pages/common/prop-store')
  await buy()
  await page.getByText('恭喜获得').waitFor()
  expect([ledgerOf(number).length - before, bought().length]).toEqual([2, 2])

  const { id } = services.world.database.one('select id from userRoles where userId = ?', accountId(number))
  const sample = `${services.address}/share/sample?userRoleId=${id}`
  await page.context().route('**/v1/gift/secure/newGive', loseAnswer, { times: 1 })
  services.world.database.run('update accounts set usableQib = 10, usableStar = 0 where id = ?', accountId(number))
  for (const outcome of ['"success": false', '"success": true']) {
    await openHosted(page, sample)
    await tapNext(hosted(page).getByText('送林黛玉 1 朵玫瑰'))
    await hosted(page).getByText(outcome).waitFor()
    await goBack(page)
  }
  expect(ledgerOf(number).length - before).toBe(3)
})
