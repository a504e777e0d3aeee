import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { CustomMessageType, FromRoleType } from '@/base/enums'
import { startFreshServices } from '../tests/fresh-services'
import { betweenRoles } from '../server/messages/between-roles'
import { seededRoleId } from '../server/seed/role-id'
import { userRoleRow } from '../server/roles/user-roles'
import type { World } from '../server/world'
import { launchBrowser, logIn, pageInFront } from '../tests/browser'
import { framesWhileSwiping } from './scrolling'
import { median, report } from './figures'

const MESSAGES = 1000
const ROUNDS = 7
const SLOWER = 4
/** 5 s of swiping. */
const SWIPES = 16
/** Three refreshes of the screen take 50 ms, give or take what the clock is off. */
const LONGEST_FRAME = 51
/** In ms. */
const mostToOpen = (rate: number) => (rate > 1 ? 90 : 40)
const CHAT = 'pages/chat/chat-c2c'
const PEER = '林黛玉'

const story =
  '雨还没有停。昨夜的灯火一直亮到天明，你说过的话，我都记在心里[爱心]。今日若是得闲，便随我去湖边走走，听说那里的荷花已经开了大半，再迟几日就要谢了。'

function writeHistory({ database, messaging }: World) {
  const roles = ['02/lin-daiyu', '01/sun-wukong'].map(name => userRoleRow(database, seededRoleId(name))!)
  for (let index = 0; index < MESSAGES; index++) {
    const [from, to] = index % 3 ? [roles[0]!, roles[1]!] : [roles[1]!, roles[0]!]
    const fromRoleType = index % 17 ? 1 + (index % 2) : FromRoleType.ADD_PLOT
    const customData = {
      ...{ fromRoleType, imMsgZovType: CustomMessageType.C2C_MESSAGE, extra: '{}' },
      ...betweenRoles(from, to),
    }
    messaging.sendAs(from.userId, { userID: to.userId, text: story.slice(0, 3 + ((index * 37) % 70)), customData })
  }
  database.run('update chatMessages set time = time - (select max(position) from chatMessages) * 20 + position * 20')
}

/** From an event on, how long the page takes until a frame with what is waited for is on the screen, and how many frames. */
function watchFor(page: Page, event: 'click', selector: string) {
  return page.evaluate(
    ([event, selector]) => {
      const shown = new Promise<{ time: number; frames: number }>(resolve =>
        addEventListener(
          event!,
          ({ timeStamp }) => {
            const before = new Set(document.querySelectorAll(selector!))
            let frames = 0
            const look = () => {
              frames++
              const isThere = [...document.querySelectorAll(selector!)].some(
                element => !before.has(element) && element.checkVisibility({ visibilityProperty: true }),
              )
              if (!isThere) return requestAnimationFrame(look)
              const painted = new MessageChannel()
              painted.port1.onmessage = () => resolve({ time: performance.now() - timeStamp, frames })
              painted.port2.postMessage('')
            }
            requestAnimationFrame(look)
          },
          { once: true, capture: true },
        ),
      )
      Object.assign(window, { shown })
    },
    [event, selector],
  )
}
const seen = (page: Page) =>
  page.evaluate(() => (window as unknown as { shown: Promise<{ time: number; frames: number }> }).shown)

it(`opens, sends and scrolls in a conversation of ${MESSAGES} messages`, async () => {
  const services = await startFreshServices()
  writeHistory(services.world)
  const browser = await launchBrowser()
  try {
    // One point for each px: without a graphics processor the drawing of more would be all that is measured.
    const context = await browser.newContext({ viewport: { width: 390, height: 844 }, hasTouch: true, locale: 'zh-CN' })
    const page = await context.newPage()
    await page.goto(services.address)
    await logIn(page, '13800000001')
    const row = pageInFront(page, 'pages/chat/chat-home').getByText(PEER, { exact: true })
    await row.waitFor()
    await page.waitForTimeout(4000) // the start-up has work of its own
    const session = await context.newCDPSession(page)
    const chat = pageInFront(page, CHAT)

    const figures: { slow: string; rate: number; opened: number; sent: number; longest?: number }[] = []
    for (const rate of [1, SLOWER]) {
      await session.send('Emulation.setCPUThrottlingRate', { rate })
      const slow = rate > 1 ? `, processor slowed ${rate} times` : ''
      const opened: number[] = []
      const sent: number[] = []
      for (let round = 0; round < ROUNDS; round++) {
        await watchFor(page, 'click', `[data-route="${CHAT}"] article`)
        await row.click()
        opened.push((await seen(page)).time)
        await page.waitForTimeout(1000)

        await chat.locator('textarea').fill(`第 ${round} 句`)
        await watchFor(page, 'click', `[data-route="${CHAT}"] article.mine`)
        await chat.getByText('发送', { exact: true }).click()
        sent.push((await seen(page)).frames)
        await page.waitForTimeout(1100)
        await chat.getByLabel('返回').click()
        await page.waitForTimeout(700)
      }
      report(`tap to first frame with messages, median${slow}`, median(opened), `ms (at most ${mostToOpen(rate)})`)
      report(`send to shown, median${slow}`, median(sent), 'frames (at most 3)')
      figures.push({ slow, rate, opened: median(opened), sent: median(sent) })

      await row.click()
      await page.waitForTimeout(1500)
      const swipes = Array.from({ length: SWIPES }, () => [250, 700] as [number, number])
      const longest: number[] = []
      for (let round = 0; round < 2; round++) {
        const frames = await framesWhileSwiping(page, session, swipes)
        longest.push(Math.max(...frames))
        const late = frames.filter(frame => frame > 20).length
        console.log(
          `scrolling up${slow}: longest frame ${longest.at(-1)!.toFixed(1)} ms, ${late} of ${frames.length} late`,
        )
      }
      Object.assign(figures.at(-1)!, { longest: Math.min(...longest) })
      await chat.getByLabel('返回').click()
      await page.waitForTimeout(700)
    }
    for (const { slow, rate, opened, sent, longest } of figures) {
      expect(opened, `opened${slow}`).toBeLessThan(mostToOpen(rate))
      expect(sent, `frames from send to shown${slow}`).toBeLessThanOrEqual(3)
      expect(longest, `longest frame${slow}`).toBeLessThan(LONGEST_FRAME)
    }
  } finally {
    await browser.close()
    await services.close()
  }
})
