import { expect, it } from 'vitest'
import { startFreshServices } from '../tests/fresh-services'
import { launchBrowser, logIn } from '../tests/browser'
import { framesWhileSwiping } from './touch'

const SLOWER = 4
/** The best counts: what else runs on the machine is not the list's fault. */
const ROUNDS = 3
/** Down, and now and then back up. */
const SWIPES = Array.from({ length: 15 }, (_, n): [number, number] => (n % 5 < 4 ? [700, 300] : [200, 600]))
/** Three refreshes of the screen take 50 ms, give or take what the clock is off. */
const LONGEST_FRAME = 51

const members = 'pages/chat/chat-groupmember?id=100000009&isAdmin=0&isOwner=0'

it.each([
  ['5,000 posts', '13800000012', 'pages/test/gallery?subject=long-list', 'article'],
  ['2,000 members of a group, read as they come', '13800000001', members, '.member-row'],
])('scrolls through %s without a stumble', async (name, phone, link, row) => {
  const services = await startFreshServices()
  const browser = await launchBrowser()
  try {
    // One point for each px: without a graphics processor the drawing of more would be all that is measured.
    const context = await browser.newContext({ viewport: { width: 390, height: 844 }, hasTouch: true, locale: 'zh-CN' })
    const page = await context.newPage()
    await page.goto(services.address)
    await logIn(page, phone)
    await page.evaluate(hash => (location.hash = hash), `#/${link}`)
    await page.locator(`${row}:visible`).first().waitFor()
    await page.waitForTimeout(2000) // the start-up has work of its own

    const session = await context.newCDPSession(page)
    await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWER })
    const longest: number[] = []
    for (let round = 0; round < ROUNDS; round++) {
      const frames = await framesWhileSwiping(page, session, SWIPES)
      longest.push(Math.max(...frames))
      const late = frames.filter(frame => frame > 20).length
      console.log(`longest frame ${longest.at(-1)!.toFixed(1)} ms; ${late} of ${frames.length} frames late`)
    }
    console.log(
      `${name}, processor slowed ${SLOWER} times: longest frame ${Math.min(...longest).toFixed(1)} ms (at most 50)`,
    )
    expect(
      await page
        .locator('.feed-list:visible')
        .first()
        .evaluate(element => element.scrollTop),
    ).toBeGreaterThan(5000)
    expect(Math.min(...longest)).toBeLessThan(LONGEST_FRAME)
  } finally {
    await browser.close()
    await services.close()
  }
})
