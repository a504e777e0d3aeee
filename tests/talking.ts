import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { atRest, pageInFront } from './browser'

/** What a user does on the chat page in front. */
export function talkOn(page: Page, route: string) {
  const chat = pageInFront(page, route)
  const field = chat.getByPlaceholder('当前身份')
  const rows = chat.locator('article, .plot-line, .system-line')
  return {
    page,
    chat,
    field,
    rows,
    last: rows.last(),
    async say(text: string) {
      await field.tap()
      await field.fill(text)
      await chat.getByText('发送', { exact: true }).tap()
    },
    /** It has reached the service, and counts there. */
    async hasSent(text: string) {
      await rows.getByText(text).last().waitFor()
      await expect.poll(() => chat.locator('.sending, .failed').count()).toBe(0)
    },
    async fromMenu(text: string, item: string) {
      await rows.getByText(text).last().click({ delay: 700 })
      await chat.locator('.message-menu').getByText(item).click()
    },
    async pickFile(label: string, file: { name: string; mimeType: string; buffer: Buffer }) {
      const chooser = page.waitForEvent('filechooser')
      await chat.getByRole('button', { name: label }).tap()
      await (await chooser).setFiles(file)
    },
    /** Opens the panel behind the "+". */
    async openPanel() {
      await field.tap()
      await chat.getByLabel('更多').last().tap()
    },
    /** Everything that stands in the list, as the user reads it. */
    read: () => rows.evaluateAll(all => all.map(row => `${row.className} ${row.textContent}`.replace(/\s+/g, ' '))),
  }
}
export type Talk = ReturnType<typeof talkOn>

/** A gift plays over the page. A tap ends it, unless it has gone by itself. */
export async function endGift(page: Page) {
  const gift = page.locator('.gift-display')
  await gift.waitFor()
  await gift.click({ timeout: 2000 }).catch(() => {})
  await gift.waitFor({ state: 'detached' })
}

export const drawPicture = (page: Page) =>
  page.evaluate(() => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 300, height: 200 })
    canvas.getContext('2d')!.fillRect(20, 20, 100, 100)
    return canvas.toDataURL('image/png').split(',')[1]!
  })

const filmPicture = (page: Page) =>
  page.evaluate(async () => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 64, height: 64 })
    const pen = canvas.getContext('2d')!
    const recorder = new MediaRecorder(canvas.captureStream(30), { mimeType: 'video/webm' })
    const parts: Blob[] = []
    recorder.ondataavailable = ({ data }) => parts.push(data)
    const ended = new Promise(resolve => (recorder.onstop = resolve))
    recorder.start()
    for (let x = 0; x < 20; x++) {
      pen.fillRect(x, x, 9, 9)
      await new Promise(resolve => setTimeout(resolve, 30))
    }
    recorder.stop()
    await ended
    return [...new Uint8Array(await new Blob(parts).arrayBuffer())]
  })

async function recordVoice({ page, chat }: Talk) {
  await chat.getByLabel('语音').tap()
  await atRest(page) // the composer has folded
  const button = (await chat.locator('.voice-button').boundingBox())!
  const devtools = await page.context().newCDPSession(page)
  const touchPoints = [{ x: button.x + 50, y: button.y + 20 }]
  const release = () => devtools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  async function press() {
    await devtools.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints })
    const overlay = chat.locator('.recording-overlay').waitFor({ timeout: 2000 })
    return overlay.then(
      () => true,
      () => release().then(() => false),
    )
  }
  // On a busy machine the right to record comes too late for the first press, and counts for the next.
  await expect.poll(press).toBe(true)
  await page.waitForTimeout(2100)
  await release()
  await chat.getByLabel('键盘').tap()
}

/** A plot line, a picture, a video, a voice and a die, each of which reaches the other one. */
export async function talkInEveryWay(one: Talk, other: Talk) {
  await one.field.tap()
  await one.chat.getByText('加剧情').tap()
  await one.page.getByPlaceholder('编辑剧情文本...').fill('墙外传来一声闷响。')
  await one.page.getByRole('button', { name: '确定' }).click()
  await other.chat.locator('.plot-line', { hasText: '墙外传来一声闷响。' }).waitFor()

  const buffer = Buffer.from(await drawPicture(one.page), 'base64')
  await one.pickFile('图片', { name: 'tree.png', mimeType: 'image/png', buffer })
  await other.last.locator('.message-image img').waitFor()

  const film = Buffer.from(await filmPicture(other.page))
  await other.openPanel()
  await other.pickFile('视频', { name: 'tree.webm', mimeType: 'video/webm', buffer: film })
  await one.last.locator('.message-video').waitFor()

  await recordVoice(one)
  await other.last.locator('.chat-message-audio').waitFor()

  await one.openPanel()
  await one.chat.getByRole('button', { name: '骰子' }).tap()
  await other.last.getByAltText('骰子').waitFor()
}
