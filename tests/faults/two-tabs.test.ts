import type { Page, Route } from 'playwright-core'
import { expect, test } from 'vitest'
import type {} from '../../src/host/stand-in'
import { letPass, logIn, openChats, pageInFront, tapNext, told } from '../browser'
import { useWorld } from './kit'

const { newPhone } = useWorld()

/** The list shows its first rows before it has the store, a conversation only what it finds there. */
async function readChat(page: Page) {
  await pageInFront(page, 'pages/chat/chat-home').getByRole('heading', { name: '约翰·华生' }).click()
  await pageInFront(page, 'pages/chat/chat-c2c').getByText('琴声停了一下').waitFor()
}
const leftNote = (page: Page) => page.getByText('已在另一个窗口打开')

/** What the back end is asked, not the scripts of the pages. */
const GROUPS = /^(?!.*\/assets\/).*group/i

const DOCUMENT = /:\d+\/$/

/** The group list is on its way for as long as the test wants: a sync waits for it, and then writes. */
async function holdGroups(page: Page) {
  let held: Route[] | undefined = []
  await page.route(GROUPS, route => (held ? void held.push(route) : route.continue()))
  return {
    areAsked: () => expect.poll(() => held!.length).toBeGreaterThan(0),
    async answer() {
      const waiting = held!
      held = undefined
      await Promise.all([page.waitForResponse(GROUPS), ...waiting.map(route => route.continue())])
    },
  }
}

test('the newest tab has the messages at once, whatever the older one was about to store', async () => {
  const phone = newPhone()
  const older = await phone.open('#/pages/common/login?force=1')
  await logIn(older, '13800000001')
  const groups = await holdGroups(older)
  await older.reload()
  await groups.areAsked()

  const newer = await phone.openTab()
  await leftNote(older).waitFor()
  await groups.answer()
  await newer.reload()
  await openChats(newer)
  await readChat(newer)
  const composer = (page: Page) => pageInFront(page, 'pages/chat/chat-c2c').locator('textarea')
  await composer(newer).fill('还没说完')
  await letPass(newer, 1200) // the last second may be lost

  // Its own login may have ended meanwhile.
  await older.route(/\/v1\//, route => route.fulfill({ json: { code: 1003, message: '请先登录' } }), { times: 1 })
  await older.evaluate(() => window.standIn!.foreground())
  await pageInFront(older, 'pages/common/login').waitFor()

  await older.route(DOCUMENT, route => route.abort())
  await older.getByText('在此使用').click()
  await told(older, '无法连接网络')
  await older.unroute(DOCUMENT)
  await tapNext(older.getByText('在此使用'))
  await pageInFront(older, 'pages/chat/chat-home').waitFor() // where it was
  await readChat(older)
  await expect.poll(() => composer(older).inputValue()).toBe('还没说完')
  await leftNote(newer).waitFor()
})
