/*
 * Drives the app's widgets in a browser by touch and checks what a user would notice: where things
 * stand, what is chosen, and what is shown, kept or saved. The tests up to the last open one
 * subject of the gallery page and find their elements there; the last walks through ordinary pages
 * instead. Gestures go through `fingersOf`, whose moves leave the fingers down, so a test can look
 * at the page in the middle of a gesture before it lifts. What moves or loads is polled, and
 * `atRest` comes before steps that need a still page.
 */
import { readFileSync } from 'node:fs'
import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { seededRoleId } from '../server/seed/role-id'
import { atRest, follow, goBack, letPass, useBrowser, visit } from './browser'

const { openPhone } = useBrowser()

type Point = [x: number, y: number]

/**
 * The options are spread after the viewport and may replace it, but `as` comes last, so the user
 * is the same in every gallery. It returns once the first specimen is there.
 */
async function openGallery(subject: string, width = 390, options: Parameters<typeof openPhone>[1] = {}) {
  const viewport = { width, height: 844 }
  const page = await openPhone('', { viewport, ...options, as: '13800000002' })
  await follow(page, `pages/test/gallery?subject=${subject}`)
  await page.locator('.specimen').first().waitFor()
  return page
}

/**
 * Sends touches through the browser's own protocol, since a swipe or pinch needs several points
 * over time. A finger's index is its id, which ties its moves to its start. `move` does not lift:
 * each gesture needs a `lift` before the next begins.
 */
async function fingersOf(page: Page) {
  const session = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', points: Point[] = []) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints: points.map(([x, y], id) => ({ x, y, id })) })
  /** Each finger goes from its first point to its second; then all rest for a moment. */
  async function move(...fingers: [Point, Point][]) {
    // The points at a share of the way: a finger going from x 300 to x 100 is at 300 for 0, at 200
    // for 0.5 and at 100 for 1.
    const at = (share: number) =>
      fingers.map(([[x, y], to]): Point => [x + (to[0] - x) * share, y + (to[1] - y) * share])
    await touch('touchStart', at(0))
    for (let step = 1; step <= 10; step++) {
      await touch('touchMove', at(step / 10))
      await page.waitForTimeout(16)
    }
    await page.waitForTimeout(100)
  }
  return { touch, move, lift: () => touch('touchEnd') }
}

test('texts are cut where the screen breaks them, whatever the width', async () => {
  const page = await openGallery('text', 360)
  for (const width of [360, 390, 431]) {
    await page.setViewportSize({ width, height: 844 })
    // Drawn in that width, and the texts with it.
    await page.waitForFunction(width => innerWidth === width, width)
    // The first callback runs before a frame is painted, the second in the frame after it, so by
    // then the new width has been laid out and drawn.
    await page.evaluate(() => new Promise(drawn => requestAnimationFrame(() => requestAnimationFrame(drawn))))
    // For each cut text, counts its lines, squeezes two wide characters in before the tail and
    // counts again. The first count shows that the text fills its wanted lines, the second that it
    // could not have held more.
    const cuts = await page.locator('.c-inline-clamp-text:has(.tail:not(.measured))').evaluateAll(texts =>
      texts.map(text => {
        const tail = text.querySelector('.tail')!
        const lineHeight = parseFloat(getComputedStyle(text).lineHeight)
        // Height over line height, rounded because either may be fractional: 71.6 px at 24 px a
        // line are 3 lines.
        const lines = () => Math.round(text.scrollHeight / lineHeight)
        const [before, wanted] = [lines(), Number(getComputedStyle(text).getPropertyValue('--lines'))]
        // One more character of the widest kind has no room, unless a line feed ended the text.
        tail.before('国国')
        const after = lines()
        // Read after the insertion, so the pattern finds a text whose last character before the
        // tail was `c`. There the rest of the line was free, and the line count must stay as it
        // was.
        return { before, wanted, after, ends: text.textContent!.includes('c国国…') }
      }),
    )
    // Without this, a selector that matches nothing would let the loop below pass with nothing
    // checked.
    expect(cuts.length).toBeGreaterThan(3)
    for (const { before, wanted, after, ends } of cuts) {
      expect(before).toBe(wanted)
      expect(after).toBe(ends ? wanted : wanted + 1)
    }
    // Throws away the characters put in by the measurement, so that the next width starts from
    // untouched texts.
    await page.reload()
    await page.locator('.specimen').first().waitFor()
  }
  const story = page.locator('.c-inline-clamp-text').first()
  await story.getByText('展开').tap()
  await expect.poll(() => story.innerText()).toContain('翅膀还在滴水。收起')
  await story.getByText('收起').tap()
  await expect.poll(() => story.innerText()).toMatch(/…展开$/)
  await story.getByText('@孙悟空').tap()
  await page.getByText('角色 1').waitFor()
  const replaced = page.locator('.replaced')
  const replace = page.getByText('换一段文字')
  await replace.tap()
  await expect.poll(() => replaced.innerText()).toMatch(/…展开$/)
  await page.getByText('移出屏幕').tap()
  for (const text of ['还在路上', /^夜里/]) {
    await replace.tap()
    await expect.poll(() => replaced.innerText()).toMatch(text)
  }
  // The long text is already in place but shows no tail while it is off the screen; the tail comes
  // once it is moved back.
  expect(await replaced.getByText('展开').isVisible()).toBe(false)
  await page.getByText('移回屏幕').tap()
  await replaced.getByText('展开').waitFor()
  // Too long to open in place.
  await page.getByRole('button', { name: '全文' }).tap()
  await page.getByText('打开详情').waitFor()
})

test('panels follow the finger, leave vertical scrolling alone and keep their place', async () => {
  const page = await openGallery('tabs')
  const { move, lift } = await fingersOf(page)
  const tabs = page.locator('.gallery .c-keep-alive-wrapper').first()
  const chosen = () => tabs.locator('[aria-selected=true]').first().innerText()
  const panel = tabs.locator('[role=tabpanel]').first()
  const box = (await panel.boundingBox())!
  const y = box.y + 150

  await move([
    [200, y],
    [200, y - 100],
  ])
  await lift()
  await letPass(page, 100) // what a finger scrolls is known to the page a frame later
  // Kept for the end of the test, where the panel must still have this scroll position after two
  // changes of tab.
  const place = await panel.evaluate(element => element.scrollTop)
  expect(place).toBeGreaterThan(50)

  await move([
    [300, y],
    [150, y],
  ])
  // Looked at while the finger is still down. A precision of -1.5 allows about 16 px either way,
  // so after 150 px of travel the panel must stand between about -151 and -119.
  await expect.poll(async () => (await panel.boundingBox())!.x).toBeCloseTo(-135, -1.5)
  await lift()
  await expect.poll(chosen).toMatch(/^背包/)
  await atRest(page)
  // The third tab is not open yet: its panel springs back.
  await move([
    [300, y],
    [100, y],
  ])
  await lift()
  await page.getByText('该功能暂未开放').waitFor()
  expect(await chosen()).toMatch(/^背包/)
  await move([
    [100, y],
    [300, y],
  ])
  await lift()
  await expect.poll(chosen).toBe('礼物')
  expect(await panel.evaluate(element => element.scrollTop)).toBe(place)

  await page.getByText('礼物 35').evaluate(element => element.scrollIntoView())
  await expect.poll(async () => (await page.locator('.sticky .head').boundingBox())!.y).toBe(0)
})

test('a slow finger changes the panel after 51 px', async () => {
  const page = await openGallery('tabs')
  const { move, lift } = await fingersOf(page)
  const tabs = page.locator('.gallery .c-keep-alive-wrapper').first()
  const chosen = () => tabs.locator('[aria-selected=true]').first().innerText()
  const { y } = (await tabs.locator('[role=tabpanel]').first().boundingBox())!
  // The order matters: 50 px must leave the first tab chosen, so that the 51 px after it start
  // from the same panel.
  for (const [way, tab] of [
    [50, /^礼物/],
    [51, /^背包/],
  ] as const) {
    await move([
      [300, y + 150],
      [300 - way, y + 150],
    ])
    await lift()
    // The first tab's name matches even before the gesture, so the check has to wait until a
    // change of panel would have finished.
    await atRest(page)
    await expect.poll(chosen).toMatch(tab)
  }
})

test('dialogs, menus and tooltips stand over the page, whatever opens them', async () => {
  const page = await openGallery('floating')
  const boxOf = async (selector: string) => (await page.locator(selector).filter({ visible: true }).boundingBox())!
  const places: [tab: string, opener: string][] = [
    ['列表', '第3行'],
    ['滚动', '滚动处'],
  ]
  // Gathers the dialog's colour from both themes and both places. Two in the end means that each
  // theme has its own and that the place makes no difference.
  const backgrounds = new Set()
  for (const theme of ['☾', '☀']) {
    for (const [tab, name] of places) {
      await page.getByRole('tab', { name: tab }).tap()
      await atRest(page)
      const parts = page.locator('.floating-parts', { hasText: name })
      await parts.scrollIntoViewIfNeeded()
      const button = (text: string) => parts.getByRole('button', { name: text, exact: true })

      await button('说明').tap()
      const anchor = (await button('说明').boundingBox())!
      const tip = () => boxOf('.tooltip-bubble').then(({ x, width }) => x + width / 2)
      await expect.poll(tip).toBeCloseTo(anchor.x + anchor.width / 2, 0)
      await atRest(page)
      const { y, height } = await boxOf('.tooltip-bubble')
      // The gap is measured on whichever side the bubble stands. Below an anchor at y 100 with
      // height 40, a bubble at y 148 gives 148 - 100 - 40 = 8.
      expect(y > anchor.y ? y - anchor.y - anchor.height : anchor.y - y - height).toBeCloseTo(8, 0)
      await button('说明').tap()

      await button('菜单').tap()
      await atRest(page)
      const opener = (await button('菜单').boundingBox())!
      const menu = await boxOf('.c-popover')
      expect(menu.x).toBeCloseTo(opener.x, 0)
      expect(menu.y > opener.y ? menu.y - opener.y - opener.height : opener.y - menu.y - menu.height).toBeCloseTo(10, 0)
      await page.getByRole('menuitem', { name: '免打扰' }).tap()
      await parts.getByText('免打扰').waitFor()

      await button('对话框').tap()
      await atRest(page)
      const dialog = await boxOf('.van-popup')
      // The middle of the 390 by 844 screen, even for a dialog opened from inside a scrolled or
      // tabbed area.
      expect(dialog.x + dialog.width / 2).toBeCloseTo(195, 0)
      expect(dialog.y + dialog.height / 2).toBeCloseTo(422, 0)
      backgrounds.add(await page.locator('.van-popup:visible').evaluate(it => getComputedStyle(it).backgroundColor))
      await page.evaluate(() => window.standIn!.key('backbutton'))
      await page.locator('.van-popup:visible').waitFor({ state: 'hidden' })
    }
    // Switches the theme for the next round; the second tap, on the other sign, switches it back.
    await page.getByRole('button', { name: theme }).tap()
  }
  expect(backgrounds.size).toBe(2)
})

test('a list that is pulled down and pushed back to where it was hangs nowhere', async () => {
  const page = await openGallery('controls')
  const { x, y } = (await page.locator('.specimen .pull-refresh').boundingBox())!
  const fingers = await fingersOf(page)
  const track = page.locator('.specimen .van-pull-refresh__track')
  const place = () => track.evaluate(it => (it as HTMLElement).style.transform)
  await fingers.move([
    [x + 50, y + 20],
    [x + 50, y + 40],
  ])
  await expect.poll(place).not.toBe('')
  // Sent as a bare touch, because `move` would begin with a new `touchStart`, and this has to be
  // the same finger coming back to where it started.
  await fingers.touch('touchMove', [[x + 50, y + 20]])
  await fingers.lift()
  await expect.poll(place).toBe('')
})

test('neither a page that comes late nor a header that grows moves the reader', async () => {
  const page = await openGallery('list')
  const area = page.locator('[data-sample="around"] .scroll-area')
  await area.getByText(/^1 /).waitFor()
  const ended = await area.evaluate(element => {
    element.scrollTo(0, element.scrollHeight)
    return element.scrollHeight
  })
  // The height grows when the next rows arrive. The position must then still lie below the old
  // height, so the reader was not carried along to the new end.
  await expect.poll(() => area.evaluate(element => element.scrollHeight)).toBeGreaterThan(1.5 * ended)
  expect(await area.evaluate(element => element.scrollTop)).toBeLessThan(ended)

  const feed = page.locator('.feed-list').first()
  const row = feed.getByText(/^5 /)
  const place = () => row.evaluate(it => Math.round(it.getBoundingClientRect().top))
  await row.waitFor()
  await feed.evaluate(it => it.scrollTo(0, 300))
  const before = await place()
  await feed.locator('.banner').evaluate((it: HTMLElement) => (it.style.height = `${it.offsetHeight + 90}px`))
  // The list was scrolled to 300 and its header grows by 90, so keeping the row in place takes a
  // position near 390. The row itself may be off by a pixel of rounding.
  await expect.poll(() => feed.evaluate(it => it.scrollTop)).toBeGreaterThan(350)
  expect(Math.abs((await place()) - before)).toBeLessThan(2)
})

test('a bar that comes above a list, or a keyboard below a chat, leaves the rows where they are read', async () => {
  const page = await openGallery('list')
  const placeOf = (row: Locator) => row.evaluate(it => Math.round(it.getBoundingClientRect().top))
  const feed = page.locator('.feed-list').first()
  const row = feed.getByText(/^5 /)
  await row.waitFor()
  const addBar = () =>
    feed.evaluate(it => {
      // In a column the bar takes its 64 px from the list, whose top moves down by as much. From
      // 300 the list has to scroll to about 364 to hold the row, and back to about 300 when the
      // bar goes.
      Object.assign(it.parentElement!.style, { display: 'flex', flexDirection: 'column' })
      it.before(Object.assign(document.createElement('div'), { className: 'bar', style: 'flex: none; height: 64px' }))
    })
  await addBar()
  await letPass(page, 100)
  expect(await feed.evaluate(it => it.scrollTop)).toBe(0) // at its top it goes on showing its first rows
  await feed.evaluate(it => it.previousElementSibling!.remove())

  await feed.evaluate(it => it.scrollTo(0, 300))
  const before = await placeOf(row)
  await addBar()
  await expect.poll(() => feed.evaluate(it => it.scrollTop)).toBeGreaterThan(350)
  expect(Math.abs((await placeOf(row)) - before)).toBeLessThan(2)
  await feed.evaluate(it => it.previousElementSibling!.remove())
  await expect.poll(() => feed.evaluate(it => it.scrollTop)).toBeLessThan(310)
  expect(Math.abs((await placeOf(row)) - before)).toBeLessThan(2)

  await follow(page, 'pages/test/gallery?subject=conversation')
  const chat = page.locator('.chat-list')
  // Stands in for a keyboard by shrinking the chat's parent: 300 leaves 400 of the 700 px.
  const setKeyboard = (height: number) =>
    chat.evaluate((it, height) => (it.parentElement!.style.height = `${700 - height}px`), height)
  await setKeyboard(0)
  await chat.locator('article').last().waitFor()
  await setKeyboard(300)
  expect(await chat.evaluate(it => it.scrollTop)).toBe(0) // along with the newest message
  await setKeyboard(0)
  // This list counts from its newest message: 0 is the bottom, and older messages lie at negative
  // positions.
  await chat.evaluate(it => it.scrollTo(0, -500))
  // A handle stays with this one element, whereas a locator would look for the sixth from the end
  // anew each time.
  const read = (await chat.locator('article').elementHandles()).at(-6)!
  const place = () => read.evaluate(it => Math.round((it as Element).getBoundingClientRect().top))
  const held = await place()
  await setKeyboard(300)
  // The lower edge rises by 300 px, so a reader at -500 keeps the same rows in place only at about
  // -800.
  await expect.poll(() => chat.evaluate(it => it.scrollTop)).toBeLessThan(-750)
  expect(Math.abs((await place()) - held)).toBeLessThan(2)
})

test('the media preview: swipe, pinch, move about, and back by the key', async () => {
  const page = await openGallery('media')
  const { move, lift } = await fingersOf(page)
  await page.locator('.specimen button').first().tap()
  const preview = page.locator('.media-preview')
  await preview.getByText('1/5').waitFor()
  const turns: [from: number, to: number, shown: string][] = [
    [300, 100, '2/5'],
    [5, 250, '1/5'], // from the edge that leads back where nothing covers the page
    [300, 100, '2/5'],
  ]
  for (const [from, to, shown] of turns) {
    await atRest(page)
    await move([
      [from, 400],
      [to, 400],
    ])
    await lift()
    await preview.getByText(shown).waitFor()
  }
  await atRest(page)

  const picture = preview.locator('.picture').nth(1)
  const width = async () => (await picture.boundingBox())!.width
  // Two fingers move apart along a diagonal, from about 141 px to about 283 px between them. That
  // doubles the picture from 390 to 780 px, give or take 50.
  await move(
    [
      [150, 350],
      [100, 300],
    ],
    [
      [250, 450],
      [300, 500],
    ],
  )
  await lift()
  await expect.poll(width).toBeCloseTo(780, -2)
  // One finger now moves the picture, not the row.
  await move([
    [300, 400],
    [200, 400],
  ])
  await lift()
  await preview.getByText('2/5').waitFor()
  await goBack(page)
  await preview.waitFor({ state: 'detached' })
  expect(await page.locator('.specimen').count()).toBeGreaterThan(0)

  // It closes under the finger, and opens again in its place.
  await page.locator('.specimen button').first().tap()
  await preview.waitFor()
  await page.waitForTimeout(300)
  // The finger stays down while the key closes the preview, and is lifted when the preview is
  // gone. Opened again, the first picture must be at 0 and not 200 px aside, where the drag had
  // taken it.
  await move([
    [300, 400],
    [100, 400],
  ])
  await page.evaluate(() => window.standIn!.key('backbutton'))
  await preview.waitFor({ state: 'detached' })
  await lift()
  await page.locator('.specimen button').first().tap()
  await expect.poll(async () => (await preview.locator('.picture').first().boundingBox())?.x).toBe(0)
})

test('a double tap on a picture opens it for good', async () => {
  const page = await openGallery('media', 390, { reducedMotion: 'no-preference' })
  await atRest(page)
  const { x, y } = (await page.locator('.specimen button').first().boundingBox())!
  // Sent together, they are quick on any machine.
  await Promise.all([page.touchscreen.tap(x + 20, y + 10), page.touchscreen.tap(x + 20, y + 10)])
  // Time for a second tap to do its harm: a look right after the taps could still find a preview
  // that is about to close.
  await page.waitForTimeout(1000)
  expect(await page.locator('.media-preview').count()).toBe(1)
})

test('a video plays while it is in front', async () => {
  const page = await openGallery('media')
  // The gallery's video address leads to no file, so the test answers it with a clip of its own.
  await page.route('**/nowhere.mp4', route =>
    route.fulfill({ contentType: 'video/webm', path: 'tests/fixtures/clip.webm' }),
  )
  const { move, lift } = await fingersOf(page)
  await page.locator('.specimen button').nth(4).tap()
  // `paused` turns false as soon as playing is asked for; a time above zero shows that the clip
  // has really advanced.
  const isPlaying = () => page.locator('video').evaluate((it: HTMLVideoElement) => !it.paused && it.currentTime > 0)
  await expect.poll(isPlaying).toBe(true)
  await move([
    [100, 400],
    [300, 400],
  ])
  await lift()
  await page.getByText('4/5').waitFor()
  await expect.poll(isPlaying).toBe(false)
  await atRest(page)
  await move([
    [300, 400],
    [100, 400],
  ])
  await lift()
  await expect.poll(isPlaying).toBe(true)
  // Behind the last comes the first.
  await move([
    [300, 400],
    [100, 400],
  ])
  await lift()
  await page.getByText('1/5').waitFor()
  await expect
    .poll(() => page.locator('.media-preview .picture').first().boundingBox())
    .toMatchObject({ x: 0, width: 390 })
})

test('a web picture is downloaded once, kept over a restart, and replaced when its copy is damaged', async () => {
  const page = await openGallery('media')
  let downloads = 0
  await page.context().route('https://media.test/**', route => {
    downloads++
    // The picture comes from another origin, and the page may read its bytes only if the reply
    // allows it.
    const headers = { 'Access-Control-Allow-Origin': '*', 'Content-Type': 'image/webp' }
    return route.fulfill({ headers, body: readFileSync('public/content/portraits/alice.webp') })
  })
  await follow(page, 'pages/test/gallery?subject=media&picture=https://media.test/a.png')
  // A `blob:` address shows that the picture comes from bytes the page holds, and a natural width
  // above zero that they could be decoded.
  const isShown = () =>
    page.locator('.web').evaluate((it: HTMLImageElement) => it.src.startsWith('blob:') && it.naturalWidth > 0)
  await expect.poll(isShown).toBe(true)
  // The index has to be written before the reload, or the new page would not know of the copy and
  // would download again.
  await page.waitForFunction(() => localStorage.getItem('mediaFileCacheIndex')?.includes('https://media.test/a.png'))
  await page.reload()
  await expect.poll(isShown).toBe(true)
  expect(downloads).toBe(1)

  await page.evaluate(async () => {
    // Walks the page's private file system and overwrites each file below `media-cache`, however
    // deep; `inside` is handed down so that subfolders count too. The index in `localStorage`
    // stays, so the next load still expects a good copy.
    const damage = async (folder: FileSystemDirectoryHandle, inside: boolean) => {
      for await (const [name, entry] of folder.entries()) {
        if (entry.kind === 'directory')
          await damage(entry as FileSystemDirectoryHandle, inside || name === 'media-cache')
        else if (inside) {
          const file = await (entry as FileSystemFileHandle).createWritable()
          await file.write('damaged')
          await file.close()
        }
      }
    }
    await damage(await navigator.storage.getDirectory(), false)
  })
  await page.reload()
  await expect.poll(isShown).toBe(true)
  expect(downloads).toBe(2)
})

test('a picture is cut to the wanted shape and handed back', async () => {
  const page = await openGallery('media')
  await page.getByText('头像裁剪').tap()
  const choosing = page.waitForEvent('filechooser')
  await page.getByText('选择图片').tap()
  await (await choosing).setFiles('public/static/common/role_home_head1.png')
  const confirm = page.getByRole('button', { name: '确定' })
  await expect.poll(() => confirm.isEnabled()).toBe(true)
  // The phone's back key does not leave: the chooser waits for an answer.
  await goBack(page)
  await page.getByRole('button', { name: '旋转' }).tap()
  await confirm.tap()
  const cut = page.locator('.cut')
  await cut.waitFor()
  const { width, height } = await cut.evaluate((it: HTMLImageElement) =>
    it.decode().then(() => ({ width: it.naturalWidth, height: it.naturalHeight })),
  )
  // 352 / 370 is about 0.951, and one digit of precision allows 0.05 either way, as whole pixels
  // cannot meet the ratio exactly.
  expect(width / height).toBeCloseTo(352 / 370, 1)
  expect(Math.max(width, height)).toBeLessThanOrEqual(1024)
})

test('a part of the page is saved as a picture, once for two taps', async () => {
  const page = await openGallery('media')
  const saved: string[] = []
  page.on('download', file => saved.push(file.suggestedFilename()))
  const button = page.getByText('保存名片')
  // Both clicks happen in one go inside the page, so nothing can be redrawn or disabled by a later
  // frame between them.
  await button.evaluate((it: HTMLElement) => (it.click(), it.click()))
  await page.getByText('保存成功').waitFor()
  await expect.poll(() => saved).toEqual([expect.stringMatching(/\.png$/)])
})

test('a picture that is held offers to be saved', async () => {
  const page = await openGallery('media')
  const held = page.locator('.held')
  await held.scrollIntoViewIfNeeded()
  const { x, y } = (await held.boundingBox())!
  const { move, lift } = await fingersOf(page)
  const point: Point = [x + 30, y + 30]
  // From a point to itself: the finger stays where it is for at least 260 ms, and remains down
  // until the offer appears.
  await move([point, point])
  const save = page.getByText('保存图片到相册')
  await save.waitFor()
  await lift()
  await save.tap()
  await page.getByText('保存成功').waitFor()
})

test('who hears the pages instead of seeing them is told what each button, field, picture and dialog is', async () => {
  const page = await openPhone('', { as: '13800000002' })
  const devtools = await page.context().newCDPSession(page)
  const told = ['button', 'link', 'tab', 'menuitem', 'checkbox', 'switch', 'textbox', 'image', 'dialog']
  // Reads the browser's accessibility tree and returns the elements that have one of these roles
  // but no name. They come back as tag and attributes, so that a failure shows which element is
  // meant.
  async function nameless() {
    const { nodes } = await devtools.send('Accessibility.getFullAXTree')
    const silent = nodes.filter(({ ignored, role, name }) => !ignored && told.includes(role?.value) && !name?.value)
    return Promise.all(
      silent.map(async ({ backendDOMNodeId: backendNodeId }) => {
        const { node } = await devtools.send('DOM.describeNode', { backendNodeId })
        return [node.localName, ...(node.attributes ?? [])].join(' ')
      }),
    )
  }
  for (const [address, shown] of [
    ['pages/star/star-home', '精华'],
    ['pages/common/choose-publish', '写点什么'],
    ['pages/chat/chat-friend-list', '我的好友'],
    [`pages/role/role-home?id=${seededRoleId('02/lin-daiyu')}`, '守护热爱'],
    ['pages/my/my-card', '分享名片'],
    ['pages/my/my-wallet', '¥ 6'],
    ['pages/common/prop-store', '玫瑰'],
    ['pages/my/my-bag', '玫瑰'],
  ] as const) {
    const [route, query] = address.split('?')
    const there = await visit(page, route!, query)
    await there.getByText(shown).first().waitFor()
    // Polled, since a name may come with content that loads later; the address in the message
    // tells which page failed.
    await expect.poll(nameless, { message: address }).toEqual([])
  }
})
