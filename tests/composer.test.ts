import { expect, test } from 'vitest'
import type {} from '../src/host/stand-in'
import { atRest, follow, stopClock, told, useBrowser } from './browser'

const { openPhone } = useBrowser()

/** The composer in the gallery: what it sends is listed above it. */
async function openComposer(state = 'chat', options?: Parameters<typeof openPhone>[1]) {
  const page = await openPhone('', { ...options, as: '13800000011' })
  await follow(page, `pages/test/gallery?subject=composer&state=${state}`)
  const field = page.locator('.chat-reply-inner textarea')
  await field.waitFor({ state: 'attached' })
  const devtools = await page.context().newCDPSession(page)
  return {
    page,
    field,
    events: page.locator('.list p'),
    /** What an input method shows while it composes, then what it leaves. */
    async compose(steps: string[], result: string, replaced?: { replacementStart: number; replacementEnd: number }) {
      for (const text of steps) {
        const cursor = text.length
        await devtools.send('Input.imeSetComposition', {
          text,
          selectionStart: cursor,
          selectionEnd: cursor,
          ...replaced,
        })
      }
      if (result) await devtools.send('Input.insertText', { text: result })
    },
    /** By one finger in the middle, or by those at the given places; without a place all leave. */
    touch: (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number, ...xs: number[]) =>
      devtools.send('Input.dispatchTouchEvent', {
        type,
        touchPoints: y === undefined ? [] : (xs.length ? xs : [195]).map(x => ({ x, y, id: x })),
      }),
    /** The text with "|" for the cursor. */
    text: () =>
      field.evaluate(
        (it: HTMLTextAreaElement) => it.value.slice(0, it.selectionEnd) + '|' + it.value.slice(it.selectionEnd),
      ),
  }
}

test('an input method composes in the middle of a text, and anew a word that stands there', async () => {
  const { page, field, compose, text } = await openComposer()
  await field.tap()
  await page.keyboard.insertText('今天很好')
  await page.keyboard.press('ArrowLeft')
  await page.keyboard.press('ArrowLeft')
  await compose(['t', 'tian', 'tian qi'], '天气')
  await expect.poll(text).toBe('今天天气|很好')

  await page.keyboard.insertText(' hel')
  await compose(['hello'], 'hello', { replacementStart: 5, replacementEnd: 8 })
  await expect.poll(text).toBe('今天天气 hello|很好')

  // One that loses the text around what it composes.
  await field.evaluate(it =>
    it.addEventListener('compositionend', () => ((it as HTMLTextAreaElement).value = '啊'), {
      once: true,
      capture: true,
    }),
  )
  await compose(['a'], '啊')
  await expect.poll(text).toBe('今天天气 hello啊|很好')
})

test('what ends a composition keeps what it has, and nothing of it comes back', async () => {
  const { page, field, events, compose, text } = await openComposer()
  await field.tap()
  await page.keyboard.insertText('早')
  await page.keyboard.press('ArrowLeft')
  await compose(['ni'], '')
  await page.getByLabel('语音').tap()
  await page.getByLabel('键盘').tap()
  await expect.poll(text).toBe('ni|早')
  await compose(['hao'], '')
  await page.getByText('【】').tap()
  await expect.poll(text).toBe('nihao【|】早')

  await compose(['xiao'], '')
  await page.getByText('发送').tap()
  await expect.poll(() => events.allInnerTexts()).toEqual(['text nihao【xiao】早'])
  await compose(['hao'], '好')
  await expect.poll(text).toBe('好|')
})

test('mentions and emoji go as a whole, and the cursor stays where it was', async () => {
  const { page, field, text } = await openComposer('group')
  await field.tap()
  await page.keyboard.insertText('早')
  await page.keyboard.type('@')
  await expect.poll(text).toBe('早@小明(1234) |')
  await page.getByLabel('表情', { exact: true }).tap()
  await page.getByLabel('[微笑]').first().tap()
  await page.getByLabel('[强]').first().tap()
  await page.getByLabel('删除').tap()
  await page.getByLabel('键盘').tap()
  await expect.poll(text).toBe('早@小明(1234) [微笑]|')
  await page.keyboard.press('Backspace')
  await page.keyboard.press('ArrowLeft')
  await page.keyboard.press('ArrowLeft')
  await page.keyboard.press('Backspace')
  await expect.poll(text).toBe('早|')
  await page.getByText('皮上说').tap()
  await page.keyboard.insertText('【')
  await page.keyboard.press('Backspace')
  await page.getByText('【】').tap()
  await page.keyboard.insertText('笑')
  await expect.poll(text).toBe('早【笑|】')
})

test('emoji that a lost network kept away come when it is back', async () => {
  const pictures = /assets\/emoji/
  const { page, field } = await openComposer('chat', {
    prepare: page => page.route(pictures, route => route.abort()),
  })
  await field.tap()
  await page.getByLabel('表情', { exact: true }).tap()
  const smile = page.getByLabel('[微笑]').locator('img').first()
  await expect.poll(() => smile.evaluate(it => getComputedStyle(it).visibility)).toBe('hidden') // not broken
  await page.unroute(pictures)
  await page.evaluate(() => window.standIn!.network('wifi'))
  await smile.waitFor()
  await expect.poll(() => smile.evaluate((it: HTMLImageElement) => it.naturalWidth)).toBeGreaterThan(0)
})

test('two thumbs on the delete key delete no more than they hold it', async () => {
  const { page, field, touch, text } = await openComposer()
  await field.tap()
  await page.keyboard.insertText('字'.repeat(200))
  await page.getByLabel('表情', { exact: true }).tap()
  await atRest(page)
  const box = (await page.getByLabel('删除').boundingBox())!
  const [left, right, y] = [Math.round(box.x) + 10, Math.round(box.x) + 20, box.y + 10]
  await touch('touchStart', y, left)
  await touch('touchStart', y, left, right)
  await touch('touchEnd', y, right)
  await touch('touchEnd')
  const before = await text()
  await page.waitForTimeout(600)
  expect(await text()).toBe(before)
})

test('the bar unfolds for whoever writes, and folds when the page asks', async () => {
  const { page, field } = await openComposer()
  const bar = page.locator('.chat-reply-inner')
  await field.tap()
  await expect.poll(() => bar.getAttribute('class')).not.toContain('concise')
  await page.locator('.list').tap({ position: { x: 20, y: 20 } })
  await expect.poll(() => bar.getAttribute('class')).toContain('concise')
  await field.tap()
  await expect.poll(() => bar.getAttribute('class')).not.toContain('concise')
})

test('what the page refuses stays with the user: a text, and a plot line', async () => {
  const { page, field, events, text } = await openComposer('blocked')
  await field.tap()
  await page.keyboard.insertText('在吗')
  await page.getByText('发送', { exact: true }).tap()
  await page.getByText('对方已被你屏蔽，无法发送').waitFor()
  await expect.poll(text).toBe('在吗|')

  const plot = page.locator('.my-plot-database textarea')
  await page.getByText('加剧情').tap()
  await plot.fill('天色忽然暗了下来')
  await page.getByRole('button', { name: '确定' }).tap()
  await plot.waitFor({ state: 'hidden' })
  await page.getByText('加剧情').tap()
  await expect.poll(() => plot.inputValue()).toBe('天色忽然暗了下来')
  expect(await events.count()).toBe(0)
})

test('a role that may not speak finds nothing to tap, and its draft once it may', async () => {
  const { page, field } = await openComposer('group')
  await field.tap()
  await page.keyboard.insertText('早')
  await page.getByText('low level').tap()
  await page.getByText('本群仅限角色等级≥10级可发言').waitFor()
  expect(await page.locator('.chat-reply-inner :is(button, textarea):not(:disabled, [inert] *)').count()).toBe(0)
  await page.getByText('group', { exact: true }).tap()
  await expect.poll(() => field.inputValue()).toBe('早')
})

test('a panel takes the place of the keyboard, and the keyboard that of a panel', async () => {
  const { page, field } = await openComposer()
  const keyboard = (height: number) => page.evaluate(height => window.standIn!.keyboard(height, 250), height)
  const top = async () => Math.round((await page.getByText('发送').boundingBox())!.y)
  await field.tap()
  await atRest(page) // the bar has unfolded
  const low = await top()
  await keyboard(310)
  const high = low - 310
  expect(await top()).toBe(high)

  await page.getByLabel('表情', { exact: true }).tap()
  expect(await top()).toBe(high)
  await keyboard(0)
  expect(await top()).toBe(high)
  await page.getByLabel('更多').tap()
  expect(await top()).toBe(high)

  await field.tap()
  expect(await top()).toBe(high)
  await keyboard(310)
  expect(await top()).toBe(high)
  await keyboard(0)
  expect(await top()).toBe(low)
})

test('a voice message: too short, taken back, released while the right is asked for, sent, and failed', async () => {
  const { page, events, touch } = await openComposer()
  await page.getByLabel('语音').tap()
  await atRest(page) // the composer has folded
  const button = page.locator('.voice-button')
  const y = (await button.boundingBox())!.y + 20
  const overlay = page.locator('.recording-overlay')
  await page.clock.install()
  const record = async (seconds: number) => {
    await stopClock(page)
    await touch('touchStart', y)
    await overlay.waitFor()
    await page.clock.runFor(seconds * 1000)
  }
  const release = async () => {
    await touch('touchEnd')
    await page.clock.resume()
  }

  await page.evaluate(() => window.standIn!.next('permission.request', true, 200))
  await touch('touchStart', y)
  await touch('touchEnd')
  await page.clock.runFor(400)
  expect(await overlay.count()).toBe(0)

  await record(1)
  await release()
  await told(page, '说话时间太短')

  await record(2)
  await touch('touchMove', y - 81)
  await overlay.getByText('取消发送', { exact: true }).waitFor()
  await release()
  await overlay.waitFor({ state: 'detached' })

  await record(2)
  await touch('touchMove', y - 81)
  await touch('touchMove', y - 50)
  await release()
  await expect.poll(() => events.allInnerTexts()).toEqual(['voice true 2'])

  // Another finger on the button neither begins anew nor ends it.
  await record(1)
  await touch('touchStart', y, 195, 230)
  await page.clock.runFor(1000)
  await touch('touchEnd', y, 230)
  await page.clock.runFor(1000)
  await release()
  await expect.poll(() => events.allInnerTexts()).toEqual(['voice true 2', 'voice true 3'])

  await record(60)
  await page.getByText('录音已达时间上限，是否发送？').waitFor()
  await release()
  await page.getByRole('button', { name: '确定' }).click()
  await expect.poll(() => events.allInnerTexts()).toEqual(['voice true 2', 'voice true 3', 'voice true 60'])

  // The right was taken back in the settings: that is told before anything is said.
  await page.getByText('录音已达时间上限，是否发送？').waitFor({ state: 'hidden' })
  await page.evaluate(() => {
    window.standIn!.next('permission.state', 'denied')
    window.standIn!.next('permission.request', false)
  })
  await touch('touchStart', y)
  await page.getByText('需要录音权限').waitFor()
  await touch('touchEnd')
  await page.getByText('取消/忽略').click()
  await page.getByText('需要录音权限').waitFor({ state: 'hidden' })

  // The microphone has gone: the next press asks for the right again.
  await page.evaluate(() => (navigator.mediaDevices.getUserMedia = () => Promise.reject(new Error('gone'))))
  await record(2)
  await release()
  await told(page, '录音失败，请检查麦克风权限')
  await page.evaluate(() => window.standIn!.next('permission.request', false))
  await touch('touchStart', y)
  await page.getByText('需要录音权限').waitFor()
  expect(await overlay.count()).toBe(0)
})

test('a page may close while its composer has the keyboard', async () => {
  const { page, field } = await openComposer()
  const errors: string[] = []
  page.on('console', message => message.type() === 'error' && errors.push(message.text()))
  await field.tap()
  await page.evaluate(() => window.standIn!.key('backbutton'))
  await field.waitFor({ state: 'detached' })
  expect(errors).toEqual([])
})
