import type { Page } from 'playwright-core'
import { build, preview, type PreviewServer } from 'vite'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type {} from './fixtures/pages/main'
import { atRest, goBack, useBrowser } from './browser'

const { openPhone } = useBrowser()
let server: PreviewServer
let address = ''

beforeAll(async () => {
  const outDir = 'node_modules/.fixtures/pages'
  const input = 'tests/fixtures/pages/index.html'
  await build({ publicDir: false, logLevel: 'error', build: { outDir, emptyOutDir: true, rollupOptions: { input } } })
  server = await preview({ build: { outDir }, preview: { host: '127.0.0.1', port: 0 }, logLevel: 'error' })
  address = server.resolvedUrls!.local[0] + input
})
afterAll(() => server?.close())

const start = (path = '') => openPhone(path, { address, reducedMotion: 'no-preference' })

/** The page in front: the only one that can be used. */
/** While it comes in, the page beneath it isn't out of reach yet. */
const front = (page: Page) => page.locator('.app-page:not([inert])').last()
const onPage = async (page: Page, route: string, query: object = {}) => {
  await front(page).getByText(route, { exact: true }).waitFor()
  expect(JSON.parse(await front(page).locator('pre').innerText())).toEqual(query)
}
const stackOf = (page: Page) => page.evaluate(() => window.pages.stack().map(({ route }) => route.slice(6)))

const AWKWARD = {
  name: '"A&B" #1 100% \'x\' +=?/',
  emoji: '萤火虫🎆',
  record: { name: '50% & "more"', list: [1, { a: '#' }] },
}
const ARRIVED = { name: AWKWARD.name, emoji: AWKWARD.emoji, record: JSON.stringify(AWKWARD.record) }

test('three pages deep: awkward values, back, forward, and a reload that keeps the pages below', async () => {
  const page = await start()
  await onPage(page, 'pages/home')
  for (const url of ['/pages/one', '/pages/two', '/pages/three']) {
    await page.evaluate(([url, values]) => window.pages.open(url, { ...values, url }), [url, AWKWARD] as const)
  }
  await onPage(page, 'pages/three', { ...ARRIVED, url: '/pages/three' })

  await page.goBack()
  await onPage(page, 'pages/two', { ...ARRIVED, url: '/pages/two' })
  await page.goForward()
  await onPage(page, 'pages/three', { ...ARRIVED, url: '/pages/three' })

  await page.reload()
  await onPage(page, 'pages/three', { ...ARRIVED, url: '/pages/three' })
  expect(await page.evaluate(() => window.hooks[0])).toBe('entry show')
  await page.goBack()
  await onPage(page, 'pages/two', { ...ARRIVED, url: '/pages/two' })
  await page.evaluate(() => window.pages.back(5))
  await onPage(page, 'pages/home')
})

test('a deep link opens on the home tab once the start-up is done', async () => {
  const page = await start('pages/two?name=%E7%81%AB%26&raw=100%')
  await onPage(page, 'pages/two', { name: '火&', raw: '100%' })
  expect(await stackOf(page)).toEqual(['home', 'two'])
  // A swipe back uncovers it from the first touch.
  await page.locator('[data-route="pages/home"]').waitFor({ state: 'attached' })
  await page.evaluate(() => window.pages.back())
  await onPage(page, 'pages/home')
  // An address typed into the running app opens on top.
  await page.goto(`${address}#/pages/one?typed=1`)
  await onPage(page, 'pages/one', { typed: '1' })
  expect(await stackOf(page)).toEqual(['home', 'one'])
})

test('a page whose code is slow to come says so, and one that did not come opens at the next tap', async () => {
  const page = await start()
  await onPage(page, 'pages/home')
  const loading = page.getByText('加载中')
  await page.evaluate(() => {
    window.network = new Promise((_, fail) => addEventListener('offline', fail))
    void window.pages.open('/pages/distant').catch(() => {})
  })
  await loading.waitFor()
  await page.evaluate(() => dispatchEvent(new Event('offline')))
  await page.getByText('页面加载失败，请检查网络后重试').waitFor()
  await loading.waitFor({ state: 'hidden' })
  // Another tab is set up ahead just then: it comes all the same, beneath the page that has opened meanwhile.
  await page.evaluate(async () => {
    let arrive = () => {}
    window.network = new Promise<void>(done => (arrive = done))
    void window.pages.open('/pages/distant')
    const prepared = window.pages.prepareTab('/pages/me')
    arrive()
    await prepared
  })
  await onPage(page, 'pages/distant')
  await page.locator('[data-route="pages/me"]').waitFor({ state: 'attached' })
})

test('a page that has done its work goes, even when the next one does not come', async () => {
  const page = await start()
  await onPage(page, 'pages/home')
  await page.evaluate(() => window.pages.open('/pages/one'))
  await page.evaluate(() => {
    window.network = Promise.reject(new Error('away'))
    void window.pages
      .here()
      .go('redirectTo', '/pages/distant')
      .catch(() => {})
  })
  await onPage(page, 'pages/home')
  expect(await stackOf(page)).toEqual(['home'])
})

test('the back key gives up a page that is slow to come, and the next tap opens another', async () => {
  const page = await start('pages/one')
  await onPage(page, 'pages/one')
  await page.evaluate(() => {
    window.network = new Promise(() => {})
    void window.pages.open('/pages/distant')
  })
  const loading = page.getByText('加载中')
  await loading.waitFor()
  await page.evaluate(() => window.notices.hideLoading()) // some request has ended, not this wait
  await page.waitForTimeout(300) // a notice fades away for that long
  expect(await loading.isVisible()).toBe(true)
  await page.goBack()
  await loading.waitFor({ state: 'hidden' })
  await page.evaluate(() => window.pages.open('/pages/two'))
  await onPage(page, 'pages/two')
  expect(await stackOf(page)).toEqual(['home', 'one', 'two'])
})

test('a page that the server has no more since an update opens in the new build', async () => {
  const page = await start()
  await onPage(page, 'pages/home')
  await page.evaluate(() => window.pages.open('/pages/one'))
  await page.route(address, route =>
    route.request().resourceType() === 'fetch' ? route.fulfill({ body: 'another build' }) : route.continue(),
  )
  await page.evaluate(() => {
    window.network = Promise.reject(new Error('404'))
    void window.pages.open('/pages/distant', { at: 'last' })
  })
  await onPage(page, 'pages/distant', { at: 'last' })
  expect(await stackOf(page)).toEqual(['home', 'one', 'distant'])
})

test('tab pages are set up once and keep their state; the back key does not leave them', async () => {
  const page = await start()
  await onPage(page, 'pages/home')
  await front(page).locator('input').fill('kept')
  await front(page).evaluate(element => element.scrollTo(0, 500))
  await page.getByRole('button', { name: 'Me', exact: true }).click()
  await onPage(page, 'pages/me')
  await page.evaluate(() => window.pages.open('/pages/one'))
  await page.evaluate(() => window.pages.switchTab('/pages/home'))
  await onPage(page, 'pages/home')
  expect(await front(page).locator('input').inputValue()).toBe('kept')
  expect(await front(page).evaluate(element => element.scrollTop)).toBe(500)
  expect(await stackOf(page)).toEqual(['home'])

  await page.goBack()
  await page.waitForFunction(() => history.state.position === 0)
  await onPage(page, 'pages/home')
})

test('the tab bar shows while nobody hides it', async () => {
  const page = await start()
  const bar = page.getByRole('navigation')
  await bar.waitFor()
  const shown = await page.evaluate(async () => {
    const [a, b] = [Symbol(), Symbol()]
    const height = async (change: () => void) => {
      change()
      return (await window.layout.rect('.app-page'))!.height
    }
    const { hide, show } = window.tabBar
    return [
      await height(() => hide(a)),
      await height(() => hide(b)),
      await height(() => hide(a)),
      await height(() => show(a)),
      await height(() => show(b)),
    ]
  })
  expect(shown).toEqual([844, 844, 844, 844, 788])
})

test('hooks come in order, also for a page that returns and for an app that goes to the background', async () => {
  const page = await start()
  await onPage(page, 'pages/home')
  const heard = (act: () => unknown) =>
    page.evaluate(`(async () => { hooks.length = 0; await (${act})(); return hooks })()`)

  expect(await heard(() => window.pages.open('/pages/one'))).toEqual(['home hide', 'one mounted', 'one show'])
  expect(await heard(() => window.standIn!.background())).toEqual(['one hide'])
  expect(await heard(() => window.standIn!.foreground())).toEqual(['one show'])
  expect(await heard(() => window.pages.replace('/pages/two'))).toEqual(['one unload', 'two mounted', 'two show'])
  expect(await heard(() => window.pages.back())).toEqual(['two unload', 'home show'])
  expect(await heard(() => window.pages.relaunch('/pages/one'))).toEqual(['home unload', 'one mounted', 'one show'])
})

test('a page may refuse to be left, whichever way', async () => {
  const page = await start('pages/stubborn')
  const button = front(page).getByRole('button', { name: 'Let go' })
  await button.waitFor()
  const refused = await page.evaluate(() => window.pages.back().catch(error => error))
  expect(refused).toMatchObject({ cancelled: true })
  await page.goBack()
  await front(page).getByText('navigateBack,backbutton', { exact: true }).waitFor()
  await page.waitForFunction(() => location.hash === '#/pages/stubborn')
  await button.click()
  await page.goBack()
  await onPage(page, 'pages/home')
})

test('back from a bottom page that is no way out leads over the entry page to the home tab', async () => {
  const page = await start('pages/one')
  await onPage(page, 'pages/one')
  await page.evaluate(() => window.pages.relaunch('/pages/two'))
  await onPage(page, 'pages/two')
  expect(await stackOf(page)).toEqual(['two'])
  await page.goBack()
  await onPage(page, 'pages/home')
})

type Send = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...fingers: number[]) => Promise<unknown>

/** A finger draws from the left edge to there, and rests before it lets go. */
async function swipeBack(page: Page, to: number, rest: (send: Send) => unknown = () => page.waitForTimeout(100)) {
  const touch = await page.context().newCDPSession(page)
  const send: Send = (type, ...fingers) =>
    touch.send('Input.dispatchTouchEvent', { type, touchPoints: fingers.map((x, id) => ({ x, y: 400, id })) })
  await send('touchStart', 5)
  for (let x = 5; x <= to; x += 15) {
    await send('touchMove', x)
    await page.waitForTimeout(20)
  }
  await rest(send)
  await send('touchEnd')
}

test('the edge swipe uncovers the page beneath, and goes back when it is long enough', async () => {
  const page = await start()
  await onPage(page, 'pages/home')
  await page.evaluate(() => window.pages.open('/pages/one'))
  await onPage(page, 'pages/one')
  await atRest(page)
  await swipeBack(page, 60, async () => {
    expect(await page.locator('[data-route="pages/home"]').isVisible()).toBe(true)
    await page.waitForTimeout(100)
  })
  await atRest(page)
  await onPage(page, 'pages/one')
  expect((await front(page).boundingBox())!.x).toBe(0)
  await swipeBack(page, 300, send => send('touchStart', 300, 200)) // a second finger takes it back
  await atRest(page)
  await onPage(page, 'pages/one')
  expect((await front(page).boundingBox())!.x).toBe(0)
  await swipeBack(page, 300)
  await onPage(page, 'pages/home')
})

test('a route may let the page beneath show through, keep its height under the keyboard and refuse the swipe', async () => {
  const page = await start()
  await onPage(page, 'pages/home')
  const homeIsSeen = () => page.locator('[data-route="pages/home"]').isVisible()
  await page.evaluate(() => window.pages.open('/pages/sheet'))
  await onPage(page, 'pages/sheet')
  await page.evaluate(() => window.standIn!.keyboard(300))
  expect((await front(page).boundingBox())!.height).toBe(844)
  await swipeBack(page, 300)
  await page.waitForTimeout(300)
  expect([await stackOf(page), await homeIsSeen()]).toEqual([['home', 'sheet'], true])
  await page.evaluate(() => window.pages.replace('/pages/one'))
  await expect.poll(homeIsSeen).toBe(false)
})

test.each(['back', 'replace'] as const)('a page stays to be seen while it goes: %s', async way => {
  const page = await start()
  await onPage(page, 'pages/home')
  await page.evaluate(() => window.pages.open('/pages/one'))
  await onPage(page, 'pages/one')
  const isSeenToGo = await page.evaluate(async way => {
    const leaving = document.querySelector<HTMLElement>('[data-route="pages/one"]')!
    void (way === 'back' ? window.pages.back() : window.pages.replace('/pages/two'))
    while (leaving.isConnected && !leaving.inert) await new Promise(requestAnimationFrame)
    return leaving.isConnected
  }, way)
  expect(isSeenToGo).toBe(true)
  await page.locator('[data-route="pages/one"]').waitFor({ state: 'detached' })
  await onPage(page, way === 'back' ? 'pages/home' : 'pages/two')
})

test('the same page may be open twice, each with its own state', async () => {
  const page = await start('pages/one?id=1')
  await onPage(page, 'pages/one', { id: '1' })
  await front(page).locator('input').fill('first')
  await page.evaluate(() => window.pages.open('/pages/one', { id: 1 }))
  expect(await stackOf(page)).toEqual(['home', 'one', 'one'])
  expect(await front(page).locator('input').inputValue()).toBe('')
  await page.goBack()
  await page.waitForFunction(() => window.pages.stack().length === 2)
  expect(await front(page).locator('input').inputValue()).toBe('first')
})

test('a web page shown in a frame, which has a history of its own, does not hold up the way back', async () => {
  const page = await start('pages/one')
  await onPage(page, 'pages/one')
  await page.evaluate(() => window.pages.open('/pages/two'))
  await front(page).evaluate(async element => {
    const frame = element.appendChild(document.createElement('iframe'))
    for (const text of ['first', 'second', 'third']) {
      frame.contentWindow!.location.href = URL.createObjectURL(new Blob([text], { type: 'text/html' }))
      await new Promise(loaded => (frame.onload = loaded))
    }
  })
  await page.evaluate(() => window.pages.back())
  await onPage(page, 'pages/one')
  await page.goBack()
  await onPage(page, 'pages/home')
})

test('rules see the whole url and refuse without a trace', async () => {
  const page = await start()
  await onPage(page, 'pages/home')
  const outcome = await page.evaluate(async () => {
    const asked: string[] = []
    window.pages.intercept('open', url => asked.push(url) > 1)
    window.pages.intercept('switchTab', url => !url.includes('me'))
    void window.pages.open('/pages/one', { q: '&' })
    await window.pages.open('/pages/two')
    const tab = await window.pages.open('/pages/me').catch(error => error.cancelled)
    window.pages.clearIntercepts('switchTab')
    return { asked, tab }
  })
  expect(outcome).toEqual({ asked: ['/pages/one?q=%26', '/pages/two'], tab: true })
  expect(await stackOf(page)).toEqual(['home', 'two'])
  await page.evaluate(() => window.pages.switchTab('/pages/me'))
  await onPage(page, 'pages/me')
})

test('notices do not end one another, and the back key ends them before the page', async () => {
  const page = await start('pages/one')
  await onPage(page, 'pages/one')
  await page.evaluate(() => {
    window.notices.toast('first', { ms: 100 })
    window.notices.toast('second', { ms: 60_000 })
    window.notices.showLoading('busy')
    window.notices.hideLoading()
  })
  await page.waitForTimeout(400)
  await expect.poll(() => page.locator('.van-toast:visible').allInnerTexts()).toEqual(['second'])

  const answers = page.evaluate(() =>
    Promise.all([
      window.notices.modal({ title: 'replaced' }),
      window.notices.modal({ title: 'asked' }),
      window.notices.actionSheet(['a', 'b']).catch(({ errMsg, cancelled }) => ({ errMsg, cancelled })),
    ]),
  )
  await page.getByText('asked').waitFor()
  await goBack(page)
  await page.getByText('asked').waitFor({ state: 'hidden' })
  await goBack(page)
  expect(await answers).toEqual([false, false, { errMsg: 'showActionSheet:fail cancel', cancelled: true }])
  await onPage(page, 'pages/one')
  const chosen = page.evaluate(() => window.notices.actionSheet(['a', 'b']))
  await page.getByText('b', { exact: true }).click()
  expect(await chosen).toBe(1)
})

test('measures are those of the frame, which is narrower than a wide window', async () => {
  const page = await openPhone('', { address, viewport: { width: 1200, height: 800 } })
  await onPage(page, 'pages/home')
  const measured = await page.evaluate(async () => {
    const { rect, rects, toPx, toRpx } = window.layout
    const { left, width } = (await rect('.app-page'))!
    return [left, width, toPx(750), toRpx(240), await rect('.missing'), (await rects('input')).length]
  })
  expect(measured).toEqual([0, 480, 480, 375, null, 1])
  expect((await front(page).boundingBox())!.x).toBe(360)

  const heights = await page.evaluate(async () => {
    const height = async () => (await window.layout.rect('.app-page'))!.height
    window.standIn!.keyboard(300)
    const open = await height()
    window.standIn!.keyboard(0)
    return [open, await height()]
  })
  expect(heights).toEqual([500, 744])
})

test('phones in frames of one window have their own storage and pages', async () => {
  const page = await start()
  await onPage(page, 'pages/home')
  await page.setContent(
    ['a', 'b'].map(name => `<iframe name="${name}" src="${address}?phone=${name}"></iframe>`).join(''),
  )
  const [a, b] = ['a', 'b'].map(name => page.frame({ name })!)
  for (const frame of [a!, b!]) await frame.locator('.app-page:not([inert])').getByText('pages/home').waitFor()
  await a!.evaluate(async () => {
    window.storage.set('theme', 'dark')
    await window.pages.open('/pages/one')
  })
  expect(await b!.evaluate(() => [window.storage.get('theme'), window.pages.stack().length])).toEqual(['', 1])
  await b!.evaluate(() => window.storage.clear())
  await a!.evaluate(() => window.pages.back())
  expect(await a!.evaluate(() => [window.storage.get('theme'), window.pages.stack().length])).toEqual(['dark', 1])
})

test.each(['', '?phone=a'])('a restart begins anew on the home tab: "%s"', async name => {
  const page = await openPhone('', { address: address + name })
  await onPage(page, 'pages/home')
  await page.evaluate(() => window.pages.open('/pages/one'))
  await page.reload()
  await onPage(page, 'pages/one')
  await page.evaluate(() => window.app.restart())
  await onPage(page, 'pages/home')
  expect(await stackOf(page)).toEqual(['home'])
})
