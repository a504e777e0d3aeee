import type { Route } from 'playwright-core'
import { expect, test } from 'vitest'
import { seededRoleId } from '../server/seed/role-id'
import { count } from '../server/tasks/progress'
import { goBack, pageInFront, tapNext, told, useBrowser, visit } from './browser'
import { talkOn } from './talking'
import { useFreshServices } from './use-fresh-services'

const { openPhone } = useBrowser()
const services = useFreshServices()

const arrive = (phone: string) => openPhone('', { address: services.address, as: phone })

test('a line wins a badge, which is announced once, hung on a wall that its player buys, and seen by a friend', async () => {
  const player = seededRoleId('04/zhu-bajie')
  for (let line = 1; line < 20; line++) count(services.world, player, 'talk')
  // By night there is another badge to win.
  count(services.world, player, 'nightTalk', '')
  const { database } = services.world
  database.run('update ownedBadges set isAnnounced = 1')
  const setPurse = (qib: number) =>
    database.run(
      'update accounts set usableQib = ?, usableStar = 0 where id = (select userId from userRoles where id = ?)',
      qib,
      player,
    )
  setPurse(0)
  const [page, friend] = await Promise.all([arrive('13800000004'), arrive('13800000001')])

  await pageInFront(page, 'pages/chat/chat-home').getByText('孙悟空').first().click()
  const talk = talkOn(page, 'pages/chat/chat-c2c')
  await talk.say('师兄，等等我！')
  await talk.hasSent('师兄，等等我！')
  await goBack(page)
  await page.locator('.tab-bar').getByText('我', { exact: true }).click()
  const home = pageInFront(page, 'pages/my/my-home')
  await home
    .getByRole('button', { name: '我的徽章' })
    .filter({ has: page.getByLabel('有新内容') })
    .click()
  const badges = pageInFront(page, 'pages/my/my-badge')
  const news = page.getByRole('dialog').filter({ hasText: '恭喜获得新徽章' })
  await news.getByText('初次登台').click() // not a tap beside it
  await news.getByAltText('点击屏幕关闭').click()
  await news.waitFor({ state: 'hidden' })
  await badges.getByRole('button', { name: '初次登台' }).getByLabel('新获得').waitFor()
  await tapNext(badges.getByRole('button', { name: '入戏三分' }))
  const chain = page.getByRole('dialog', { name: '徽章系列' })
  await chain.getByText('20/300').waitFor()
  await goBack(page)
  await chain.waitFor({ state: 'hidden' })
  await expect.poll(() => badges.getByLabel('新获得').count()).toBe(0)

  await tapNext(badges.getByRole('button', { name: '徽章墙管理' }))
  const wall = pageInFront(page, 'pages/my/my-badge-wall')
  await wall.getByRole('button', { name: '空位3' }).click()
  await wall.getByRole('button', { name: '初次登台' }).click()
  await wall.getByRole('button', { name: '保存' }).click()
  await told(page, '保存成功')

  // Cleared, but nobody hears of it.
  const decorate = async (route: Route) => {
    await route.fetch()
    await route.abort()
  }
  await page.context().route('**/v1/badge/secure/decorateWall', decorate, { times: 1 })
  await tapNext(wall.getByRole('button', { name: '清空墙面' }))
  await wall.getByRole('button', { name: '空位3' }).click()
  await wall.getByRole('button', { name: '初次登台' }).click()
  await tapNext(wall.getByRole('button', { name: '保存' }))
  await expect.poll(() => wall.getByRole('button', { name: '初次登台' }).count()).toBe(2) // on the wall, and below it

  setPurse(300) // which the phone doesn't know yet
  await wall.getByRole('tab', { name: '墙面兑换' }).click()
  const velvet = wall.getByRole('listitem').filter({ has: page.getByRole('heading', { name: '丝绒宝匣' }) })
  await page.context().route('**/v1/badge/secure/buyWall', route => route.abort(), { times: 1 })
  await tapNext(velvet.getByRole('button', { name: '购买' }))
  await page.getByRole('dialog').filter({ hasText: '是否花费300云栖币' }).getByRole('button', { name: '确定' }).click()
  await told(page, '购买成功') // once the network was back
  await tapNext(velvet.getByRole('button', { name: '使用' }))
  await told(page, '使用成功')
  await wall.getByRole('button', { name: '空位9' }).waitFor()
  await expect.poll(() => wall.getByRole('button', { name: '初次登台' }).count()).toBe(2) // on the wall, and below it

  // It has been announced.
  await goBack(page)
  await badges.getByText('收集进度').waitFor()
  await page.waitForLoadState('networkidle')
  expect(await news.count()).toBe(0)

  const visited = await visit(friend, 'pages/role/role-home', `id=${player}`)
  await visited.getByText('TA的徽章墙').scrollIntoViewIfNeeded()
  await visited.locator('.c-badge-wall').getByAltText('初次登台').waitFor()
  expect(await visited.locator('.c-badge-wall .ground').getAttribute('src')).toContain('honeycomb-a')
})

test('what a role has achieved is claimed one by one or all at once', async () => {
  const player = seededRoleId('06/ferry-man')
  for (const merit of ['talk', 'post', 'wear'] as const) count(services.world, player, merit)
  const page = await arrive('13800000006')
  const achievements = await visit(page, 'pages/my/my-achievement')
  const news = page.getByRole('dialog').filter({ hasText: '恭喜获得' })
  await achievements.getByRole('button', { name: '领取', exact: true }).first().click()
  await news.getByText('x10').waitFor()
  await news.getByAltText('点击屏幕关闭').click()
  await news.waitFor({ state: 'hidden' })
  const coins = achievements.getByRole('heading', { name: '我的成就币' }).locator('+ b')
  await coins.getByText('10').waitFor()
  await tapNext(achievements.getByRole('button', { name: '一键领取' }))
  await news.getByText('x20').waitFor()
  await news.getByAltText('点击屏幕关闭').click()
  await achievements.getByText('一键领取').waitFor({ state: 'hidden' })
  await coins.getByText('30').waitFor()
})
