import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startFreshServices, type Services } from './fresh-services'
import { goHome, logIn, pageInFront, tapNext, useBrowser } from './browser'

const { openPhone } = useBrowser()
let services: Services
beforeAll(async () => {
  services = await startFreshServices()
})
afterAll(() => services.close())

const HOME = 'pages/chat/chat-home'
const CHAT = 'pages/chat/chat-c2c'
const SETTINGS = 'pages/chat/chat-c2c-detail'

async function openHome(number: string) {
  const page = await openPhone('', { address: services.address })
  await logIn(page, number)
  return page
}

async function openChat(page: Page, name: string) {
  await pageInFront(page, HOME).locator('.chat-line h3', { hasText: name }).click()
  const chat = pageInFront(page, CHAT)
  await chat.getByPlaceholder('当前身份').waitFor()
  return chat
}

async function openSettings(page: Page, name: string) {
  const chat = await openChat(page, name)
  await chat.getByLabel('更多').first().click()
  const settings = pageInFront(page, SETTINGS)
  await settings.getByText('设为特别关心好友').waitFor()
  return settings
}

async function say(page: Page, text: string) {
  const chat = pageInFront(page, CHAT)
  await chat.getByPlaceholder('当前身份').fill(text)
  await chat.getByText('发送', { exact: true }).tap()
  await chat.locator('article', { hasText: text }).waitFor()
}

const picture = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
)

test('what is set for a chat shows in it and in the list, also on the next phone', async () => {
  const [monkey, poet] = await Promise.all([openHome('13800000001'), openHome('13800000002')])
  const settings = await openSettings(monkey, '林黛玉')
  const turnOn = async (name: string) => {
    await tapNext(settings.getByRole('switch', { name }))
    await expect.poll(() => settings.getByRole('switch', { name }).getAttribute('aria-checked')).toBe('true')
  }

  await tapNext(settings.getByText('备注'))
  await settings.getByLabel('修改备注').fill('颦儿')
  await settings.getByRole('button', { name: '确定' }).click()
  await settings.getByText('林黛玉(颦儿)').waitFor()
  await turnOn('置顶聊天')
  await turnOn('消息免打扰')

  await tapNext(settings.getByText('设置当前聊天背景'))
  const chooser = monkey.waitForEvent('filechooser')
  await settings.getByText('从手机相册选择').click()
  await (await chooser).setFiles({ name: 'sky.png', mimeType: 'image/png', buffer: picture })
  await monkey.getByText('设置聊天背景成功').waitFor()
  await monkey.goBack()
  await pageInFront(monkey, CHAT).locator('img.background').waitFor()
  await goHome(monkey)

  await openChat(poet, '孙悟空')
  await say(poet, '别来无恙')
  const seen = (page: Page) => pageInFront(page, HOME).locator('.chat-line.top', { hasText: '林黛玉(颦儿)' })
  await seen(monkey).getByText('别来无恙').waitFor()
  await seen(monkey).locator('.unread-badge.muted').waitFor()

  // The next phone of the account signs the first one out.
  const next = await openHome('13800000001')
  await seen(next).getByText('别来无恙').waitFor()
  await seen(next).locator('.unread-badge.muted').waitFor()
  const nextSettings = await openSettings(next, '颦儿')
  for (const name of ['置顶聊天', '消息免打扰'])
    expect(await nextSettings.getByRole('switch', { name }).getAttribute('aria-checked')).toBe('true')

  await tapNext(nextSettings.getByText('清空聊天记录'))
  await nextSettings.getByRole('button', { name: '确定删除' }).click()
  await next.getByText('聊天记录已清空').waitFor()
  await tapNext(nextSettings.getByRole('switch', { name: '屏蔽此人' }))
  await nextSettings.getByRole('button', { name: '确定' }).click()
  await next.getByText('设置屏蔽此人成功').waitFor()
  await next.goBack()
  const chat = pageInFront(next, CHAT)
  await chat.getByText('已屏蔽', { exact: true }).waitFor()
  await chat.getByText('还没有消息').waitFor()
  await next.goBack()
  await pageInFront(next, HOME).waitFor()
  expect(await pageInFront(next, HOME).getByText('颦儿').count()).toBe(0)
})
