import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium, type Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { CustomMessageType, FromRoleType } from '@/base/enums'
import { startFreshServices, type Services } from '../tests/fresh-services'
import { accountId, roleId } from '../server/ids'
import { seededRoleId } from '../server/seed/role-id'
import { findBrowser } from '../scripts/find-browser.mjs'
import { logIn } from '../tests/browser'
import { framesWhileSwiping } from './scrolling'
import { median } from './figures'

const STARTS = 9
const CHATS = 200
const MANY_CHATS = 2000
const SLOWER = 4
const ROUNDS = 3
/** Three refreshes of the screen take 50 ms, give or take what the clock is off. */
const LONGEST_FRAME = 51
/** With so few friends strangers stand in the same list. */
const PHONE = '13800000011'

/** A message of each of so many strangers. */
function fillChats({ world }: Services, from: number, to: number) {
  for (let n = from; n < to; n++) {
    const customData = {
      fromRoleType: FromRoleType.SKIN_ON,
      imMsgZovType: CustomMessageType.C2C_MESSAGE,
      extra: '{}',
      fromUserRoleId: roleId(`stranger ${n}`),
      fromUserRoleName: `路过的第 ${n} 位旅人`,
      fromUserHeadIcon: '/content/portraits/alice.webp',
      fromPid: String(10_000_000 + n),
      toUserRoleId: seededRoleId('11/hades'),
      toUserRoleName: '哈迪斯',
    }
    const text = `[微笑] 第 ${n} 句话，说得长一些，一行也写不下，要在后面省略掉`
    world.messaging.sendAs(accountId(`stranger ${n}`), { userID: accountId(PHONE), text, customData })
  }
}

/** When the first conversation was painted, and when the last answer came that the start-up itself waits for. */
const timeStart = (page: Page) =>
  page.evaluate(
    () =>
      new Promise<{ list: number; requests: number }>(resolve => {
        const look = () => {
          if (!document.querySelector('.chat-line')) return requestAnimationFrame(look)
          const answers = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
          const waitedFor = answers.filter(({ name }) => /infoAggregate/.test(name))
          resolve({ list: performance.now(), requests: Math.max(...waitedFor.map(({ responseEnd }) => responseEnd)) })
        }
        look()
      }),
  )

it('shows 200 conversations soon after a restart, and scrolls through thousands', async () => {
  const profile = mkdtempSync(join(tmpdir(), 'bench-'))
  const services = await startFreshServices()
  fillChats(services, 0, CHATS)
  // A profile on disk, as people have it: in a private window the private file system is several times slower.
  const options = {
    executablePath: findBrowser(),
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    locale: 'zh-CN',
  }
  const browser = await chromium.launchPersistentContext(profile, options)
  try {
    const page = await browser.newPage()
    await page.goto(services.address)
    await logIn(page, PHONE)
    await page.locator('.chat-line').first().waitFor()
    await page.waitForTimeout(4000)
    const after: number[] = []
    for (let start = 0; start < STARTS; start++) {
      await page.reload({ waitUntil: 'commit' })
      const { list, requests } = await timeStart(page)
      after.push(list - requests)
      await page.waitForTimeout(500)
    }
    console.log(
      `restart, ${CHATS} conversations: list ${median(after).toFixed(0)} ms after the start-up's requests (at most 150)`,
    )
    expect(median(after)).toBeLessThan(150)

    fillChats(services, CHATS, MANY_CHATS)
    const rowHeight = (await page.locator('.chat-line').first().boundingBox())!.height
    const scrollHeight = () => page.locator('.chat-home .area').evaluate(area => area.scrollHeight)
    await expect.poll(scrollHeight, { timeout: 120_000 }).toBeGreaterThan(MANY_CHATS * rowHeight)
    await page.waitForTimeout(2000)
    const session = await page.context().newCDPSession(page)
    await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWER })
    const swipes = Array.from({ length: 15 }, (_, n): [number, number] => (n % 5 === 4 ? [300, 600] : [700, 300]))
    const longest: number[] = []
    for (let round = 0; round < ROUNDS; round++) {
      const frames = await framesWhileSwiping(page, session, swipes)
      longest.push(Math.max(...frames))
      const late = frames.filter(frame => frame > 20).length
      console.log(
        `${MANY_CHATS} conversations, processor slowed ${SLOWER} times: longest frame ${longest.at(-1)!.toFixed(1)} ms (at most 50), ${late} of ${frames.length} late`,
      )
    }
    expect(Math.min(...longest)).toBeLessThan(LONGEST_FRAME)
  } finally {
    await browser.close()
    await services.close()
    rmSync(profile, { recursive: true, force: true })
  }
})
