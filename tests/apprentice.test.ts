/*
 * Plays the bond between master and disciple through the app's pages, from the application to the
 * parting. In each test two phones are signed in to the same services, and what one does has to
 * show on the other. The tests put an item into a bag first, and also read or change the service's
 * database directly where the pages would not do. Within a test the order of steps matters: each
 * one builds on what the earlier ones have stored, and waits for a text, a message or a dialog
 * before going on.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { accountId, recordId } from '../server/ids'
import { addToBag } from '../server/items/bag'
import { seededRoleId } from '../server/seed/role-id'
import { goBack, goHome, holdFinger, pageInFront, tapNext, told, useBrowser, visit } from './browser'
import { useFreshServices } from './use-fresh-services'

const { openPhone } = useBrowser()
const services = useFreshServices()

const APPLY = 'pages/apprentice/apprentice-apply'
const WITNESS = 'pages/apprentice/apprentice-witness'
const HOME = 'pages/role/role-home'

const arrive = (phone: string) => openPhone('', { address: services.address, as: phone })

/**
 * Puts the item straight into the account's bag. The tests call this before the phone opens, so
 * that the app finds it there from the start.
 */
const give = (phone: string) => addToBag(services.world.database, accountId(phone), recordId('item study'), 1, '测试')

/**
 * Goes by way of the master's home page, as a user would. The form it returns is only a locator:
 * it is looked up at the first action, which also waits for the page.
 */
async function apply(page: Page, master: string) {
  await tapNext((await visit(page, HOME, `id=${seededRoleId(master)}`)).getByRole('button', { name: '拜TA为师' }))
  return pageInFront(page, APPLY)
}

test('a role asks for a master, is taken, thanks, and leaves again with last words', async () => {
  give('13800000002')
  const [page, other] = await Promise.all([arrive('13800000002'), arrive('13800000001')])
  const form = await apply(page, '01/sun-wukong')
  await form.getByRole('heading', { name: '书斋' }).waitFor()
  await tapNext(form.getByRole('button', { name: '拜师宣言' }))
  const words = page.getByRole('textbox', { name: '拜师宣言' })
  // A blank must count as no words at all. The box stays open after the refusal, so the same
  // locator can be filled again.
  await words.fill(' ')
  await tapNext(page.getByRole('button', { name: '确定' }))
  await told(page, '拜师宣言不能为空')
  await words.fill('大圣，教我翻筋斗！')
  await tapNext(page.getByRole('button', { name: '确定' }))
  await tapNext(form.getByRole('button', { name: '发送申请' }))
  const banner = other.getByRole('alertdialog', { name: '拜师申请' }) // which passes by itself
  await banner.getByText('林黛玉').waitFor()
  await tapNext(banner.getByRole('button', { name: '查看详情' }))
  await pageInFront(page, HOME).waitFor()
  await other.getByText('大圣，教我翻筋斗！').waitFor()
  await tapNext(other.getByRole('button', { name: '欣然收徒' }))
  await other.getByText('从今天起，你就是我徒弟了').waitFor()
  await tapNext(other.getByRole('button', { name: '关闭' }))

  const home = await visit(page, HOME, `id=${seededRoleId('01/sun-wukong')}`)
  await home.getByRole('button', { name: '谢师送礼' }).scrollIntoViewIfNeeded()
  await tapNext(home.getByRole('button', { name: '师徒见证' }))
  const witness = pageInFront(page, WITNESS)
  // Found anew at each use, so this one locator serves before the gift, after it, and after coming
  // back from the detail page.
  const own = witness.locator('.apprentice-witness-item').filter({ hasText: '林黛玉' })
  // A new bond starts at 10; the gift below has to move it.
  await own.getByText('守护值：10').waitFor()
  await tapNext(witness.getByRole('button', { name: '谢师' }))
  const panel = page.getByRole('dialog')
  await tapNext(panel.getByRole('button', { name: /玫瑰/ }))
  await tapNext(panel.getByRole('button', { name: /赠送/ }))
  await told(page, '赠送成功！')
  // The new value may arrive after the message, hence the polling. Only the change is checked, not
  // the amount that the gift is worth.
  await expect.poll(() => own.getByText('守护值').textContent()).not.toBe('守护值：10')
  await tapNext(witness.locator('.master-head h2'))
  const detail = pageInFront(page, 'pages/apprentice/apprentice-detail')
  await detail.getByText('大弟子').waitFor()
  await tapNext(detail.getByRole('tab', { name: '收礼记录' }))
  await tapNext(detail.getByRole('tab', { name: '名师流水' }))
  await goBack(page)

  await holdFinger(own)
  await tapNext(own.getByRole('button', { name: '退出师门' }))
  const release = pageInFront(page, 'pages/apprentice/apprentice-release')
  // Sent without last words first, which must be refused.
  await tapNext(release.getByRole('button', { name: '退出师门' }))
  await told(page, '请输入最后说的话！')
  await release.getByLabel('最后的话').fill('筋斗没学会，桃子管够。')
  await tapNext(release.getByRole('button', { name: '退出师门' }))
  await page.getByText('60天内如果徒弟重新拜同一位师父').waitFor()
  // Without `exact`, a button whose name merely contains these characters would match too.
  await page.getByRole('dialog').getByRole('button', { name: '确定', exact: true }).click()
  await told(page, '退出成功')
  await pageInFront(page, HOME).waitFor()
  await goHome(other)
  // The words may stand in several places, and without `first` Playwright refuses a locator that
  // matches more than one element.
  await other.getByText('筋斗没学会，桃子管够。').first().waitFor()
  // Leaving does not remove the bond at once: the master still sees a countdown.
  const left = await visit(other, WITNESS, `id=${seededRoleId('01/sun-wukong')}`)
  await left.getByText('退出师门倒计时').waitFor()
})

test('a master expels a disciple; one who has left by itself comes back and finds its worth', async () => {
  const master = seededRoleId('03/tang-sanzang')
  const monkey = seededRoleId('01/sun-wukong')
  const { database } = services.world
  give('13800000001')
  const [page, other] = await Promise.all([arrive('13800000001'), arrive('13800000003')])

  const disciples = await visit(other, WITNESS, `id=${master}`)
  const expelled = disciples.locator('.apprentice-witness-item').filter({ hasText: '猪八戒' })
  await holdFinger(expelled)
  await tapNext(expelled.getByRole('button', { name: '逐出师门' }))
  const release = pageInFront(other, 'pages/apprentice/apprentice-release')
  await release.getByLabel('最后的话').fill('八戒，你先回高老庄吧。')
  await tapNext(release.getByRole('button', { name: '逐出师门' }))
  await other.getByRole('dialog').getByRole('button', { name: '确定', exact: true }).click()
  await told(other, '逐出成功')

  // Read before the disciple applies again, as the base of the sum at the end.
  const { guardValue } = database.one('select guardValue from apprenticeships where discipleId = ?', monkey)
  // Ends the bond in the database instead of going through the release page, which the first test
  // covers. This is another disciple than the one just expelled.
  database.run('update apprenticeships set endedAt = ?, endedBy = 1 where discipleId = ?', Date.now(), monkey)
  const witness = await visit(page, WITNESS, `id=${master}`)
  await tapNext(witness.getByRole('button', { name: '拜师恢复' }))
  const shop = page.getByRole('dialog')
  await tapNext(shop.getByRole('tab', { name: '背包' }))
  await tapNext(shop.getByText('书斋'))
  await tapNext(shop.getByRole('button', { name: '赠送' }))
  await tapNext(pageInFront(page, APPLY).getByRole('button', { name: '发送申请' }))
  await tapNext(other.getByRole('alertdialog', { name: '拜师申请' }).getByRole('button', { name: '查看详情' }))
  await tapNext(other.getByRole('button', { name: '欣然收徒' }))
  await other.getByText('从今天起，你就是我徒弟了').waitFor()
  const again = await visit(page, 'pages/apprentice/apprentice-detail', `masterId=${master}`)
  // The old worth is kept and the 10 of a new bond is added: from 50 it would go to 60.
  await again.getByText(`守护值：${guardValue + 10}`).waitFor()
})

test('an application goes out though the app was killed between the answer and the message', async () => {
  give('13800000008')
  const [page, other] = await Promise.all([arrive('13800000008'), arrive('13800000005')])
  const form = await apply(page, '05/lamp-keeper')
  let answered = () => {}
  // The executor runs at once, so `answered` is the real resolver before a request can reach the
  // handler below.
  const hasAnswered = new Promise<void>(resolve => (answered = resolve))
  // `fetch` lets the service handle the application, but the route is never fulfilled, so the
  // app's own request stays open. That is the moment at which the app is killed.
  await page.route(/masterDisciple\/apply\/secure\/apply$/, async route => {
    await route.fetch()
    answered() // the app never hears of it
  })
  await tapNext(form.getByRole('button', { name: '发送申请' }))
  await hasAnswered
  // Taken away before the reload, or the restarted app would be cut off from its answers as well.
  await page.unroute(/masterDisciple\/apply\/secure\/apply$/)
  // The banner passes by itself, and may have done so when the page has loaded.
  await Promise.all([other.getByRole('alertdialog', { name: '拜师申请' }).getByText('陆小满').waitFor(), page.reload()])
  // The banner shows that the message went out. Exactly one row shows that the restart did not
  // apply a second time.
  expect(
    services.world.database.all(
      'select id from apprenticeApplications where discipleId = ?',
      seededRoleId('08/star-smith'),
    ),
  ).toHaveLength(1)
})
