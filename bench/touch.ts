import type { CDPSession, Locator, Page } from 'playwright-core'

/** In ms: so long a finger rests on the glass. */
const TAP = 80

/** What is timed from a tap on begins when the finger lifts. */
export async function tap(session: CDPSession, target: Locator) {
  const { x, y, width, height } = (await target.boundingBox())!
  const touchPoints = [{ x: x + width / 2, y: y + height / 2 }]
  await session.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints })
  await target.page().waitForTimeout(TAP)
  await session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

const STEPS = 12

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

/** The length of every frame, in ms, while a finger swipes: each pair is the height where it begins and ends. */
export async function framesWhileSwiping(page: Page, session: CDPSession, swipes: [from: number, to: number][]) {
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
  for (const [from, to] of swipes) await swipe(page, session, from, to)
  return page.evaluate(() => (window as unknown as { frames: number[] }).frames.slice(1))
}
