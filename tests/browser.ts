import {
  chromium,
  type Browser,
  type BrowserContext,
  type BrowserContextOptions,
  type Locator,
  type Page,
} from 'playwright-core'
import { afterAll, afterEach, beforeAll, expect, inject } from 'vitest'
import type { Reply } from '@/api/operation'
import { loginRows } from '@/api/operations/login'
import { MINUTE } from '@/base/durations'
import type { LoginInfo } from '@/base/storage-keys'
import { findBrowser } from '../scripts/find-browser.mjs'
import { accountId } from '../server/ids'
import { settings } from '../server/settings'
import { callOf } from '../server/test-call'

/** A whole Chromium also draws pages of its own in each window, such as its address bar's: a fifth of all work. */
const OWN_PAGES = ['WebUIOmniboxPopup', 'WebUIOmniboxFullPopup', 'WebUIOmniboxAimPopup']
/** What the test tool turns off itself, whose list this one replaces. */
const TOOLS_OWN = [
  ...['AvoidUnnecessaryBeforeUnloadCheckSync', 'DestroyProfileOnBrowserClose', 'HttpsUpgrades', 'LensOverlay'],
  ...['HttpsFirstBalancedModeAutoEnable', 'MediaRouter', 'PaintHolding', 'SuppressFullscreenFromUnfocusedView'],
  ...['ThirdPartyStoragePartitioning', 'AvoidCorsURLLoaderRestartOnRedirect', 'TcpPortRandomizationWin'],
  ...['OptimizationHints', 'NetworkTimeServiceQuerying', 'AimEnabled', 'PreconnectToSearch'],
]

export const browserOptions = () => ({
  executablePath: findBrowser(),
  args: [
    ...['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'], // a microphone that beeps
    `--disable-features=${[...OWN_PAGES, ...TOOLS_OWN].join()}`,
  ],
})
export const launchBrowser = () => chromium.launch(browserOptions())

const CHAT_HOME = 'pages/chat/chat-home'

interface PhoneOptions extends BrowserContextOptions {
  /** The phone number of an account with roles: it is signed in when the app starts, on the chat home without a path. */
  as?: string
  /** The whole address, for pages that are not part of the built app. */
  address?: string
  /** Values on the device before the app starts, by storage key. */
  stored?: Record<string, unknown>
  /** Meets what waits for new accounts; else it is put aside. */
  newcomer?: boolean
  /** Runs before the app starts: to take its clock or its network. */
  prepare?: (page: Page) => Promise<unknown>
}

/** Closes what the app shows by itself and is in the way of whoever tests something else. */
export async function putAside(page: Page, newcomer = false) {
  const dismiss = (button: Locator) => button.dispatchEvent('click', undefined, { timeout: 1000 }).catch(() => {}) // it also goes by itself
  // `signIn` keeps this away, except where a day ends during the test.
  await page.addLocatorHandler(page.getByRole('button', { name: '我已知晓' }), dismiss, { noWaitAfter: true })
  // After a quarter of an hour the app asks for a rating.
  await page.addLocatorHandler(page.locator('.score').getByText('下次再说'), dismiss, { noWaitAfter: true })
  if (newcomer) return
  // New accounts find a parcel on the planet home, and are asked to make a card.
  const take = (button: Locator) => button.click({ timeout: 2000 }).catch(() => {}) // going back closes it as well
  for (const name of ['开心收下', '跳过']) {
    await page.addLocatorHandler(page.getByRole('button', { name, exact: true }), take, { noWaitAfter: true })
  }
  // Then they are shown about, and who doesn't care goes back: once, and not from a page that has come above.
  const tour = page.locator('.tab-layer:not([inert]) .step-guide button')
  const leave = async (button: Locator) => {
    await button.evaluate(() => history.back(), null, { timeout: 1000 }).catch(() => {})
    await button.waitFor({ state: 'hidden', timeout: 5000 }).catch(() => {})
  }
  await page.addLocatorHandler(tour, leave, { noWaitAfter: true })
}

/** Playwright loses requests that are under way while the last route ends, so one that nothing takes outlives the rest. */
export function keepRouting(page: Page) {
  const route = page.route.bind(page)
  page.route = async (...how) => {
    await page.context().route('never', () => {})
    return route(...how)
  }
}

/** In the page: once a day the chat home points to the teen mode, in the way of whoever tests something else. */
function skipTeenMode(userId: string) {
  if (self !== top || origin === 'null') return // strange frames and the browser's own error page store nothing
  const today = new Date().toLocaleDateString('sv').replaceAll('-', '')
  localStorage.setItem(`TEEN_MODE_POPUP_${userId}`, JSON.stringify(today))
}

/** In the page: whether a phone that is new to the account has brought what was said before. */
const isSynced = (userId: string) => Number(localStorage.getItem(`usermessagetime${userId}`)) > Date.now() / 1000 - 3600

/** Signs in as the login page does, by a request alone. */
async function loginOf(phone: string, host: string) {
  const { address, ...call } = callOf(loginRows.loginWithOnekey, { loginToken: `stand-in-${phone}` }, settings)
  const reply = await fetch(new URL(address, host), call)
  return ((await reply.json()) as Reply<LoginInfo>).data
}

/**
 * One browser for the tests of a file. `openPhone` gives each caller a device of its own; after every test they are
 * thrown away, and an error that a page did not catch fails the test.
 */
export function useBrowser() {
  let browser: Browser
  let contexts: BrowserContext[] = []
  let errors: Error[] = []

  beforeAll(async () => {
    browser = await launchBrowser()
  })
  afterAll(() => browser?.close())
  afterEach(async () => {
    const thrown = errors
    await Promise.all(contexts.map(context => context.close()))
    contexts = []
    errors = []
    expect(thrown).toEqual([])
  })

  /** A new phone with the app open on `path`, such as "pages/common/login?force=1"; without a path on its entry page. */
  async function openPhone(
    given = '',
    { as, address = inject('address'), stored = {}, newcomer, prepare, ...options }: PhoneOptions = {},
  ): Promise<Page> {
    const path = given || (as ? CHAT_HOME : '')
    const loginUser = as && (await loginOf(as, address))
    const context = await browser.newContext({
      viewport: { width: 390, height: 844 },
      deviceScaleFactor: 2,
      hasTouch: true,
      locale: 'zh-CN',
      timezoneId: 'Asia/Shanghai',
      // A page that slides in takes no taps, and on a busy machine it slides for long.
      reducedMotion: 'reduce',
      ...options,
    })
    contexts.push(context)
    context.setDefaultTimeout(MINUTE)
    context.on('page', keepRouting)
    if (loginUser) await context.addInitScript(skipTeenMode, loginUser.userId)
    await context.addInitScript(
      values => {
        if (self !== top || origin === 'null' || sessionStorage.getItem('prepared')) return
        sessionStorage.setItem('prepared', 'yes')
        for (const [key, value] of Object.entries(values)) localStorage.setItem(key, JSON.stringify(value))
      },
      loginUser ? { ...stored, loginUser } : stored,
    )
    const page = await context.newPage()
    page.on('pageerror', error => errors.push(error))
    await putAside(page, newcomer)
    await prepare?.(page)
    await page.goto(address + (path && '#/' + path))
    if (as) await pageInFront(page, path.split('?')[0]!).waitFor()
    // Until then a chat opens with its newest messages alone. Where that fails, a test needs something else.
    if (loginUser && path === CHAT_HOME) await page.waitForFunction(isSynced, loginUser.userId).catch(() => {})
    return page
  }

  return { openPhone }
}

/** At a person's pace: the app takes taps that follow each other sooner for one. */
export async function tapNext(target: Locator) {
  await target.waitFor()
  await target.page().waitForTimeout(500)
  await target.click()
}

/** A toast has said so: it is soon gone, on a busy machine before anybody looks, but its words stay until the next one. */
export const told = (page: Page, words: string) =>
  page.locator('.van-toast').getByText(words).waitFor({ state: 'attached' })

/** Waits until nothing on the page moves any more. */
export const atRest = (page: Page) =>
  page.waitForFunction(() =>
    document
      .getAnimations()
      .every(({ effect, playState }) => playState !== 'running' || effect!.getComputedTiming().endTime === Infinity),
  )

/** The phone's clock, taken by `clock.install()`, goes on only as the test says until `clock.resume()`. */
export async function stopClock(page: Page) {
  const now = await page.evaluate(() => Date.now())
  await page.clock.pauseAt(now + 10_000)
}

/** In the page: whether the browser stands at the place of its history that belongs to the page in front. */
function isInStep() {
  const shown = [...document.querySelectorAll<HTMLElement>('.app-page:not([inert], .expected)')].at(-1)
  const { position = -1, urls = [] } = (history.state ?? {}) as { position?: number; urls?: string[] }
  return position >= 0 && (!urls.length || urls.at(-1)!.split('?')[0] === shown?.dataset.route)
}

/**
 * Waits until the address has followed the pages. The browser takes its time over that, and whoever reloads, goes back
 * or follows a link before does so from the page that was in front.
 */
export const inStep = (page: Page) => expect.poll(() => page.evaluate(isInStep)).toBe(true)

/** By the back key of the phone, which ends a dialog or leaves the page. */
export async function goBack(page: Page) {
  await inStep(page)
  await page.goBack()
  await inStep(page)
}

/** A link to a page, and perhaps its query. */
export async function follow(page: Page, link: string) {
  await inStep(page)
  await page.evaluate(address => void (location.hash = address), `#/${link}`)
  await inStep(page)
}

/** As a link opens it. Answers the page once it is in front. */
export async function visit(page: Page, route: string, query = '') {
  await follow(page, route + (query && '?' + query))
  const shown = pageInFront(page, route)
  await shown.waitFor()
  return shown
}

/** Back, page after page, until the chat home is in front. */
export async function goHome(page: Page) {
  while (!(await pageInFront(page, CHAT_HOME).count())) await goBack(page)
}

/** Through the login page, as a user does it. A number that nobody has becomes a new account. */
export async function signIn(page: Page, phone: string) {
  await page.evaluate(skipTeenMode, accountId(phone))
  await page.getByRole('checkbox').click()
  await page.getByPlaceholder('请输入您的手机号').fill(phone)
  await page.getByText('获取验证码').click()
  await expect.poll(() => page.getByPlaceholder('请输入验证码').inputValue()).toMatch(/^\d{6}$/)
  await page.getByRole('button', { name: '立即登录' }).click()
}

/** Who is new comes to an opening first, and from there to the choice of a role. */
export async function skipOpening(page: Page) {
  await page.getByRole('button', { name: '跳过引导' }).click()
  await page.getByRole('button', { name: '确认跳过' }).click()
  const lastWord = page.locator('.guide-talk-dialog')
  await lastWord.waitFor()
  const chooser = pageInFront(page, 'pages/role/role-choose-horizontal-division')
  const close = () => lastWord.click({ position: { x: 20, y: 300 }, timeout: 1000 }).catch(() => {})
  while (!(await chooser.count())) await close()
}

/** The page that the user sees, by its route. */
export const pageInFront = (page: Page, route: string) => page.locator(`[data-route="${route}"]:not([inert])`)

/** From the planet home, where the app starts, to the chat home. */
export async function openChats(page: Page) {
  await pageInFront(page, 'pages/star/star-home').waitFor()
  await page.locator('.tab-bar').getByText('消息').click()
  await pageInFront(page, CHAT_HOME).waitFor()
}

/** From the login page to the chat home. */
export async function logIn(page: Page, phone: string) {
  await signIn(page, phone)
  await openChats(page)
}

/** So long by the phone's own clock: what was due on it has happened by then, however busy it is. */
export const letPass = (page: Page, ms: number) =>
  page.evaluate(ms => new Promise<void>(resolve => void setTimeout(resolve, ms)), ms)

/** Rests a finger on something until its menu opens. */
export async function holdFinger(target: Locator) {
  await target.click({ trial: true }) // it has come to rest
  const { x, y, width, height } = (await target.boundingBox())!
  const devtools = await target.page().context().newCDPSession(target.page())
  const touchPoints = [{ x: x + width / 2, y: y + height / 2 }]
  await devtools.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints })
  await letPass(target.page(), 600)
  await devtools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  await devtools.detach()
}
