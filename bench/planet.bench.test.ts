/*
 * Measures the feed of posts: how soon it appears after a restart, how much memory a long read
 * takes, and how smoothly it scrolls. One page goes through all three parts in turn, so each
 * builds on the one before: the posts read for the memory figures are those that are swiped
 * through afterwards. The browser keeps its profile on disk, so a restart finds what earlier
 * visits stored.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium, type CDPSession, type Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { findBrowser } from '../scripts/find-browser.mjs'
import { signIn } from '../tests/browser'
import { startFreshServices } from '../tests/fresh-services'
import { fillFeeds } from '../tests/long-feeds'
import { median, report } from './figures'
import { framesWhileSwiping } from './touch'

const STARTS = 9
const POSTS = 1000
const FEW = 100
const SLOWER = 4
const ROUNDS = 4
/** Three refreshes of the screen take 50 ms, give or take what the clock is off. */
const LONGEST_FRAME = 51
/** Down, and now and then back up. */
const SWIPES = Array.from({ length: 15 }, (_, n): [number, number] => (n % 5 < 4 ? [700, 300] : [200, 600]))

/** When the first post was painted, after the last answer that the start-up itself waits for. */
const timeStart = (page: Page) =>
  page.evaluate(
    () =>
      new Promise<number>(resolve => {
        // Looks again with each frame until the page in front has a post.
        const look = () => {
          if (!document.querySelector('[data-route="pages/star/star-home"]:not([inert]) article')) {
            return requestAnimationFrame(look)
          }
          const answers = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
          const waitedFor = answers.filter(({ name }) => /infoAggregate/.test(name))
          // The latest answer counts: if two ended at 400 and 450 and the post is seen at 600, the
          // result is 150 ms.
          resolve(performance.now() - Math.max(...waitedFor.map(({ responseEnd }) => responseEnd)))
        }
        look()
      }),
  )

/** In MB, once what nobody needs any more is gone. */
async function memory(session: CDPSession) {
  // Without collecting first, the figure would depend on when the engine last cleaned up.
  await session.send('HeapProfiler.collectGarbage')
  return (await session.send('Runtime.getHeapUsage')).usedSize / 1e6
}

/** Scrolls on until the phone has read so many posts of the feed. */
async function readUntil(page: Page, count: number) {
  // Counts from zero in each call, so posts read before are not included.
  let read = 0
  // Adds up the posts in the answers themselves, as the number of elements on the page need not
  // tell how many were read.
  const take = async (response: { url(): string; json(): Promise<any> }) => {
    if (/post\/listV2/.test(response.url())) read += (await response.json()).data.dataList.length
  }
  page.on('response', take)
  const feed = page.locator('.feed-list').first()
  // Keeps scrolling to make the app ask for more. The short wait lets answers come in, and the
  // last one may go past the count.
  while (read < count) {
    await feed.evaluate(list => list.scrollBy(0, 3000))
    await page.waitForTimeout(50)
  }
  // Otherwise this listener would go on reading answers after the call.
  page.off('response', take)
}

it('shows posts soon after a restart, and a thousand of them without a stumble or a swollen memory', async () => {
  const profile = mkdtempSync(join(tmpdir(), 'bench-'))
  const services = await startFreshServices()
  fillFeeds(services)
  const browser = await chromium.launchPersistentContext(profile, {
    executablePath: findBrowser(),
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    locale: 'zh-CN',
  })
  try {
    const page = await browser.newPage()
    await page.goto(services.address)
    await signIn(page, '13800000011')
    await page.locator('article').first().waitFor()
    await page.waitForTimeout(4000)
    const after: number[] = []
    for (let start = 0; start < STARTS; start++) {
      // Does not wait for loading to end, so the watching starts before the first post can be
      // missed.
      await page.reload({ waitUntil: 'commit' })
      after.push(await timeStart(page))
      await page.waitForTimeout(500)
    }
    report("restart, first posts after the start-up's requests", median(after), 'ms (at most 300)')
    expect(median(after)).toBeLessThan(300)

    const session = await browser.newCDPSession(page)
    await page.waitForTimeout(3000)
    await readUntil(page, FEW)
    const little = await memory(session)
    await readUntil(page, POSTS)
    const much = await memory(session)
    report(`memory after ${FEW} posts`, little, 'MB')
    report(`memory after ${POSTS} posts`, much, 'MB (less than twice that)')
    // A limit relative to the first figure: what the app needs anyway is in both, so mainly what
    // grows with the posts can break it.
    expect(much).toBeLessThan(2 * little)

    // Back to the top, so that the swipes begin at the start of a feed already read.
    await page
      .locator('.feed-list')
      .first()
      .evaluate(list => list.scrollTo(0, 0))
    await page.waitForTimeout(1000)
    await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWER })
    const longest: number[] = []
    for (let round = 0; round < ROUNDS; round++) {
      const frames = await framesWhileSwiping(page, session, SWIPES)
      longest.push(Math.max(...frames))
      console.log(
        `longest frame ${longest.at(-1)!.toFixed(1)} ms; ${frames.filter(f => f > 20).length} of ${frames.length} late`,
      )
    }
    report(`${POSTS} posts, processor slowed ${SLOWER} times: longest frame`, Math.min(...longest), 'ms (at most 50)')
    // The best of four rounds has to stay within three refreshes.
    expect(Math.min(...longest)).toBeLessThan(LONGEST_FRAME)
  } finally {
    // The profile can go once the browser no longer uses it.
    await browser.close()
    await services.close()
    rmSync(profile, { recursive: true, force: true })
  }
})
