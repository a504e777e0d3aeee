import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { seededRoleId } from '../server/seed/role-id'
import { logIn, pageInFront as front, stopClock, tapNext, useBrowser } from './browser'
import { talkOn } from './talking'
import { useFreshServices } from './use-fresh-services'

const { openPhone: openPhoneAt } = useBrowser()
const services = useFreshServices()
const openPhone = (prepare?: (page: Page) => Promise<unknown>) =>
  openPhoneAt('', { address: services.address, prepare })

const TAB = 'pages/kuolie/kuolie-explore'
const MATCH = 'pages/kuolie/kuolie-match'
const CARD = 'pages/role/role-card'
const CHAT = 'pages/chat/chat-c2c'
const PICK = /randomOneByTag/

async function openTab(page: Page) {
  await page.locator('.tab-bar').getByText('探索').click()
  await front(page, TAB).getByText('热门话题').waitFor()
}

test('a match leads from the explore tab to a card, to first words, and to a chat on the other phone', async () => {
  const [asker, asked] = await Promise.all([openPhone(), openPhone()])
  await Promise.all([logIn(asker, '13800000008'), logIn(asked, '13800000012')])

  // Who is there now comes first.
  await openTab(asker)
  await front(asker, TAB).getByText('扩列匹配').click()
  const card = front(asker, CARD)
  await card.getByText('匹配度').waitFor()
  await card.getByText('换一换（9/10）').waitFor()
  expect(await card.locator('.business-card li').allInnerTexts()).toContain('双人戏')
  await card.getByText('感兴趣').click()

  const talk = talkOn(asker, CHAT)
  await expect.poll(() => talk.field.inputValue()).not.toBe('')
  const words = await talk.field.inputValue()
  await talk.chat.getByText('发送', { exact: true }).tap()
  await talk.rows.getByText(words).waitFor()

  await asked.getByRole('button', { name: '新的朋友' }).click()
  await asked.getByRole('tab', { name: '打招呼消息' }).click()
  await tapNext(asked.locator('.greeting-list').getByText(words))
  const answer = talkOn(asked, CHAT)
  await answer.rows.getByText(words).waitFor()
  await answer.say('来得正好')
  await talk.rows.getByText('来得正好').waitFor()

  // Whoever has been greeted is not greeted again: only another match is left.
  await asker.goBack()
  await card.getByText('换一换（9/10）').waitFor()
  expect(await card.getByText('感兴趣').count()).toBe(0)
  await asker.goBack()
  await front(asker, TAB).waitFor()
})

test('a match whose answer was lost is found again, one that is left comes to nothing, and the tenth is the last', async () => {
  const page = await openPhone(phone => phone.clock.install())
  await logIn(page, '13800000010')
  await openTab(page)
  const match = front(page, MATCH)
  const search = () => tapNext(front(page, TAB).getByText('扩列匹配'))

  await page.route(PICK, route => route.fetch().then(() => route.abort()), { times: 1 })
  await search()
  await match.getByText('网络开小差了').waitFor()
  await match.getByText('再找一次').click()
  await front(page, CARD).getByText('换一换（9/10）').waitFor()
  await page.goBack()

  let answer = () => {}
  await page.route(PICK, route => new Promise<void>(held => (answer = held)).then(() => route.continue()), { times: 1 })
  const asked = page.waitForRequest(PICK)
  await search()
  await asked
  await page.goBack()
  await front(page, TAB).waitFor()
  const answered = page.waitForResponse(PICK)
  answer()
  await answered
  await stopClock(page)
  await page.clock.runFor(10_000)
  await page.clock.resume()
  expect(await front(page, TAB).count()).toBe(1)

  const [userRoleId, matchedRoleId] = ['10/cheshire-cat', '01/lamp-keeper'].map(seededRoleId)
  for (let spent = 2; spent < 10; spent++) {
    services.world.database.insert('randomMatches', { userRoleId, matchedRoleId, matchedAt: Date.now() })
  }
  await search()
  await page.getByText('今日扩列匹配次数用完啦').waitFor()
  expect(await front(page, TAB).count()).toBe(1)
})
