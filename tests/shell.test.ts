/*
 * Plays a user's fingers, and through `window.standIn` the back key and the app's going to the
 * background, to check how whatever lies over a page behaves. Nearly every test signs in as the
 * same account, opens the gallery page for one subject and sets something off by its `data-sample`
 * name. Where quickness matters, a fake clock is installed when the phone opens, stopped before
 * the taps and, in most of these tests, resumed before the outcome is judged. The last test starts
 * services of its own, so that it can read their log.
 */
import { readFileSync } from 'node:fs'
import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { atRest, follow, goBack, pageInFront, stopClock, useBrowser, visit } from './browser'
import { startFreshServices } from './fresh-services'

const { openPhone } = useBrowser()

const HOME = 'pages/chat/chat-home'
const GALLERY = 'pages/test/gallery'

/**
 * `subject` goes into the query as it stands, so a caller may append more to it, as
 * `overlays&next=1` does below. It resolves once the first sample is visible.
 */
async function openGallery(page: Page, subject: string) {
  const gallery = await visit(page, GALLERY, `subject=${subject}`)
  await gallery.locator('[data-sample]').first().waitFor()
}

/** A finger goes up by 150 px from there, or down. */
async function push(page: Page, x: number, y: number, direction: 'up' | 'down' = 'up') {
  // Playwright's touchscreen can only tap, so a drag has to be sent through the DevTools protocol.
  const session = await page.context().newCDPSession(page)
  // Leaving out `moved` gives the empty list of points that a `touchEnd` needs. A `moved` of 0
  // still counts as a finger, at the starting point.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', moved?: number) =>
    session.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: moved === undefined ? [] : [{ x, y: direction === 'up' ? y - moved : y + moved }],
    })
  await touch('touchStart', 0)
  // Fifteen steps of 10 px: a push up from y = 300 ends at y = 150.
  for (let moved = 10; moved <= 150; moved += 10) await touch('touchMove', moved)
  await touch('touchEnd')
}

test('a new version waits until the user is back on a tab page, covers its bar, and can be put off by the back key', async () => {
  const page = await openPhone('', { as: '13800000001' })
  await openGallery(page, 'dialogs')
  const data = { version: '9.9.0', content: '聊天更顺滑', forceUpdate: 0, isWgt: 0 }
  await page.route(/appUpgrade/, route => route.fulfill({ json: { code: 200, message: '', data } }))
  // Listening starts before the app comes to the foreground, or a fast answer could slip by
  // unseen.
  const answered = page.waitForResponse(/appUpgrade/)
  await page.evaluate(() => {
    window.standIn!.background()
    window.standIn!.foreground()
  })
  await answered
  // The count below does not wait, so a dialog that wrongly opens after the answer needs this time
  // to show itself.
  await page.waitForTimeout(500)
  const dialog = page.getByRole('dialog').filter({ hasText: '发现新版本' })
  expect(await dialog.count()).toBe(0)

  await goBack(page)
  await pageInFront(page, HOME).waitFor()
  await dialog.waitFor()
  // `elementFromPoint` returns the topmost element at the middle of the tab bar. A class of the
  // overlay there shows that the bar is covered, not merely that a dialog exists.
  const covering = await page.evaluate(() => {
    const { x, y, width, height } = document.querySelector('.tab-bar')!.getBoundingClientRect()
    return document.elementFromPoint(x + width / 2, y + height / 2)!.className
  })
  expect(covering).toContain('van-overlay')

  await page.evaluate(() => window.standIn!.key('backbutton'))
  await dialog.waitFor({ state: 'detached' })
  // The key was used up by the dialog: the home page is still the one in front.
  await pageInFront(page, HOME).waitFor()
})

test('a dialog scrolls under the finger and the page behind it rests; back closes it and stays', async () => {
  const page = await openPhone('', { as: '13800000001' })
  await openGallery(page, 'dialogs')
  // A low window leaves the long text, and the page behind it, more content than fits, so that
  // both could scroll.
  await page.setViewportSize({ width: 390, height: 320 })
  const scrolled = (selector: string) => page.locator(selector).evaluate(area => area.scrollTop)
  const behind = `[data-route="${GALLERY}"] .c-page-content`

  await page.locator('[data-sample=长文字]').dispatchEvent('click') // a tap would first scroll the page
  await page.getByRole('button', { name: '取消' }).waitFor()
  /** A touch while the dialog still moves scrolls nothing. */
  const pushed = async (x: number, y: number, selector: string) => {
    await push(page, x, y)
    return scrolled(selector)
  }
  // Each poll repeats the whole push, since one that comes too early moves nothing.
  await expect.poll(() => pushed(195, 180, '.dlg-info .content')).toBeGreaterThan(0)
  expect(await scrolled(behind)).toBe(0)
  await push(page, 10, 300) // beside the dialog
  expect(await scrolled(behind)).toBe(0)

  await page.evaluate(() => window.standIn!.key('backbutton'))
  await page.locator('.dlg-info').waitFor({ state: 'hidden' })
  // The same push that left the page at 0 while the dialog was open now moves it, so the zero
  // above was not for want of anything to scroll.
  await expect.poll(() => pushed(10, 300, behind)).toBeGreaterThan(0)
})

test('a dialog that stays open on one page keeps no chat above it from scrolling', async () => {
  const page = await openPhone('', { as: '13800000001' })
  await openGallery(page, 'dialogs')
  await page.locator('[data-sample=两个按钮]').tap()
  await page.getByRole('button', { name: '取消' }).waitFor()
  // The dialog is left open on the lower gallery page while a second one, with the chat, comes
  // above it.
  await follow(page, `${GALLERY}?subject=conversation`)
  const chat = page.locator('.chat-list')
  await chat.waitFor()
  const pushed = async () => {
    await push(page, 195, 300, 'down')
    return chat.evaluate(list => list.scrollTop)
  }
  // The list rests at 0 at its lower end and counts downwards from there, so a finger going down,
  // which brings in what lies above, makes `scrollTop` negative.
  await expect.poll(pushed).toBeLessThan(-50)
})

test('two quick taps on the back arrow go one page back', async () => {
  const page = await openPhone('', {
    reducedMotion: 'no-preference',
    prepare: page => page.clock.install(),
    as: '13800000001',
  })
  await openGallery(page, 'dialogs')
  const address = 'pages/kuolie/kuolie-search-user-list'
  // The same route is opened twice, so that a second step back would be possible. Were both taps
  // to count, the gallery would be in front at the end and the last wait would fail.
  for (const count of [1, 2]) {
    await follow(page, `${address}?count=${count}`)
    await expect.poll(() => page.locator(`[data-route="${address}"]`).count()).toBe(count)
  }
  await atRest(page)
  const arrow = pageInFront(page, address).getByRole('button', { name: '返回' })
  await stopClock(page) // however long the machine takes, the taps are quick
  await arrow.tap()
  // The lower of the two pages comes first in the document. Once it loses `inert` the first tap
  // has taken effect, and the second can follow.
  const pageBelow = page.locator(`[data-route="${address}"]`).first()
  await expect.poll(() => pageBelow.getAttribute('inert')).toBe(null)
  // A locator is looked up anew at each use, so this tap goes to the arrow of whichever page is in
  // front by now.
  await arrow.tap()
  await page.waitForTimeout(500)
  await pageInFront(page, address).waitFor()
})

test('a second quick tap answers no question that the first one raised', async () => {
  const page = await openPhone('', { prepare: page => page.clock.install(), as: '13800000001' })
  await openGallery(page, 'dialogs')
  // Taps a place on the screen. `locator.tap()` would first wait until the element itself can
  // receive the tap, which never happens while something covers it. The box is null for an element
  // that is not visible, so it has to be on screen already.
  const tap = async (target: Locator) => {
    const { x, y, width, height } = (await target.boundingBox())!
    await page.touchscreen.tap(x + width / 2, y + height / 2)
  }
  const button = page.locator('.dlg-info .filled')
  await stopClock(page) // however long the machine takes, the taps are quick
  await page.locator('[data-sample=两个按钮]').tap()
  await button.waitFor()
  await tap(button)
  await page.clock.resume()
  await page.waitForTimeout(500)
  // The question is still open, so the second tap was dropped. The ordinary tap that follows, with
  // time gone by, does answer it.
  expect(await button.isVisible()).toBe(true)
  await button.tap()
  await button.waitFor({ state: 'hidden' })

  // Beside a dialog it would put that off.
  await openGallery(page, 'overlays')
  await stopClock(page)
  const opener = page.locator('[data-sample=新版本]')
  await opener.tap()
  await page.locator('.update-modal').waitFor()
  // The opener now lies under the window it has opened, so this tap lands on whatever covers that
  // spot.
  await tap(opener)
  await page.clock.resume()
  await page.waitForTimeout(500)
  expect(await page.locator('.update-modal').isVisible()).toBe(true)
})

test('a second quick tap beside a menu opens nothing that lies below', async () => {
  const page = await openPhone('', { prepare: page => page.clock.install(), as: '13800000001' })
  // Measured before the menu opens; `nth` counts from 0, so this is the third row.
  const row = (await page.locator('.swipe-row').nth(2).boundingBox())!
  await page.getByLabel('添加').tap()
  await page.locator('.c-popover').waitFor()
  // Without this pause the first tap beside the menu would itself be a quick second one after the
  // tap that opened it.
  await page.waitForTimeout(500)
  await stopClock(page) // however long the machine takes, the taps are quick
  // The first tap closes the menu, and the second, 1 px further on, falls where the row lies. Had
  // it opened the row, the home page would not be in front at the end.
  for (const x of [100, 101]) await page.touchscreen.tap(row.x + x, row.y + 20)
  await page.clock.resume()
  await page.locator('.c-popover').waitFor({ state: 'detached' })
  await page.waitForTimeout(500)
  await pageInFront(page, HOME).waitFor()
})

test('achievements show three at a time, anew where the user went on before they could be read, and nothing stays behind', async () => {
  const page = await openPhone('', { prepare: page => page.clock.install(), as: '13800000001' })
  await openGallery(page, 'overlays')
  await stopClock(page)
  await page.locator('[data-sample=五个成就]').tap()
  /** Time passes only with each look, so none comes too late. */
  const medals = async () => {
    await page.clock.runFor(100)
    return page.locator('.achievements .medal').evaluateAll(all => all.map(medal => medal.getAttribute('src')))
  }
  const medal = (difficulty: number) => `/static/achievement/achi_l${difficulty}.png`
  await expect.poll(medals).toEqual([1, 2, 3].map(medal))
  await openGallery(page, 'overlays&next=1')
  // Both gallery pages are in the document, and `last()` picks the sample on the upper one.
  await page.locator('[data-sample=成就]').last().tap()
  await expect.poll(medals).toEqual([1, 2, 3].map(medal))
  // Five from the first page and one from the second make six, shown in two lots: 1, 2, 3 and then
  // 4, 5 with the new 1.
  await expect.poll(medals).toEqual([4, 5, 1].map(medal))
  await page.clock.resume()
  await page.locator('.achievements').waitFor({ state: 'detached' })
})

test('an announcement that a lost network kept from showing holds up none after it, and none holds up the user', async () => {
  const page = await openPhone('', { as: '13800000001' })
  await openGallery(page, 'overlays')
  const announce = () => page.locator('[data-sample=羁绊]').tap()
  const banner = page.getByRole('status').filter({ hasText: '结成羁绊' })
  // The banner's code is fetched only when it is needed, so aborting that request makes the first
  // announcement fail.
  await page.route(/global-marquee.*js/, route => route.abort())
  const failure = page.waitForEvent('requestfailed', request => request.url().includes('global-marquee'))
  await announce()
  await failure
  await page.unroute(/global-marquee.*js/)
  await announce()
  await banner.waitFor()

  // What comes by itself keeps no finger from the page beside it.
  await page.locator('[data-sample=缘分]').tap()
  await page.getByText('委婉拒绝').waitFor()
  // Playwright taps only once the button would receive the touch, so a notice lying over it would
  // make this time out.
  await page.getByRole('button', { name: 'tabs', exact: true }).tap()
})

test('an error that nobody has caught reaches the operator once, with its place in the source and no word of the user', async () => {
  const lines: string[] = []
  const services = await startFreshServices({ log: line => lines.push(line) })
  const reports = () => lines.filter(line => line.includes('The app has failed'))
  const page = await openPhone('', { address: services.address, as: '13800000001' })
  await openGallery(page, 'faults')
  // The same fault three times makes one report. With the two different ones below that gives the
  // three awaited.
  for (let times = 0; times < 3; times++) await page.locator('[data-sample=fail]').click()
  await page.evaluate(() => {
    // The event is dispatched by hand with a promise that is fulfilled, so only listeners for
    // `unhandledrejection` get to hear of the reason.
    const leave = (reason: unknown) =>
      dispatchEvent(new PromiseRejectionEvent('unhandledrejection', { reason, promise: Promise.resolve() }))
    // The Chinese words stand for something the user wrote; the report expected below has the
    // message without them.
    leave(new TypeError('明天见 is not a function'))
    const nobody = JSON.parse('null')
    try {
      const { name } = nobody
      return name
    } catch (reason) {
      leave(reason)
    }
  })
  await expect.poll(() => reports().length).toBe(3)

  const source = 'src/pages/test/gallery/faults.vue'
  // `findIndex` counts from 0 and stack traces from 1. Looking the line up keeps the test valid
  // when the page's source shifts.
  const line =
    readFileSync(source, 'utf8')
      .split('\n')
      .findIndex(text => text.includes('JSON.parse')) + 1
  // Two that happen at once may arrive in either order.
  const [parsed, called, taken] = ['SyntaxError', 'is not a function', 'destructure'].map(word =>
    reports().find(report => report.includes(word)),
  )
  expect(parsed).toMatch(/^The app has failed. SyntaxError \(pages\/test\/gallery, version [\d.]+\)\n/)
  expect(parsed).toContain(`\n    at ${source}:${line}:`)
  expect(called).toBe('The app has failed. TypeError: is not a function (pages/test/gallery, version 1.0.0)')
  expect(taken).toContain(`TypeError: Cannot destructure property 'name' of 'nobody' as it is null (`)
  await services.close()
})
