/*
 * Measures opening a chat, sending in it and scrolling through it, for a conversation of two and
 * for a large group. The history is written straight into the server's world: for the conversation
 * before the browser starts, for the group while the page is away, so that the phone has to fetch
 * it as missed messages. Each action is timed in two steps: a watcher is set up in the page first,
 * then the action is done and the watcher's promise is read. All this runs at full speed and again
 * with a slowed processor, and the limits are checked after both.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { CustomMessageType, FromRoleType } from '@/base/enums'
import { startFreshServices } from '../tests/fresh-services'
import { betweenRoles, roleFields } from '../server/messages/between-roles'
import { seededRoleId } from '../server/seed/role-id'
import { userRoleRow } from '../server/roles/user-roles'
import type { World } from '../server/world'
import { launchBrowser, logIn, openChats, pageInFront } from '../tests/browser'
import { framesWhileSwiping, tap } from './touch'
import { median, report } from './figures'

/**
 * An odd number, so the median has as many values below it as above.
 */
const ROUNDS = 7
const SLOWER = 4
/** 5 s of swiping. */
const SWIPES = 16
/** Three refreshes of the screen take 50 ms, give or take what the clock is off. */
const LONGEST_FRAME = 51
/** In ms. */
const mostToOpen = (rate: number) => (rate > 1 ? 90 : 40)

const story =
  '雨还没有停。昨夜的灯火一直亮到天明，你说过的话，我都记在心里[爱心]。今日若是得闲，便随我去湖边走走，听说那里的荷花已经开了大半，再迟几日就要谢了。'

/**
 * An entry with a groupID is a group. This decides how messages are addressed and when the history
 * is written.
 */
const chats = [
  {
    name: 'a conversation of 1,000 messages',
    messages: 1000,
    route: 'pages/chat/chat-c2c',
    title: '林黛玉',
    speakers: ['02/lin-daiyu', '01/sun-wukong'],
  },
  {
    name: 'a group of 10,000 messages on the phone',
    messages: 10_000,
    route: 'pages/chat/chat-c2cgroup',
    title: '取经路上今天吃什么',
    speakers: ['03/tang-sanzang', '01/sun-wukong', '04/zhu-bajie', '12/sun-wukong'],
    groupID: '100000002',
  },
]

function writeHistory({ database, messaging }: World, { messages, speakers, groupID }: (typeof chats)[number]) {
  const roles = speakers.map(name => userRoleRow(database, seededRoleId(name))!)
  // One transaction for the whole history, so thousands of messages are not committed one by one.
  database.transaction(() => {
    for (let index = 0; index < messages; index++) {
      // With two speakers the turns go 0, 1, 0 and then 0, 1, 0 again, so the first one now and
      // then speaks twice in a row.
      const from = roles[(index % 3) % roles.length]!
      const to = roles.find(role => role !== from)!
      const imMsgZovType = groupID ? CustomMessageType.C2CGROUP_MESSAGE : CustomMessageType.C2C_MESSAGE
      // Messages 0, 17, 34 and so on are plot; the others alternate between the types 1 and 2, as
      // 3 gives 2 and 4 gives 1.
      const fromRoleType = index % 17 ? 1 + (index % 2) : FromRoleType.ADD_PLOT
      const customData = {
        fromRoleType,
        imMsgZovType,
        extra: '{}',
        ...(groupID ? roleFields('from', from) : betweenRoles(from, to)),
      }
      // Lengths run from 3 to 72 characters: message 1 has 40, message 2 has 7. As 37 and 70 share
      // no factor, seventy messages in a row all differ in length, and so the heights of the
      // bubbles vary.
      const text = story.slice(0, 3 + ((index * 37) % 70))
      messaging.sendAs(from.userId, { ...(groupID ? { groupID } : { userID: to.userId }), text, customData })
    }
  })
  // Sets the messages 20 ms further apart, backwards from the newest, which keeps its time. With
  // 1000 positions the first one moves 999 * 20 = 19,980 ms into the past.
  database.run('update chatMessages set time = time - (select max(position) from chatMessages) * 20 + position * 20')
}

/** Resolves once the phone has stored what it had missed: it asks for one page after the other. */
async function allStored(page: Page, address: string) {
  // Starts at now, so that the 8 s of quiet also count when the phone asks for nothing.
  let asked = Date.now()
  page.on('websocket', socket =>
    socket.on('framesent', ({ payload }) => {
      if (String(payload).includes('listChat')) asked = Date.now()
    }),
  )
  await page.goto(address)
  while (Date.now() - asked < 8000) await page.waitForTimeout(500)
}

/** From an event on, how long the page takes until a frame with what is waited for is on the screen, and how many frames. */
function watchFor(page: Page, event: 'click' | 'touchend', selector: string) {
  return page.evaluate(
    ([event, selector]) => {
      // The promise is kept on the window instead of being returned: evaluate would wait for a
      // returned one, and the event it needs could not be sent.
      const shown = new Promise<{ time: number; frames: number }>(resolve =>
        addEventListener(
          event!,
          ({ timeStamp }) => {
            // What is there when the event comes does not count, so an older message of one's own
            // is not taken for the one just sent.
            const before = new Set(document.querySelectorAll(selector!))
            let frames = 0
            const look = () => {
              frames++
              const isThere = [...document.querySelectorAll(selector!)].some(
                element => !before.has(element) && element.checkVisibility({ visibilityProperty: true }),
              )
              if (!isThere) return requestAnimationFrame(look)
              // The very next task: the page goes on with what it has put off until now.
              void scheduler.postTask(() => resolve({ time: performance.now() - timeStamp, frames }), {
                priority: 'user-blocking',
              })
            }
            requestAnimationFrame(look)
          },
          { once: true, capture: true },
        ),
      )
      Object.assign(window, { shown })
    },
    [event, selector],
  )
}
const seen = (page: Page) =>
  page.evaluate(() => (window as unknown as { shown: Promise<{ time: number; frames: number }> }).shown)

// Each entry runs with services and a browser of its own, so neither history weighs on the other.
it.each(chats)('opens, sends and scrolls in $name', async chatted => {
  const { route, title, groupID } = chatted
  const services = await startFreshServices()
  if (!groupID) writeHistory(services.world, chatted)
  const browser = await launchBrowser()
  try {
    // One point for each px: without a graphics processor the drawing of more would be all that is measured.
    const context = await browser.newContext({ viewport: { width: 390, height: 844 }, hasTouch: true, locale: 'zh-CN' })
    const page = await context.newPage()
    await page.goto(services.address)
    await logIn(page, '13800000001')
    const row = pageInFront(page, 'pages/chat/chat-home').getByText(title, { exact: true })
    // The first visit lets the phone finish its start with little to store; then it leaves, and
    // the group grows without it.
    if (groupID) {
      await page.waitForTimeout(4000)
      await page.goto('about:blank')
      writeHistory(services.world, chatted)
      await allStored(page, services.address)
      await openChats(page)
    }
    await row.waitFor()
    await page.waitForTimeout(4000) // the start-up has work of its own
    const session = await context.newCDPSession(page)
    const chat = pageInFront(page, route)

    console.log(chatted.name)
    const figures: { slow: string; rate: number; opened: number; sent: number; longest?: number }[] = []
    // Full speed comes first. The rate stays set in the session until the next turn changes it.
    for (const rate of [1, SLOWER]) {
      await session.send('Emulation.setCPUThrottlingRate', { rate })
      const slow = rate > 1 ? `, processor slowed ${rate} times` : ''
      const opened: number[] = []
      const sent: number[] = []
      for (let round = 0; round < ROUNDS; round++) {
        // Waits for touchend because the tap is made of touches. A page marked as expected is left
        // out, so its articles do not end the measurement.
        await watchFor(page, 'touchend', `[data-route="${route}"]:not(.expected) article`)
        await tap(session, row)
        opened.push((await seen(page)).time)
        await page.waitForTimeout(1000)

        await chat.locator('textarea').fill(`第 ${round} 句`)
        await watchFor(page, 'click', `[data-route="${route}"] article.mine`)
        await chat.getByText('发送', { exact: true }).click()
        // Sending is counted in frames, not ms, so its limit is the same at both speeds.
        sent.push((await seen(page)).frames)
        await page.waitForTimeout(1100)
        await chat.getByLabel('返回').click()
        await page.waitForTimeout(700)
      }
      report(`tap to first frame with messages, median${slow}`, median(opened), `ms (at most ${mostToOpen(rate)})`)
      report(`send to shown, median${slow}`, median(sent), 'frames (at most 3)')
      // The longest frame is still missing here; it is added to this same entry after the swiping.
      figures.push({ slow, rate, opened: median(opened), sent: median(sent) })

      await row.click()
      await page.waitForTimeout(1500)
      // The finger moves down from 250 to 700, which brings up older messages.
      const swipes = Array.from({ length: SWIPES }, () => [250, 700] as [number, number])
      const longest: number[] = []
      for (let round = 0; round < 2; round++) {
        const frames = await framesWhileSwiping(page, session, swipes)
        longest.push(Math.max(...frames))
        const late = frames.filter(frame => frame > 20).length
        console.log(
          `scrolling up${slow}: longest frame ${longest.at(-1)!.toFixed(1)} ms, ${late} of ${frames.length} late`,
        )
      }
      // The better of two rounds counts, against disturbances from outside.
      Object.assign(figures.at(-1)!, { longest: Math.min(...longest) })
      await chat.getByLabel('返回').click()
      await page.waitForTimeout(700)
    }
    // Checked after both speeds, so that all figures are printed before the first limit can fail.
    for (const { slow, rate, opened, sent, longest } of figures) {
      expect(opened, `opened${slow}`).toBeLessThan(mostToOpen(rate))
      expect(sent, `frames from send to shown${slow}`).toBeLessThanOrEqual(3)
      expect(longest, `longest frame${slow}`).toBeLessThan(LONGEST_FRAME)
    }
  } finally {
    await browser.close()
    await services.close()
  }
})
