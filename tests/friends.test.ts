import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { logIn, useBrowser } from './browser'

const { openPhone } = useBrowser()

const front = (page: Page, route: string) => page.locator(`[data-route="${route}"]:not([inert])`)

async function open(page: Page, route: string) {
  await page.evaluate(to => void (location.hash = to), `#/${route}`)
  await front(page, route).waitFor()
  return front(page, route)
}

test('one finds another by the number and asks with a wording; ignored once, accepted the next time', async () => {
  const [asker, asked] = await Promise.all([openPhone(), openPhone()])
  await Promise.all([logIn(asker, '13800000009'), logIn(asked, '13800000010')])

  async function find(keyword: string) {
    const searchPage = await open(asker, 'pages/kuolie/kuolie-search')
    await searchPage.getByPlaceholder('输入角色姓名/角色ID').fill(keyword)
    await searchPage.getByText('搜索好友').click()
    const rows = front(asker, 'pages/kuolie/kuolie-search-user-list').locator('.role-row')
    await rows.first().waitFor()
    expect(await rows.count()).toBe(1)
    return rows
  }
  const pid = (await (await find('柴郡猫')).locator('.c-pid').innerText()).trim()

  async function ask(wording: string) {
    await (await find(pid)).getByText('+好友').click()
    const writing = front(asker, 'pages/kuolie/kuolie-add-friend')
    await writing.getByPlaceholder('添加好友的理由').fill(wording)
    await writing.getByText('发送申请').click()
    await front(asker, 'pages/kuolie/kuolie-search-user-list').waitFor()
  }

  const list = await open(asked, 'pages/chat/chat-aggregate-new-friends')
  const rowOf = (wording: string) => list.locator('.friend-request-row', { hasText: wording })
  await ask('在吗')
  await asked.route(/zovFriendIgnore/, route => route.abort())
  await rowOf('在吗').getByText('忽略').click()
  await rowOf('在吗').getByText('接受').waitFor() // nothing was ignored
  await asked.unroute(/zovFriendIgnore/)
  await asked.waitForTimeout(500)
  await rowOf('在吗').getByText('忽略').click()
  await rowOf('在吗').getByText('已忽略').waitFor()

  const wording = '茶会还缺人吗？a=1&b=#'
  await ask(wording)
  await rowOf(wording).click()
  const answer = front(asked, 'pages/kuolie/kuolie-add-friend')
  expect(await answer.getByPlaceholder('添加好友的理由').inputValue()).toBe(wording)
  await answer.getByText('通过验证').click()
  await rowOf(wording).getByText('已通过').waitFor()
  await (await find(pid)).getByText('发消息').waitFor()
})
