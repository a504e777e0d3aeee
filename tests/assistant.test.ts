import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { HOUR } from '@/base/durations'
import { accountId } from '../server/ids'
import { goBack, pageInFront, tapNext, useBrowser } from './browser'
import { useFreshServices } from './use-fresh-services'

const { openPhone } = useBrowser()
const services = useFreshServices({ assistantRounds: 3 })

const ASSISTANT = 'pages/my/my-ai'

async function openAssistant(phone: string) {
  const page = await openPhone(PLANET, { address: services.address, as: phone })
  await pageInFront(page, 'pages/star/star-home').waitFor()
  await page.goto(`${services.address}/#/${ASSISTANT}`)
  await page.reload()
  const talk = pageInFront(page, ASSISTANT)
  await talk.waitFor()
  return { page, talk, field: talk.getByRole('textbox') }
}

async function ask(field: Locator, question: string) {
  await expect.poll(() => field.isEnabled()).toBe(true)
  await field.fill(question)
  await field.press('Enter')
}
const lastAnswer = (talk: Locator) => talk.locator('.said-row:not(.mine) .bubble').last()

/** Without a network the socket ends too; it comes back with it. */
async function loseNetwork(page: Page) {
  await page.context().setOffline(true)
  services.assistant.cut()
}

test('answers in pieces, goes on after a lost connection, ends with the day’s rounds, and is known on another phone', async () => {
  const { page, talk, field } = await openAssistant('13800000003')
  await talk.getByText('请多关照！').waitFor()
  await expect.poll(() => talk.getByText('剩3轮').count()).toBe(1)

  // So slow that no look comes too late for what is between two pieces.
  const { pace } = services.assistant
  const usual = { ...pace }
  Object.assign(pace, { thinks: 3000, piece: 1000 })
  await ask(field, '什么是星球')
  await talk.getByText('小萤宝正在思考中').waitFor()
  expect(await field.isDisabled()).toBe(true)
  await expect.poll(() => lastAnswer(talk).innerText()).toMatch(/^星球就是/)
  expect(await lastAnswer(talk).innerText()).not.toContain('逛逛')
  Object.assign(pace, usual)
  await expect.poll(() => lastAnswer(talk).innerText(), { timeout: 20_000 }).toMatch(/逛逛。$/)
  await talk.getByText('剩2轮').waitFor()

  await tapNext(talk.getByRole('button', { name: '有帮助' }))
  await expect.poll(() => talk.getByRole('button', { name: '有帮助' }).getAttribute('aria-pressed')).toBe('true')

  pace.piece = 1000
  await ask(field, '怎么创建角色')
  await expect.poll(() => lastAnswer(talk).innerText()).toMatch(/^在“我”/)
  await loseNetwork(page)
  await talk.getByText('连接中').waitFor()
  expect(await lastAnswer(talk).innerText()).not.toContain('登场')
  Object.assign(pace, usual)
  await page.context().setOffline(false)
  await expect.poll(() => lastAnswer(talk).innerText(), { timeout: 20_000 }).toMatch(/登场啦。$/)
  expect(await talk.getByText('怎么创建角色').count()).toBe(1)

  await ask(field, '谢谢')
  await talk.getByText('今天的对话轮数已经用完咯~明天见').waitFor()
  expect(await field.isDisabled()).toBe(true)
  expect(await field.getAttribute('placeholder')).toBe('今日对话轮数已用完')

  const other = await openAssistant('13800000003')
  await other.talk.getByText('不客气').waitFor()
  const told = await other.talk.locator('.said-row.mine').allInnerTexts()
  expect(told.map(text => text.trim())).toEqual(['什么是星球', '怎么创建角色', '谢谢'])
  await other.talk.getByText('请多关照！').waitFor()
})

test('says which question has not arrived, and sends it again', async () => {
  const { page, talk, field } = await openAssistant('13800000002')
  await expect.poll(() => field.isEnabled()).toBe(true)
  await ask(field, '你是谁')
  await lastAnswer(talk).getByText('我是小萤宝，云').waitFor()
  await loseNetwork(page)
  // As if it had been lost on its way.
  services.world.database.run('delete from assistantRounds where userId = ?', accountId('13800000002'))
  await page.context().setOffline(false)
  await talk.getByText('剩3轮').waitFor()
  await tapNext(talk.getByRole('button', { name: '没有送到，点击重发' }))
  await expect.poll(() => lastAnswer(talk).innerText(), { timeout: 20_000 }).toMatch(/试试？$/)
  expect(await talk.getByRole('button', { name: '没有送到，点击重发' }).count()).toBe(0)
})

const PLANET = 'pages/star/star-home'

test('the mascot stays where it was held, and leads by its page to the conversation and back', async () => {
  const page = await openPhone(PLANET, { address: services.address, as: '13800000004' })
  const home = pageInFront(page, PLANET)
  const mascot = home.getByRole('button', { name: '小萤宝', exact: true })
  await mascot.hover()
  await page.mouse.down()
  await home.locator('.held').waitFor()
  await page.mouse.up()
  await tapNext(mascot)
  const hosted = pageInFront(page, 'pages/common/webview').frameLocator('iframe')
  await tapNext(hosted.getByRole('button', { name: '和我聊聊' }))
  await pageInFront(page, ASSISTANT).waitFor()
  await goBack(page)
  await hosted.getByRole('button', { name: '返回' }).click()
  await home.waitFor()
})

test('the mascot gives way to what can be tapped beneath it, also before anything has been touched', async () => {
  const page = await openPhone(PLANET, { address: services.address, as: '13800000006' })
  const like = pageInFront(page, PLANET).getByRole('button', { name: '点赞' }).first()
  const { y } = (await like.boundingBox())!
  await page.evaluate(top => localStorage.setItem('qv_drag_pos', JSON.stringify({ side: 'right', top })), y - 10)
  await page.reload()
  await like.click({ trial: true, position: { x: 30, y: 20 } })
})

/** A phone of a maker whose web view can't show the mascot's page, while the operators have an activity. */
async function installHuawei(page: Page) {
  await page.addInitScript(() => {
    const phone = { brand: 'HUAWEI', offers: () => false, call: async () => {}, listen: () => {} }
    if (window === top) window.phoneShell = phone
  })
  const activity = { bizType: 1, openType: 1, linkUrl: 'pages/kuolie/kuolie-script-list' }
  const [startTime, endTime] = [-1, 1].map(hours => new Date(Date.now() + hours * HOUR).toISOString())
  await page.route('**/v1/sys/init*', async route => {
    const response = await route.fetch()
    const { data, ...reply } = await response.json()
    const bannerList = [...data.bannerList, { ...data.bannerList[0], ...activity, startTime, endTime }]
    await route.fulfill({ response, json: { ...reply, data: { ...data, bannerList } } })
  })
}

test('where the mascot’s page can’t be shown, the activity stands in its place, above the tabs that stick', async () => {
  const page = await openPhone(PLANET, { address: services.address, prepare: installHuawei, as: '13800000005' })
  await pageInFront(page, PLANET).locator('.activity-entry').waitFor()
  await page.locator('.tab-bar').getByText('探索').click()
  const explore = pageInFront(page, 'pages/kuolie/kuolie-explore')
  await explore.getByText('热门话题').waitFor()
  expect(await explore.getByRole('button', { name: '小萤宝', exact: true }).count()).toBe(0)
  await tapNext(explore.locator('.activity-entry'))
  await pageInFront(page, 'pages/kuolie/kuolie-script-list').waitFor()
})
