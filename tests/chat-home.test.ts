/*
 * Drives the chat home in a real browser against services that the tests can also change directly,
 * so that a message or notice arrives at a chosen moment of a touch. openHome signs in a phone and
 * hands back locators for its rows; fingerOn sends single touch events, from which throwList and
 * swipeOpen build gestures. Where timing decides the outcome, touches carry given timestamps,
 * delayAfter blocks the page and holdMoves keeps back steps in the history. Several tests wait
 * before they check that nothing happened, so the order of touch, arrival and release matters.
 */
import type { Locator, Page, Request } from 'playwright-core'
import { expect, test } from 'vitest'
import { fillChats, PHONE } from '../bench/fill'
import { accountId } from '../server/ids'
import { sendSystemNotice } from '../server/notices/system-notice'
import { atRest, goBack, inStep, letPass, pageInFront, tapNext, useBrowser } from './browser'
import { talkOn } from './talking'
import { useFreshServices } from './use-fresh-services'

const { openPhone } = useBrowser()

const services = useFreshServices()

/**
 * The locators in the answer are looked up anew at each use, so they stay good after a reload or
 * when the list changes its order. `prepare` runs before the app loads, which is what an init
 * script needs.
 */
async function openHome(phone: string, prepare?: (page: Page) => Promise<unknown>) {
  const page = await openPhone('', { address: services.address, prepare, as: phone })
  const home = pageInFront(page, 'pages/chat/chat-home')
  // The name must match the heading exactly, so words in a message preview or a longer name that
  // contains this one do not pick the wrong row.
  const row = (name: string) => page.locator('.chat-line', { has: page.getByRole('heading', { name, exact: true }) })
  return {
    page,
    home,
    row,
    unread: (name: string) => row(name).locator('.unread-badge'),
    names: () => home.locator('.chat-line h3').allInnerTexts(),
    /** Swipes a row open and taps one of the buttons behind it. */
    async act(name: string, button: string) {
      await swipeOpen(page, row(name))
      await home
        .locator('.swipe-row', { has: row(name) })
        .getByRole('button', { name: button })
        .tap()
    },
  }
}

/** `time`, in seconds, tells when each touch happens, however busy the machine is. */
async function fingerOn(page: Page, time?: () => number) {
  // One session serves the whole gesture, since a finger stays down between calls. The points
  // given are those on the glass, and a touchEnd passes none: all fingers are lifted. Without
  // `time` the browser stamps the events on arrival.
  const devtools = await page.context().newCDPSession(page)
  return (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
    devtools.send('Input.dispatchTouchEvent', { type, touchPoints, timestamp: time?.() })
}

/** So fast that the list flies on. */
async function throwList(page: Page) {
  // The clock moves 10 ms per event while the finger moves 50 px, so the browser reckons with 5 px
  // per ms, even if the events reach it slowly.
  let time = Date.now() / 1000
  const touch = await fingerOn(page, () => (time += 0.01))
  await touch('touchStart', { x: 195, y: 300 })
  for (let y = 350; y <= 550; y += 50) await touch('touchMove', { x: 195, y })
  await touch('touchEnd')
}

async function swipeOpen(page: Page, row: Locator) {
  await row.tap({ trial: true }) // it has come to its place, and nothing lies above it
  const touch = await fingerOn(page)
  const y = (await row.boundingBox())!.y + 30
  await touch('touchStart', { x: 290, y }) // the mascot may float at the edge
  // Eight moves from 270 down to 60, so the finger travels 230 px to the left from where it
  // started. Going in steps makes it a drag and not a jump.
  for (let x = 270; x > 30; x -= 30) await touch('touchMove', { x, y })
  await touch('touchEnd')
  await atRest(page)
}

test('conversations follow what is said, and are pinned, read and deleted with a swipe', async () => {
  // Two accounts on two devices: what one says has to reach the other through the services.
  const [monkey, pig] = await Promise.all([openHome('13800000001'), openHome('13800000004')])
  await pig.row('孙悟空').tap()
  const chat = pageInFront(pig.page, 'pages/chat/chat-c2c')
  const say = async (text: string) => {
    await chat.locator('textarea').fill(text)
    await chat.getByRole('button', { name: '发送' }).tap()
  }

  await say('猴哥[微笑]开饭了')
  await monkey.row('猪八戒').getByText('开饭了').waitFor()
  // Matching by index checks the top of the list and leaves the order of the other rows open.
  await expect.poll(monkey.names).toMatchObject({ 0: '猪八戒' })
  // One message brings the badge to 2, so the test counts on one unread message being there from
  // the start.
  await expect.poll(() => monkey.unread('猪八戒').innerText()).toBe('2')
  expect(await monkey.row('猪八戒').locator('p img').getAttribute('alt')).toBe('[微笑]')

  await monkey.act('唐三藏', '置顶')
  // The row may have stood below the screen.
  await monkey.home.locator('.area').evaluate(area => area.scrollTo(0, 0))
  await expect.poll(monkey.names).toMatchObject({ 0: '唐三藏', 1: '猪八戒' })
  await monkey.act('猪八戒', '标记已读')
  await monkey.unread('猪八戒').waitFor({ state: 'detached' })
  await say('再不来就没了')
  // The count begins again at 1. Had the mark not reached the stored count, this would be 3.
  await expect.poll(() => monkey.unread('猪八戒').innerText()).toBe('1')

  await monkey.row('猪八戒').tap()
  await pageInFront(monkey.page, 'pages/chat/chat-c2c').getByText('再不来就没了').waitFor()
  await monkey.page.reload()
  await pageInFront(monkey.page, 'pages/chat/chat-c2c').getByText('再不来就没了').waitFor()
  await say('都是我的了')
  // The row below, as a swipe back uncovers it.
  const covered = monkey.page.locator('.chat-line', { hasText: '都是我的了' })
  await covered.waitFor({ state: 'attached' })
  // The message came while its chat was open on this phone, so the covered row shows the new words
  // but no badge.
  expect(await covered.locator('.unread-badge').count()).toBe(0)
  await goBack(monkey.page)
  await monkey.page.locator('[data-route="pages/chat/chat-c2c"]').waitFor({ state: 'detached' })
  await monkey.row('猪八戒').getByText('都是我的了').waitFor()
  expect(await monkey.unread('猪八戒').count()).toBe(0)

  await monkey.act('哪吒', '删除')
  await monkey.page.getByText('确定删除').tap()
  await monkey.row('哪吒').waitFor({ state: 'detached' })

  // After a reload the list is built anew, so the pin, the deletion and the read state must have
  // been kept outside the page. The pinned chat still stands above the one with the newer message.
  await monkey.page.reload()
  await monkey.row('猪八戒').getByText('都是我的了').waitFor()
  await monkey.page.waitForTimeout(1500) // the sync has brought back nothing
  expect(await monkey.names()).toMatchObject({ 0: '唐三藏', 1: '猪八戒' })
  expect(await monkey.row('哪吒').count()).toBe(0)
  expect(await monkey.unread('猪八戒').count()).toBe(0)
})

test('nobody notices a finger that rests on a chat and scrolls on, and a tap opens what was set up under it', async () => {
  const [monkey, pig] = await Promise.all([openHome('13800000001'), openHome('13800000004')])
  const name = '花果山水帘洞'
  await pig.row(name).tap()
  const say = async (text: string) => {
    const chat = pageInFront(pig.page, 'pages/chat/chat-c2cgroup')
    await chat.locator('textarea').fill(text)
    await chat.getByRole('button', { name: '发送' }).tap()
    await monkey.row(name).getByText(text).waitFor()
  }
  await say('桃子熟了')
  // Taken as a base, so the later check needs only the difference: one more message, and nothing
  // read in between.
  const unread = Number(await monkey.unread(name).innerText())
  const told: string[] = []
  monkey.page.on('request', request => request.url().includes('/commonMessage/secure/read') && told.push(request.url()))
  await monkey.page.clock.install()

  const touch = await fingerOn(monkey.page)
  const expected = monkey.page.locator('.app-page.expected')
  // Puts a finger down without lifting it and waits until the app has set up the chat's page,
  // marked `expected`, ahead of the tap. The trial tap first waits until the row stands still, so
  // the box measured after it is where the finger lands.
  async function press() {
    await monkey.row(name).tap({ trial: true })
    const { x, y } = (await monkey.row(name).boundingBox())!
    const place = { x: x + 100, y: y + 30 }
    await touch('touchStart', place)
    await expected.waitFor({ state: 'attached' })
    return place
  }
  const { x, y } = await press()
  // `say` returns once the row shows the words, so the list has changed while the finger is still
  // down.
  await say('给你留了一个') // the row moves up
  // Moving 40 px turns the press into a scroll, and the page set up for it has to go again without
  // a trace.
  await touch('touchMove', { x, y: y - 40 })
  await touch('touchEnd')
  await expected.waitFor({ state: 'detached' })
  await monkey.page.clock.fastForward(10_000) // whoever reads so long has read

  await press()
  expect(await monkey.unread(name).innerText()).toBe(String(unread + 1))
  // A handle stays with this one element, unlike a locator. That it is visible later proves that
  // the prepared page itself came to the front and was not replaced by a new one.
  const setUp = await expected.elementHandle()
  await monkey.page.evaluate(() => {
    Object.assign(window, { clicks: 0 })
    // Listening in the capture phase on the window counts a click even if a handler further down
    // stops it.
    addEventListener('click', () => (window as never as { clicks: number }).clicks++, true)
  })
  await touch('touchEnd')
  const chat = pageInFront(monkey.page, 'pages/chat/chat-c2cgroup')
  await chat.locator('textarea').waitFor()
  await chat.getByText('给你留了一个').waitFor()
  expect(await setUp!.isVisible()).toBe(true)
  // A second one would meet the page that has come in.
  expect(await monkey.page.evaluate(() => (window as never as { clicks: number }).clicks)).toBe(1)
  expect(told).toEqual([])
})

/** The page's next event of this kind keeps the phone busy for a while, once the app has seen it. */
const delayAfter = (page: Page, type: 'click' | 'touchstart') =>
  page.evaluate(type => {
    // The empty loop holds the page's only thread for 600 ms, so input that follows waits in the
    // queue and timers run late.
    const beBusy = () => {
      for (const end = performance.now() + 600; performance.now() < end;);
    }
    // On the window and without capture, this runs after the handlers on the elements below.
    // `once` leaves later events undelayed.
    addEventListener(type, beBusy, { once: true })
  }, type)

test('a menu that two quick taps open stays, however long the phone takes over the first one', async () => {
  const { page } = await openHome('13800000001')
  const { x, y, width, height } = (await page.getByLabel('添加').boundingBox())!
  await delayAfter(page, 'click')
  // Sent together, they are quick on any machine.
  const tap = () => page.touchscreen.tap(x + width / 2, y + height / 2)
  await Promise.all([tap(), tap()])
  // Time for a late second tap to close the menu again, if it were to; the click on the item then
  // shows that it stayed open.
  await page.waitForTimeout(500)
  await page.getByRole('menuitem', { name: '加好友/群' }).click()
  await pageInFront(page, 'pages/kuolie/kuolie-search').waitFor()
})

test('a tap that closes a swiped row does nothing else, however long the phone takes over it', async () => {
  const { page, home, row } = await openHome('13800000001')
  const next = row('猪八戒') // high up: a list that scrolls to show a row has closed the other one before
  await swipeOpen(page, row('林黛玉'))
  // The trial tap does not press the button. It proves that the row is open and the button behind
  // it can be reached.
  await home.getByRole('button', { name: '置顶', exact: true }).tap({ trial: true })

  await delayAfter(page, 'touchstart')
  await next.tap()
  await atRest(page)
  await page.waitForTimeout(500)
  await home.waitFor()
  // The same tap on the same row opens the chat now, so it was the open row that took the first
  // one.
  await next.tap()
  await pageInFront(page, 'pages/chat/chat-c2c').waitFor()
})

test('a tap opens the chat on which it began, and nothing besides', async () => {
  fillChats(services, 0, 60)
  // Options given here replace the defaults of openPhone, so this phone shows its movements in
  // full, and a page takes time to slide in.
  const page = await openPhone('', {
    address: services.address,
    reducedMotion: 'no-preference',
    as: PHONE,
  })
  const home = pageInFront(page, 'pages/chat/chat-home')
  const area = home.locator('.area')
  await expect.poll(() => area.evaluate(({ scrollHeight }) => scrollHeight)).toBeGreaterThan(4500)
  const scrollTop = () => area.evaluate(element => element.scrollTop)
  /** Answers how fast the list flies, in px per ms. */
  async function letFly() {
    // Starting from 3000 leaves room above, since a finger that moves down makes scrollTop fall.
    // Each try of the poll begins here again.
    await area.evaluate(element => element.scrollTo(0, 3000))
    await throwList(page)
    return area.evaluate(async element => {
      const [left, since] = [element.scrollTop, performance.now()]
      for (let frame = 0; frame < 2; frame++) await new Promise(requestAnimationFrame)
      // Positive while the list flies towards its top: from 2600 to 2560 in 32 ms gives 1.25.
      return (left - element.scrollTop) / (performance.now() - since)
    })
  }
  // Made before the throw, so that no time is lost between measuring the flight and touching the
  // list.
  const stop = await fingerOn(page)
  await expect.poll(letFly).toBeGreaterThan(0.5) // on a busy machine it may have come to rest by now
  await stop('touchStart', { x: 195, y: 400 })
  await stop('touchEnd')
  await letPass(page, 100) // what the finger has stopped is known to the page a frame later
  const stopped = await scrollTop()
  await page.waitForTimeout(500) // a chat would have opened, and a list that rests takes taps
  expect(await scrollTop()).toBe(stopped)
  expect(await page.locator('[data-route="pages/chat/chat-c2c"]').count()).toBe(0)

  const now = Date.now() / 1000
  // All events carry the same time, so to the browser the finger rests for no time at all, however
  // long the test waits before lifting it.
  const touch = await fingerOn(page, () => now)
  const place = { x: 195, y: 400 }
  const nameThere = () => document.elementFromPoint(195, 400)?.closest('.chat-line')?.querySelector('h3')?.textContent
  const name = (await (await page.waitForFunction(nameThere)).jsonValue())!

  await touch('touchStart', { x: 195, y: 550 })
  await touch('touchStart', { x: 195, y: 550 }, { x: 195, y: 650 })
  await touch('touchEnd') // of two fingers

  await touch('touchStart', place)
  // The match turns into its digits, so a name with 37 in it gives 37, and the range from 37 to 38
  // touches that chat alone.
  const number = Number(name.match(/\d+/))
  fillChats(services, number, number + 1) // takes the row to the top, and another one comes under the finger
  // The finger may be lifted only when another row lies under it; otherwise the test could not
  // tell where the tap began from where it ended.
  await expect.poll(() => page.evaluate(nameThere)).not.toBe(name)
  await touch('touchEnd')
  // Leaves out a page that is merely set up, so the count at the end concerns chats that were
  // really opened.
  const chat = page.locator('[data-route="pages/chat/chat-c2c"]:not(.expected)')
  await chat.getByText(name).first().waitFor()
  await goBack(page)
  await chat.waitFor({ state: 'detached' })

  await home.getByRole('button', { name: '搜索' }).tap()
  await page.locator('[data-route="pages/chat/chat-search"]').waitFor({ state: 'attached' })
  await touch('touchStart', { x: 30, y: 400 }) // the list still shows there
  await touch('touchEnd')
  await atRest(page)
  await pageInFront(page, 'pages/chat/chat-search').waitFor()
  expect(await chat.count()).toBe(0)
})

/** Holds the browser's moves along its history until `move` is called. */
function holdMoves(by: string) {
  const held: (() => void)[] = []
  const move = () =>
    new Promise(heard => {
      // Listening comes before the moves are let go, so the popstate they cause cannot be missed.
      addEventListener('popstate', heard, { once: true })
      held.forEach(go => go())
    })
  Object.assign(window, { move })
  const { go } = History.prototype
  History.prototype.go = function (steps) {
    held.push(() => go.call(this, steps))
  }
  // Without `navigation` the app has to go through `history.go`, which is held above. In the other
  // case both ways are held.
  if (by === 'history') return void delete (window as { navigation?: unknown }).navigation
  const { traverseTo } = Navigation.prototype
  Navigation.prototype.traverseTo = function (key) {
    // The caller gets its promise at once, but it settles only after `move` has let the real step
    // go and that has been committed.
    const committed = new Promise<NavigationHistoryEntry>((resolve, reject) =>
      held.push(() => traverseTo.call(this, key).committed!.then(resolve, reject)),
    )
    return { committed, finished: committed }
  }
}

test.each(['navigation', 'history'])(
  'a chat stays though the browser is late with the way back before it: %s',
  async by => {
    const { page, home, row } = await openHome('13800000001', page => page.addInitScript(holdMoves, by))
    const chat = pageInFront(page, 'pages/chat/chat-c2c')
    await row('林黛玉').tap()
    await tapNext(chat.getByLabel('返回'))
    await home.waitFor()
    await letPass(page, 1200) // the app no longer waits for a browser that may never answer
    // The second chat opens while the browser still owes the step back from the first. Once that
    // step arrives, the app must not take it for leaving this chat.
    await row('唐三藏').tap()
    await letPass(page, 500)
    await page.evaluate(() => (window as never as { move(): Promise<void> }).move())
    await chat.getByText('唐三藏').first().waitFor()
    await inStep(page)
  },
)

test('without a network the list is there, and conversations open', async () => {
  const { page, home, row } = await openHome('13800000002')
  // Groups come last.
  for (const text of ['大人，不好了', '昨夜风大']) await home.getByText(text).waitFor()
  // The sync must be through before the network goes, as the conversations have to come from the
  // device afterwards.
  await home.getByText('收取中').waitFor({ state: 'detached' })
  const context = page.context()
  const loseNetwork = async (request: Request) => {
    // The account is known by now; nothing more gets through.
    if (!request.url().includes('getUserUnRead')) return
    // Taken off before the network is cut, so the handler acts once and later requests do not run
    // it again.
    page.off('request', loseNetwork)
    await context.setOffline(true)
  }
  page.on('request', loseNetwork)
  await page.reload()
  const notice = home.getByText('网络不可用')
  await notice.waitFor()
  await row('孙悟空').waitFor()
  const place = async () => (await row('孙悟空').boundingBox())!.y
  const before = await place()

  await context.setOffline(false)
  await notice.waitFor({ state: 'detached' })
  // Exactly the same height: the notice must not push the rows down while it shows and let them
  // jump back when it goes.
  expect(await place()).toBe(before) // a finger may be on its way there
  // The icon of a tab that was never open has been fetched, and the last of the pages that the home tab leads to.
  const isFetched = () => {
    const names = performance.getEntriesByType('resource').map(({ name }) => name)
    return ['my_active', 'kuolie-add-friend'].every(part => names.some(name => name.includes(part)))
  }
  await page.waitForFunction(isFetched)
  await context.setOffline(true)
  await row('孙悟空').tap()
  const talk = talkOn(page, 'pages/chat/chat-c2c')
  await talk.chat.getByText('昨夜风大').waitFor()
  await talk.openPanel()
  await talk.chat.getByRole('button', { name: '骰子' }).tap()
  const die = talk.last.getByAltText('骰子')
  // A picture that failed to load has a natural width of 0, so this tells a drawn die from a
  // broken one.
  await expect.poll(() => die.evaluate((it: HTMLImageElement) => it.naturalWidth)).toBeGreaterThan(0)
})

test('a system notice that comes while others are read shows among them, and is read', async () => {
  const { page, home } = await openHome('13800000012')
  // Calls the server's function directly in the running services, so the notice needs no second
  // phone.
  const tell = (text: string) => sendSystemNotice(services.world, accountId('13800000012'), '灯会', text)
  const entry = home.getByRole('button', { name: '系统消息' })
  tell('灯会(今晚)开始')
  await entry.getByText('2', { exact: true }).waitFor()
  await tapNext(entry)
  const notices = pageInFront(page, 'pages/chat/chat-system-notify-list')
  // An exact match finds the words in brackets only if they stand in an element of their own,
  // without the rest of the notice.
  await notices.getByText('今晚', { exact: true }).waitFor()
  tell('灯会散了')
  await notices.getByText('灯会散了').waitFor()
  await goBack(page)
  await home.waitFor()
  // No digit may be left, so the notice that came while the list was open counts as read too.
  await entry.getByText(/\d/).waitFor({ state: 'detached' })
})
