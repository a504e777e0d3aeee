/*
 * Measures how soon the app shows itself on a slowed processor and connection: once for a first
 * start up to the login page, then, signed in, over several reloads up to the home tab. The times
 * come from the page's own clock, which begins with each navigation, so the test needs no start
 * mark. They are only reported; the size of the first scripts is what has a limit here.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { firstScripts, MOST_FIRST_SCRIPTS } from '../tests/first-scripts'
import { startFreshServices } from '../tests/fresh-services'
import { launchBrowser, signIn } from '../tests/browser'
import { median, report } from './figures'

const STARTS = 7

/** About what a phone of the lower middle class takes, beside a good mobile connection. */
async function playPhone(page: Page) {
  const session = await page.context().newCDPSession(page)
  await session.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  await session.send('Network.enable')
  // In bytes per second: 20 Mbit/s down and 8 Mbit/s up.
  const speed = { downloadThroughput: 2_500_000, uploadThroughput: 1_000_000 }
  await session.send('Network.emulateNetworkConditions', { offline: false, latency: 40, ...speed })
}

/** When a page of the app first stood in front, as the page itself sees it. */
const shownAt = (page: Page, route: string) =>
  page.evaluate(
    selector =>
      new Promise<number>(resolve => {
        const look = () => (document.querySelector(selector) ? resolve(performance.now()) : requestAnimationFrame(look))
        look()
      }),
    `[data-route="pages/${route}"]:not([inert])`,
  )
const firstPaint = (page: Page) =>
  page.evaluate(() => performance.getEntriesByName('first-contentful-paint')[0]!.startTime)

it('starts fast', async () => {
  const services = await startFreshServices()
  const browser = await launchBrowser()
  try {
    const page = await browser.newPage({ viewport: { width: 390, height: 844 }, locale: 'zh-CN' })
    await playPhone(page)
    await page.goto(services.address)
    const login = await shownAt(page, 'common/login')
    const freshPaint = await firstPaint(page)

    await signIn(page, '13800000001')
    await shownAt(page, 'star/star-home')
    const paints: number[] = []
    const homes: number[] = []
    for (let start = 0; start < STARTS; start++) {
      // `commit` returns as soon as the new document begins, so `shownAt` can look from early on.
      // After a wait for the load event, a page shown before it would count as late as that event.
      await page.reload({ waitUntil: 'commit' })
      homes.push(await shownAt(page, 'star/star-home'))
      paints.push(await firstPaint(page))
    }
    report('scripts of the first screen', firstScripts(), `kB gzip (at most ${MOST_FIRST_SCRIPTS})`)
    report('first start, first paint', freshPaint)
    report('first start, login page', login)
    report('later start, first paint, median', median(paints))
    report('later start, home tab, median', median(homes))
    expect(firstScripts()).toBeLessThan(MOST_FIRST_SCRIPTS)
  } finally {
    await browser.close()
    await services.close()
  }
})
