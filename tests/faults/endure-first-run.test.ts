/*
 * Takes a newcomer through the first run of the app, breaking in on each step, and then on to a
 * first friend, message and post. The walk itself is done by arrive, which calls back along the
 * way; the callback cuts the network, kills the app and opens it again. Only when the pages passed
 * and the number of steps are right does talkAndPost go on, on the same phone.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { seededRoleId } from '../../server/seed/role-id'
import { goHome, logIn, pageInFront, putAside, tapNext } from '../browser'
import { useWorld } from './kit'
import { arrive, move, routeOf, stepOf } from './newcomer'

const { service, newPhone, ask } = useWorld()

/**
 * Pages that the walk must have passed, by the service's firstRun setting. Others may come between
 * them, since the test asks only that these are contained, in whatever order.
 */
const ways = {
  play: ['pages/guide/guide-welcome-new', 'pages/role/role-choose-horizontal-division', 'pages/role/role-detail'],
  chat: [
    ...['pages/guide/guide-welcome', 'pages/guide/guide-personal-info', 'pages/role/role-choose'],
    ...['pages/guide/guide-social-card', 'pages/guide/guide-auto-chat'],
  ],
}

/** The gift and the tours of a newcomer come first. */
async function meetChats(page: Page) {
  const tab = page.locator('.tab-bar').getByText('消息')
  // While something covers the tab, the click gives up after 1.5 s and one move is made instead.
  // Then the page in front is looked at again.
  while (!(await pageInFront(page, 'pages/chat/chat-home').count())) {
    await tab.click({ timeout: 1500 }).catch(() => move(page))
  }
}

/** Somebody new finds a friend, says something, and writes a post. */
async function talkAndPost(page: Page) {
  const friend = await newPhone().open()
  await Promise.all([page, friend].map(page => putAside(page)))
  await logIn(friend, '13800000012')
  const [{ pid }] = ask('select pid from userRoles where id = ?', seededRoleId('12/persephone')) as [{ pid: number }]
  await meetChats(page)
  await pageInFront(page, 'pages/chat/chat-home').getByRole('button', { name: '添加' }).click()
  await page.getByText('加好友/群').click()
  const search = pageInFront(page, 'pages/kuolie/kuolie-search')
  await search.getByPlaceholder('输入角色姓名/角色ID').fill(String(pid))
  await search.getByText('搜索好友').click()
  await pageInFront(page, 'pages/kuolie/kuolie-search-user-list').getByText('+好友').click()
  await pageInFront(page, 'pages/kuolie/kuolie-add-friend').getByText('发送申请').click()
  await friend.getByRole('button', { name: '新的朋友' }).click()
  await tapNext(friend.getByText('接受', { exact: true }).first())
  await friend.getByText('已通过').first().waitFor()

  await goHome(page)
  await tapNext(pageInFront(page, 'pages/chat/chat-home').getByText('珀耳塞福涅').first())
  const chat = pageInFront(page, 'pages/chat/chat-c2c')
  await chat.getByPlaceholder('当前身份').fill('我刚刚上岛，请多关照')
  await chat.getByText('发送', { exact: true }).tap()
  await friend.goBack()
  await friend.getByText('我刚刚上岛，请多关照').first().waitFor()

  await goHome(page)
  await tapNext(page.locator('.tab-bar').getByRole('button', { name: '发布' }))
  const composer = pageInFront(page, 'pages/star/star-publish')
  const guide = page.locator('.step-guide')
  await guide.waitFor()
  while (await guide.count()) await guide.click({ timeout: 1000 }).catch(() => {}) // it has just ended
  await composer.locator('textarea').fill('第一条动态')
  await tapNext(composer.getByRole('button', { name: '发布', exact: true }))
  await expect
    .poll(() => ask("select 1 as is_there from posts where content like '%第一条动态%'").length)
    .toBeGreaterThan(0)
}

test.each(['play', 'chat'] as const)(
  'by the %s somebody new comes to a first chat and a first post, whatever is interrupted at every step',
  async firstRun => {
    await service.change({ firstRun })
    const phone = newPhone()
    const met = new Set<string>()
    const passed = await arrive(phone, firstRun === 'play' ? '13900008001' : '13900008002', async () => {
      const step = await stepOf(phone.page).catch(() => '')
      // A step is interrupted at its first meeting alone. Without this the same step would be
      // killed again each time the walk came back to it after the restart.
      if (!step || met.has(step)) return
      met.add(step)
      await phone.page.context().setOffline(true)
      // The move is made without a network, and the kill follows as soon as the network is back,
      // so the app starts again from whatever the failed move left behind.
      await move(phone.page)
      await phone.page.context().setOffline(false)
      await phone.kill()
      await phone.open()
      // The route may be unreadable while the app starts. It then counts as an empty string, which
      // doesn't match, and the poll goes on.
      await expect.poll(() => routeOf(phone.page).catch(() => '')).toMatch(/guide|role|home/)
    })
    expect(passed).toEqual(expect.arrayContaining(ways[firstRun]))
    // At least eleven different steps. Were the steps unreadable, the callback would return early
    // each time and the walk would pass without a single kill.
    expect(met.size).toBeGreaterThan(10)
    await talkAndPost(phone.page)
  },
)
