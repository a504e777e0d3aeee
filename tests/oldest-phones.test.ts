import { readdirSync, readFileSync } from 'node:fs'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { LOCAL_APP } from '../server/local-build.mjs'
import { logIn, pageInFront, useBrowser } from './browser'
import { startFreshServices, type Services } from './fresh-services'

const { openPhone } = useBrowser()
let services: Services
beforeAll(async () => {
  services = await startFreshServices()
})
afterAll(() => services?.close())

/** What iOS 16.4 or web view 109 lacks, and `src/host/older-phones.ts` does not bring. */
const NEWER = [
  /\b(Promise\.(withResolvers|try)|(Object|Map)\.groupBy|Array\.fromAsync|RegExp\.escape|Iterator\.from)\b/,
  /\.(union|intersection|difference|symmetricDifference|isSubsetOf|isSupersetOf|isDisjointFrom|toWellFormed)\(/,
  /\.(values|keys|entries)\(\)\.(map|filter|some|every|find|reduce|toArray|forEach|take|drop|flatMap)\(/,
  /\b(startViewTransition|showPopover|getOrInsert|getOrInsertComputed)\(/,
  /\b(color-mix|light-dark)\(|@starting-style|@scope|subgrid/,
]

test('the built files ask for nothing that the oldest phones lack', () => {
  const found = readdirSync(`${LOCAL_APP}/assets`)
    .filter(name => /\.(js|css)$/.test(name))
    .flatMap(name => {
      const text = readFileSync(`${LOCAL_APP}/assets/${name}`, 'utf8')
      return NEWER.flatMap(newer => text.match(newer)?.[0] ?? []).map(newer => `${name}: ${newer}`)
    })
  expect(found).toEqual([])
})

test('the app starts and chats on the oldest phones, also where nothing is kept, which it says once', async () => {
  const page = await openPhone('', {
    address: services.address,
    async prepare(page) {
      await page.addInitScript(() => {
        for (const name of ['toReversed', 'toSorted', 'toSpliced']) Reflect.deleteProperty(Array.prototype, name)
        for (const name of ['any', 'timeout']) Reflect.deleteProperty(AbortSignal, name)
        Reflect.deleteProperty(URL, 'canParse')
        Reflect.deleteProperty(Element.prototype, 'checkVisibility')
        Reflect.deleteProperty(StorageManager.prototype, 'getDirectory')
      })
      await page.context().route(/worker-/, async route => {
        const answer = await route.fetch()
        const body = `delete StorageManager.prototype.getDirectory;${await answer.text()}`
        await route.fulfill({ response: answer, body })
      })
    },
  })
  const notice = page.getByText('此浏览器无法保存聊天记录')
  const told = notice.waitFor()
  await logIn(page, '13800000001')
  await told
  await pageInFront(page, 'pages/chat/chat-home').getByText('林黛玉', { exact: true }).click()
  const chat = pageInFront(page, 'pages/chat/chat-c2c')
  const field = chat.getByPlaceholder('当前身份')
  await field.fill('旧手机也能聊')
  await chat.getByText('发送', { exact: true }).tap()
  await field.tap()
  const choosing = page.waitForEvent('filechooser')
  await chat.getByRole('button', { name: '图片' }).tap()
  await (await choosing).setFiles('public/static/common/login-logo.png')
  await chat.locator('article').last().locator('.message-image').waitFor()
  await expect.poll(() => chat.locator('.sending, .failed').count()).toBe(0)

  await page.reload()
  await chat.getByText('旧手机也能聊').waitFor()
  expect(await notice.count()).toBe(0)
})

test('a browser too old for the app is told so', async () => {
  const page = await openPhone('', {
    async prepare(page) {
      await page.addInitScript('delete Object.hasOwn')
      await page.route(/\.js$/, route => route.abort()) // such a browser can't read them
    },
  })
  await page.getByText('系统版本太旧，请升级系统或换一个浏览器').waitFor()
})
