import { mkdtempSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { CDPSession, Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { startServices } from '../server/app'
import { launchBrowser, logIn } from '../tests/browser'

const SLOWER = 4
/** The best counts: what else runs on the machine is not the list's fault. */
const ROUNDS = 3
const SWIPES = 15
const STEPS = 12
/** Three refreshes of the screen take 50 ms, give or take what the clock is off. */
const LONGEST_FRAME = 51

/** A finger that goes from one height to another at some 2,000 px/s. */
async function swipe(page: Page, session: CDPSession, from: number, to: number) {
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints: y === undefined ? [] : [{ x: 195, y }] })
  await touch('touchStart', from)
  for (let step = 1; step <= STEPS; step++) {
    await touch('touchMove', from + ((to - from) * step) / STEPS)
    await page.waitForTimeout(16)
  }
  await touch('touchEnd')
}

/** Frames in ms while the list is swiped down, and now and then back up. */
async function measure(page: Page, session: CDPSession) {
  await page.evaluate(() => {
    const frames: number[] = []
    let last = performance.now()
    const note = (now: number) => {
      frames.push(now - last)
      last = now
      requestAnimationFrame(note)
    }
    requestAnimationFrame(note)
    Object.assign(window, { frames })
  })
  for (let n = 1; n <= SWIPES; n++)
    await swipe(page, session, ...((n % 5 ? [700, 300] : [200, 600]) as [number, number]))
  return page.evaluate(() => (window as unknown as { frames: number[] }).frames.slice(1))
}

it('scrolls through 5,000 posts without a stumble', async () => {
  const mediaFolder = mkdtempSync(join(tmpdir(), 'bench-media-'))
  const services = await startServices({ port: 0, dataFile: ':memory:', mediaFolder, log: () => {} })
  const browser = await launchBrowser()
  try {
    // One point for each px: without a graphics processor the drawing of more would be all that is measured.
    const context = await browser.newContext({ viewport: { width: 390, height: 844 }, hasTouch: true, locale: 'zh-CN' })
    const page = await context.newPage()
    await page.goto(services.address)
    await logIn(page, '13800000012')
    await page.evaluate(() => (location.hash = '#/pages/test/gallery?subject=long-list'))
    await page.locator('article').first().waitFor()
    await page.waitForTimeout(2000) // the start-up has work of its own

    const session = await context.newCDPSession(page)
    await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWER })
    const longest: number[] = []
    for (let round = 0; round < ROUNDS; round++) {
      const frames = await measure(page, session)
      longest.push(Math.max(...frames))
      const late = frames.filter(frame => frame > 20).length
      console.log(`longest frame ${longest.at(-1)!.toFixed(1)} ms; ${late} of ${frames.length} frames late`)
    }
    console.log(
      `long list, processor slowed ${SLOWER} times: longest frame ${Math.min(...longest).toFixed(1)} ms (at most 50)`,
    )
    expect(await page.locator('.feed-list').evaluate(element => element.scrollTop)).toBeGreaterThan(5000)
    expect(Math.min(...longest)).toBeLessThan(LONGEST_FRAME)
  } finally {
    await browser.close()
    await services.close()
  }
})
