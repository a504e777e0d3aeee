import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { accountId } from '../server/ids'
import { logIn, pageInFront as front, useBrowser } from './browser'
import { startFreshServices, type Services } from './fresh-services'

const { openPhone } = useBrowser()
let services: Services
beforeAll(async () => {
  services = await startFreshServices()
})
afterAll(() => services.close())

const WALLET = 'pages/my/my-wallet'
const WEB_PAGE = 'pages/common/webview'
const IPHONE = 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_0 like Mac OS X) AppleWebKit/605.1.15 Version/17.0 Mobile/15E148'

const open = (page: Page, address: string) => page.evaluate(hash => void (location.hash = hash), `#/${address}`)
const openHosted = (page: Page, address = `${services.address}/share/spring`) =>
  open(page, `${WEB_PAGE}?url=${encodeURIComponent(address)}`)
const hosted = (page: Page) => page.frameLocator('iframe')

async function signedIn(number: string, userAgent?: string) {
  const page = await openPhone('', { address: services.address, userAgent })
  await logIn(page, number)
  return page
}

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
    open: (page: Page) => open(page, WALLET),
    async pay(page: Page) {
      await page.getByText('¥ 6', { exact: true }).click()
      await page.getByText('立即支付').click()
    },
    missing: '微信客户端未安装，请去应用市场安装微信',
    late: '支付已提交，正在验证中',
    paid: '充值成功',
  },
  "the recharge panel, at Apple's store": {
    userAgent: IPHONE,
    open: (page: Page) => open(page, 'pages/test/gallery?subject=payment'),
    async pay(page: Page) {
      const tier = page.getByText('¥ 6', { exact: true })
      if (!(await tier.isVisible())) await page.locator('[data-sample=购买星钻]').click()
      await tier.click()
    },
    missing: '支付失败，请稍后重试',
    late: '支付已提交，正在验证中',
    paid: '充值成功',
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
    await (buyer.inFrame ? hosted(page) : page).getByText(sentence).waitFor()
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

  await open(page, WALLET)
  const balance = front(page, WALLET).locator('dd').first()
  await expect
    .poll(async () => {
      await page.evaluate(() => window.standIn!.foreground())
      return balance.innerText()
    })
    .toBe('780')
  expect(ledgerOf(number)).toEqual([60, 60, 60])
}

test('however a payment ends, its buyer is told the truth and gets what was paid for, once', async () => {
  await Promise.all(Object.values(buyers).map((buyer, index) => buyOften(buyer, `1380000000${index + 1}`)))
})
