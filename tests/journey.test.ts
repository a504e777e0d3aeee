import type { Page } from 'playwright-core'
import { test } from 'vitest'
import { goBack, goHome, openChats, pageInFront, signIn, skipOpening, tapNext, useBrowser } from './browser'
import { useFreshServices } from './use-fresh-services'

const { openPhone } = useBrowser()
const services = useFreshServices()

const HOME = 'pages/chat/chat-home'
const CHAT = 'pages/chat/chat-c2c'

/** A new account on a new phone, which plays its first role. */
async function arrive(phone: string, role: string) {
  const page = await openPhone('', { address: services.address })
  await signIn(page, phone)
  await skipOpening(page)
  const chooser = pageInFront(page, 'pages/role/role-choose-horizontal-division')
  await chooser.getByRole('search').first().click()
  await chooser.locator('.role-search').getByRole('searchbox').fill(role)
  await chooser.locator('.role-search').getByRole('button', { name: '选择' }).first().click()
  await openChats(page)
  return page
}

async function askForFriendship(page: Page, role: string) {
  await pageInFront(page, HOME).getByRole('button', { name: '添加' }).click()
  await page.getByText('加好友/群').click()
  const search = pageInFront(page, 'pages/kuolie/kuolie-search')
  await search.getByPlaceholder('输入角色姓名/角色ID').fill(role)
  await search.getByText('搜索好友').click()
  const found = pageInFront(page, 'pages/kuolie/kuolie-search-user-list')
  await tapNext(found.getByText('+好友'))
  await tapNext(pageInFront(page, 'pages/kuolie/kuolie-add-friend').getByText('发送申请'))
  await found.waitFor() // it has gone out
}

const isRead = (page: Page, text: string) => pageInFront(page, CHAT).locator('article', { hasText: text }).waitFor()

async function say(page: Page, text: string) {
  const chat = pageInFront(page, CHAT)
  await chat.getByPlaceholder('当前身份').fill(text)
  await chat.getByText('发送', { exact: true }).tap()
}

test('two strangers take a role each, find each other, become friends and talk; all of it stays', async () => {
  const [thunder, fire] = await Promise.all([arrive('13900000101', '雷震子'), arrive('13900000102', '红孩儿')])
  await askForFriendship(thunder, '红孩儿')

  const lastRow = pageInFront(fire, HOME).getByText('云栖小报')
  await lastRow.waitFor()
  await fire.reload()
  await fire.getByRole('button', { name: '新的朋友' }).click()
  await tapNext(fire.getByText('接受', { exact: true }))
  await fire.getByText('已通过').waitFor()
  await goBack(fire)
  const friend = pageInFront(fire, HOME).getByText('雷震子', { exact: true })
  await friend.waitFor()
  await lastRow.waitFor() // the new row pushed it down, not out
  await tapNext(friend)
  await say(fire, '你那对翅膀，借我烤一烤？')

  await goHome(thunder)
  await tapNext(pageInFront(thunder, HOME).getByText('你那对翅膀，借我烤一烤？'))
  await say(thunder, '你先把火灭了再说')
  await isRead(fire, '你先把火灭了再说')

  await Promise.all([thunder.reload(), fire.reload()])
  for (const page of [thunder, fire]) {
    await isRead(page, '你那对翅膀，借我烤一烤？')
    await isRead(page, '你先把火灭了再说')
  }
})
