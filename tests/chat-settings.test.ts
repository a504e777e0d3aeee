import type { Page } from 'playwright-core'
import sharp from 'sharp'
import { expect, test, vi } from 'vitest'
import { CustomMessageType, FromRoleType } from '@/base/enums'
import { betweenRoles } from '../server/messages/between-roles'
import { userRoleRow } from '../server/roles/user-roles'
import { seededRoleId } from '../server/seed/role-id'
import { useFreshServices } from './use-fresh-services'
import { goBack, goHome, pageInFront, tapNext, told, useBrowser } from './browser'

const { openPhone } = useBrowser()
const services = useFreshServices()
vi.setConfig({ testTimeout: 300_000 }) // on a busy machine a phone takes a minute to store 5,000 messages

const HOME = 'pages/chat/chat-home'
const CHAT = 'pages/chat/chat-c2c'
const SETTINGS = 'pages/chat/chat-c2c-detail'

const openHome = (number: string) => openPhone('', { address: services.address, as: number })

async function openChat(page: Page, name: string) {
  await tapNext(pageInFront(page, HOME).locator('.chat-line h3', { hasText: name }))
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
  await settings.getByRole('textbox', { name: '修改备注' }).fill('颦儿')
  await settings.getByRole('button', { name: '确定' }).click()
  await settings.getByText('林黛玉(颦儿)').waitFor()
  await turnOn('置顶聊天')
  await turnOn('消息免打扰')

  await tapNext(settings.getByText('设置当前聊天背景'))
  const chooser = monkey.waitForEvent('filechooser')
  await settings.getByText('从手机相册选择').click()
  await (await chooser).setFiles({ name: 'sky.png', mimeType: 'image/png', buffer: picture })
  await told(monkey, '设置聊天背景成功')
  await goBack(monkey)
  await pageInFront(monkey, CHAT).locator('img.chat-background').waitFor()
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
    await expect.poll(() => nextSettings.getByRole('switch', { name }).getAttribute('aria-checked')).toBe('true')

  await tapNext(nextSettings.getByText('清空聊天记录'))
  await nextSettings.getByRole('button', { name: '确定删除' }).click()
  await told(next, '聊天记录已清空')
  await tapNext(nextSettings.getByRole('switch', { name: '屏蔽此人' }))
  await nextSettings.getByRole('button', { name: '确定' }).click()
  await told(next, '设置屏蔽此人成功')
  await goBack(next)
  const chat = pageInFront(next, CHAT)
  await chat.getByText('已屏蔽', { exact: true }).waitFor()
  await chat.getByText('还没有消息').waitFor()
  await chat.getByText('花谢花飞，也要有人写下来。').waitFor()
  await next.setViewportSize({ width: 390, height: 440 }) // as little as a keyboard leaves
  expect(await chat.locator('.chat-list').evaluate(list => list.scrollHeight - list.clientHeight)).toBe(0)
  await goBack(next)
  await pageInFront(next, HOME).waitFor()
  await expect.poll(() => pageInFront(next, HOME).getByText('颦儿').count()).toBe(0)
})

const MANY = 5000

/** One message a minute, up to now. */
function talkForDays() {
  const { database, messaging } = services.world
  const [hades, persephone] = ['11/hades', '12/persephone'].map(name => userRoleRow(database, seededRoleId(name))!)
  const kind = { imMsgZovType: CustomMessageType.C2C_MESSAGE, fromRoleType: FromRoleType.SKIN_ON, extra: '{}' }
  const customData = { ...kind, ...betweenRoles(persephone!, hades!) }
  const since = database.one<{ last: number }>('select ifnull(max(position), 0) as last from chatMessages')!.last
  for (let number = 1; number <= MANY; number++) {
    messaging.sendAs(persephone!.userId, { userID: hades!.userId, text: `第${number}句_100%真`, customData })
  }
  database.run('update chatMessages set time = time - 60 * (? - position + ?) where position > ?', MANY, since, since)
}

test('a word leads to its message among 5,000, and on from there; so does a day; ten become a picture', async () => {
  const page = await openHome('13800000011')
  // A phone gets whole what it has missed; one that is new to the account begins with the newest messages.
  services.world.messaging.cut()
  talkForDays()
  await pageInFront(page, HOME).getByLabel('搜索').click()
  const search = pageInFront(page, 'pages/chat/chat-search')
  const hit = search.locator('.found-row')
  const find = async (keyword: string) => {
    await search.getByRole('searchbox').fill('')
    await search.getByRole('searchbox').fill(keyword)
    return hit
      .first()
      .waitFor({ timeout: 2000 })
      .then(
        () => hit.count(),
        () => 0,
      )
  }
  await expect.poll(() => find('第1句_'), { timeout: 90_000 }).toBe(1) // it comes last
  await expect.poll(() => find('2500句_100%')).toBe(1)
  await hit.click()

  const chat = pageInFront(page, CHAT)
  await chat.locator('.found', { hasText: '第2500句' }).waitFor()
  const scrollUntil = async (text: string, distance: number) => {
    await chat.locator('.chat-list').hover()
    await expect
      .poll(async () => {
        await page.mouse.wheel(0, distance)
        return chat.locator('article', { hasText: text }).count()
      })
      .toBe(1)
  }
  await scrollUntil('第2440句', -900)
  await scrollUntil('第2560句', 900)

  await goHome(page)
  const settings = await openSettings(page, '珀耳塞福涅')
  await tapNext(settings.getByText('前往查找'))
  const keyword = pageInFront(page, 'pages/chat/chat-c2c-search-by-keyword')
  const field = keyword.getByRole('searchbox')
  await expect.poll(() => field.evaluate(field => field === document.activeElement)).toBe(true)
  await page.keyboard.type('不对')
  await keyword.getByLabel('清空').tap()
  expect(await field.inputValue()).toBe('')
  await field.fill('%真')
  await keyword.getByText(`第${MANY}句`).waitFor()
  await tapNext(keyword.getByText('日期'))
  const calendar = pageInFront(page, 'pages/chat/chat-c2c-search-by-date')
  await tapNext(calendar.locator('button:enabled').nth(-2))
  await chat.locator('.found').waitFor()
  await goHome(page)
  await openChat(page, '珀耳塞福涅')
  await chat.getByPlaceholder('当前身份').click()
  await chat.getByLabel('更多').last().click()
  await tapNext(chat.getByText('消息生图'))
  const selection = pageInFront(page, 'pages/chat/chat-message-select')
  for (let place = 1; place <= 10; place++) await selection.getByRole('checkbox').nth(-place).click()
  await selection.getByText('已选 10 条消息').waitFor()
  const [saved] = await Promise.all([
    page.waitForEvent('download'),
    chat.getByText('去发帖').click(), // it shows for a moment only
    selection.getByText('保存图片').click(),
  ])
  const { width, height } = await sharp(await saved.path()).metadata()
  expect([width, Math.round(height! / width!)]).toEqual([1500, 2])
  const composer = pageInFront(page, 'pages/star/star-publish')
  await composer.getByRole('button', { name: '查看图片' }).waitFor()
  await composer.locator('textarea').fill('我们说过的话')
  await tapNext(composer.getByRole('button', { name: '发布', exact: true }))
  await composer.waitFor({ state: 'detached' })
})
