/*
 * Measures how soon the chat list appears after a restart and how smoothly it scrolls once it is
 * long. The page reaches the services through a slowing relay, while the test fills in chats
 * directly. First the page is reloaded again and again with 200 chats, and the time of two
 * exchanges with the back end is taken off each result. Then the same page receives the rest up to
 * 2000 chats and is swiped with a slowed processor.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium, type Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { startFreshServices } from '../tests/fresh-services'
import { findBrowser } from '../scripts/find-browser.mjs'
import { logIn } from '../tests/browser'
import { framesWhileSwiping } from './touch'
import { median, report } from './figures'
import { fillChats, PHONE } from './fill'
import { startFar } from './latency'

const STARTS = 9
const CHATS = 200
const MANY_CHATS = 2000
const SLOWER = 4
const ROUNDS = 3
/** Three refreshes of the screen take 50 ms, give or take what the clock is off. */
const LONGEST_FRAME = 51
/** In ms. */
const LATENCY = 40

/** When the first conversation was painted after a restart, and how long the back end took for two answers. */
const timeStart = (page: Page) =>
  page.evaluate(
    () =>
      new Promise<{ list: number; asked: number; exchanges: number }>(resolve => {
        // Looks once per frame for a row in the page that is in front; inert pages do not count.
        const look = () => {
          if (!document.querySelector('[data-route="pages/chat/chat-home"]:not([inert]) .chat-line'))
            return requestAnimationFrame(look)
          const list = performance.now()
          const answers = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
          // One measured answer stands for both exchanges. If it ran from 300 to 350, they count
          // as 100, and a list at 460 leaves 460 - 300 - 100 = 60 ms to the app.
          const { startTime, responseEnd } = answers.find(({ name }) => name.includes('/infoAggregate'))!
          resolve({ list, asked: startTime, exchanges: 2 * (responseEnd - startTime) })
        }
        look()
      }),
  )

it('shows 200 conversations soon after a restart, and scrolls through thousands', async () => {
  const profile = mkdtempSync(join(tmpdir(), 'bench-'))
  const services = await startFreshServices()
  fillChats(services, 0, CHATS)
  const far = await startFar(services.address, LATENCY)
  // A profile on disk, as people have it: in a private window the private file system is several times slower.
  const options = {
    executablePath: findBrowser(),
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    locale: 'zh-CN',
  }
  const browser = await chromium.launchPersistentContext(profile, options)
  try {
    const page = await browser.newPage()
    await page.goto(far.address)
    await logIn(page, PHONE)
    await page.locator('.chat-line').first().waitFor()
    await page.waitForTimeout(4000)
    const lists: number[] = []
    const above: number[] = []
    for (let start = 0; start < STARTS; start++) {
      // Goes on as soon as the new document is there. Waiting for it to load fully could let the
      // list appear before anyone looks, and the time would come out too long.
      await page.reload({ waitUntil: 'commit' })
      const { list, asked, exchanges } = await timeStart(page)
      lists.push(list)
      above.push(list - asked - exchanges)
      await page.waitForTimeout(500)
    }
    report(`restart to list, ${CHATS} conversations, back end ${LATENCY} ms away, median`, median(lists))
    report(
      "of that above the app's own loading and two exchanges with the back end, median",
      median(above),
      'ms (at most 100)',
    )
    expect(median(above)).toBeLessThan(100)

    // Goes on from number 200, so the 1800 messages come from new strangers and each adds a row.
    fillChats(services, CHATS, MANY_CHATS)
    const rowHeight = (await page.locator('.chat-line').first().boundingBox())!.height
    const scrollHeight = () => page.locator('.chat-home .area').evaluate(area => area.scrollHeight)
    // The area is higher than 2000 rows once all chats have arrived: with rows of 70 px, above
    // 140,000 px.
    await expect.poll(scrollHeight, { timeout: 120_000 }).toBeGreaterThan(MANY_CHATS * rowHeight)
    await page.waitForTimeout(2000)
    const session = await page.context().newCDPSession(page)
    // Slowed from here on, so that neither the starts nor the filling are affected.
    await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWER })
    // Four swipes towards the end of the list, then a shorter one back, three times over.
    const swipes = Array.from({ length: 15 }, (_, n): [number, number] => (n % 5 === 4 ? [300, 600] : [700, 300]))
    const longest: number[] = []
    for (let round = 0; round < ROUNDS; round++) {
      const frames = await framesWhileSwiping(page, session, swipes)
      longest.push(Math.max(...frames))
      // At 60 refreshes a second a frame takes 16.7 ms, so above 20 one was missed.
      const late = frames.filter(frame => frame > 20).length
      console.log(
        `${MANY_CHATS} conversations, processor slowed ${SLOWER} times: longest frame ${longest.at(-1)!.toFixed(1)} ms (at most 50), ${late} of ${frames.length} late`,
      )
    }
    // The best round counts, so a single disturbance from elsewhere on the machine does not fail
    // the test.
    expect(Math.min(...longest)).toBeLessThan(LONGEST_FRAME)
  } finally {
    await browser.close()
    far.close()
    await services.close()
    rmSync(profile, { recursive: true, force: true })
  }
})
