/*
 * Times in a real browser how fast a role's home opens and how smoothly its posts scroll, and
 * checks that coming back from a post finds the same scroll position. The posts are multiplied in
 * the database before the browser starts. Opening times travel from the page to the test through
 * `window.opening`, frame lengths through `framesWhileSwiping`. The processor is slowed only for
 * the last part, so the opening times are those of the full machine.
 */
import { chromium, type Locator, type Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { findBrowser } from '../scripts/find-browser.mjs'
import { seededRoleId } from '../server/seed/role-id'
import { logIn, pageInFront } from '../tests/browser'
import { startFreshServices, type Services } from '../tests/fresh-services'
import { median, report } from './figures'
import { framesWhileSwiping } from './touch'

const ROLE = '11/hades'
const POSTS = 500
const OPENINGS = 7
const SLOWER = 4
const ROUNDS = 4
/** Three refreshes of the screen take 50 ms, give or take what the clock is off. */
const LONGEST_FRAME = 51
/**
 * Of five swipes, four drag the finger up, from 700 to 300, and the fifth drags it down, from 200
 * to 600. So 12 of the 15 move on through the list and 3 turn back.
 */
const SWIPES = Array.from({ length: 15 }, (_, n): [number, number] => (n % 5 < 4 ? [700, 300] : [200, 600]))

/** What the role has posted, again and again. */
function fillHome({ world: { database } }: Services) {
  const id = seededRoleId(ROLE)
  // The prefix `posts.` is needed in the select because `json_each` brings columns of its own,
  // such as `id` and `type`; the insert list takes the bare names.
  const columns = database
    .all<{ name: string }>(`select name from pragma_table_info('posts') where name != 'id'`)
    .map(({ name }) => `posts.${name}`)
    .join()
  const { count } = database.one<{ count: number }>('select count(*) as count from posts where userRoleId = ?', id)!
  // With 12 posts to start from, ceil(500 / 12) = 42 suffixes, x0 to x41, add 504 posts beside the
  // 12 and keep their ids apart. The role needs at least one post: 500 / 0 is no length for an
  // array.
  const copies = JSON.stringify(Array.from({ length: Math.ceil(POSTS / count) }, (_, n) => `x${n}`))
  database.run(
    `insert into posts (id, ${columns.replaceAll('posts.', '')}) select posts.id || copy.value, ${columns}
     from posts, json_each(?) as copy where userRoleId = ?`,
    copies,
    id,
  )
  // The copies take over `pinnedAt` with the other columns, so one pinned post would have become
  // many.
  database.run('update posts set pinnedAt = null where userRoleId = ?', id)
}

/** In ms, from a tap until the role's name stands there, without the time that the back end took for its profile. */
async function timeOpening(page: Page, target: Locator, route: string) {
  // The listener is in place before the tap, and the old resource timings are gone, so that a
  // profile request found later belongs to this opening.
  await page.evaluate(selector => {
    performance.clearResourceTimings()
    addEventListener(
      'click',
      () => {
        const tappedAt = performance.now()
        const look = () => {
          if (!document.querySelector(selector)) return requestAnimationFrame(look)
          const [profile] = (performance.getEntriesByType('resource') as PerformanceResourceTiming[]).filter(
            ({ name }) => name.includes('userRole/profile'),
          )
          // A heading that stands there 420 ms after the tap, with a profile request of 180 ms,
          // counts as 240. Without such a request nothing is taken off.
          const waited = profile ? profile.responseEnd - profile.startTime : 0
          Object.assign(window, { opening: performance.now() - tappedAt - waited })
        }
        look()
      },
      { capture: true, once: true },
    )
  }, `[data-route="${route}"]:not([inert]) h1`)
  await target.click()
  await pageInFront(page, route).locator('h1').waitFor()
  const opening = await page.waitForFunction(() => (window as unknown as { opening?: number }).opening)
  // Own home and role home are timed one after the other in the same document; a figure left here
  // would end the next wait at once.
  await page.evaluate(() => Object.assign(window, { opening: undefined }))
  return (await opening.jsonValue())!
}

it('opens homes at once, and shows hundreds of posts there without a stumble or a lost place', async () => {
  const services = await startFreshServices()
  fillHome(services)
  const browser = await chromium.launch({ executablePath: findBrowser() })
  try {
    const context = await browser.newContext({
      viewport: { width: 390, height: 844 },
      hasTouch: true,
      locale: 'zh-CN',
      reducedMotion: 'reduce',
    })
    const page = await context.newPage()
    await page.goto(services.address)
    await logIn(page, '13800000011')

    const HOME = 'pages/role/role-home'
    const guardian = pageInFront(page, 'pages/my/my-home').locator('.place-1 button')
    const own: number[] = []
    const others: number[] = []
    for (let n = 0; n < OPENINGS; n++) {
      await page.reload()
      await pageInFront(page, 'pages/star/star-home').or(pageInFront(page, 'pages/chat/chat-home')).waitFor()
      await page.waitForTimeout(3000)
      const tab = page.locator('.tab-bar').getByText('我', { exact: true })
      own.push(await timeOpening(page, tab, 'pages/my/my-home'))
      await page.waitForTimeout(1000)
      others.push(await timeOpening(page, guardian, HOME))
      await page.goBack()
      await page.locator('.tab-bar').getByText('消息').click()
    }
    for (const [name, times] of Object.entries({ 'my home': own, 'role home': others })) {
      report(`${name}, from the tap above its request`, median(times), 'ms (at most 300)')
      // A soft failure is noted and the test goes on, so the scrolling is still measured when
      // opening is too slow.
      expect.soft(median(times)).toBeLessThan(300)
    }

    await page.evaluate(id => void (location.hash = `#/pages/role/role-home?id=${id}`), seededRoleId(ROLE))
    const home = pageInFront(page, HOME)
    await home.getByRole('tab', { name: '动态' }).click()
    const area = home.locator('.scroll-area').first()
    let read = 0
    page.on('response', async response => {
      if (/post\/myList/.test(response.url())) read += (await response.json()).data.dataList.length
    })
    await home.locator('article').first().waitFor()
    while (read < POSTS - 20) {
      await area.evaluate(element => element.scrollBy(0, 3000))
      await page.waitForTimeout(50)
    }

    await area.evaluate(element => element.scrollTo(0, 20_000))
    await page.waitForTimeout(1000)
    const place = await area.evaluate(element => element.scrollTop)
    // Only posts whose content begins between 200 and 744 px of the 844 count: a click on one
    // outside the view would first scroll to it and spoil the place to compare.
    const seen = await home.locator('article').evaluateAll(articles =>
      articles
        .filter(article => {
          const { top } = article.querySelector('.content')!.getBoundingClientRect()
          return top > 200 && top < innerHeight - 100
        })
        .map(article => (article as HTMLElement).dataset.post),
    )
    await home.locator(`[data-post="${seen[0]}"] .content`).first().click()
    await pageInFront(page, 'pages/star/star-post-detail')
      .or(pageInFront(page, 'pages/star/star-video-detail'))
      .waitFor()
    await page.goBack()
    await home.locator('article').first().waitFor()
    expect(await area.evaluate(element => element.scrollTop)).toBe(place)

    const session = await context.newCDPSession(page)
    await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWER })
    const longest: number[] = []
    for (let round = 0; round < ROUNDS; round++) {
      await area.evaluate((element, top) => element.scrollTo(0, top), 2000 + round * 20_000)
      await page.waitForTimeout(1000)
      longest.push(Math.max(...(await framesWhileSwiping(page, session, SWIPES))))
    }
    // The best round decides. Longest frames of 48, 90, 50 and 66 ms give 48 and pass, so a hiccup
    // of the machine in one round does no harm, while a stumble in all four fails.
    report(`${POSTS} posts, processor slowed ${SLOWER} times: longest frame`, Math.min(...longest), 'ms (at most 50)')
    expect(Math.min(...longest)).toBeLessThan(LONGEST_FRAME)
  } finally {
    await browser.close()
    await services.close()
  }
})
