/*
 * Puts the messaging of the app under load in real browsers and compares what each phone has
 * stored with the database of the services. A small page built from the fixtures offers a phone
 * object, which the tests drive through evaluate. In the first test three phones talk while
 * connections are cut, pages reload and the services restart. In the second two accounts take
 * turns in one browser profile while their syncs are still running.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium, type BrowserContext, type Page } from 'playwright-core'
import { build } from 'vite'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { MINUTE } from '@/base/durations'
import { CustomMessageType } from '@/base/enums'
import { startServices } from '../server/app'
import { addMember } from '../server/groups/members'
import { seededRoleId } from '../server/seed/role-id'
import { findBrowser } from '../scripts/find-browser.mjs'
import type { Talk } from './fixtures/messages/main'

const appFolder = 'node_modules/.fixtures/messages'
const input = 'tests/fixtures/messages/index.html'
const folder = mkdtempSync(join(tmpdir(), 'torture-'))

/**
 * Port 0 takes any free port. A restart passes the former number, so open pages find the services
 * again, and the data file in the same folder keeps the messages. The send limit is set far above
 * what the test sends.
 */
const start = (port = 0) =>
  startServices({
    port,
    dataFile: join(folder, 'data.db'),
    mediaFolder: folder,
    appFolder,
    log: () => {},
    messagingSettings: { sendLimit: { count: 1e6, within: 1 } },
  })

/**
 * Replaced when the services restart in the middle of a test, so the world and its database have
 * to be read from here each time and not kept.
 */
let services: Awaited<ReturnType<typeof start>>
beforeAll(async () => {
  const outDir = appFolder
  // The services serve this folder, so the page is built before they start.
  await build({ publicDir: false, logLevel: 'error', build: { outDir, emptyOutDir: true, rolldownOptions: { input } } })
  services = await start()
})
afterAll(async () => {
  // Browsers and services go before the folder, which holds the profiles and the database they
  // use.
  await Promise.all(contexts.map(context => context.close()))
  await services.close()
  rmSync(folder, { recursive: true, force: true })
})

const contexts: BrowserContext[] = []

/** With a profile on disk, as people have it: in a private window the store is many times slower. */
async function openPhone(number: string, name = number) {
  // The name picks the profile: two numbers opened under one name would share one store on disk.
  const profile = join(folder, name)
  const context = await chromium.launchPersistentContext(profile, { executablePath: findBrowser() })
  contexts.push(context)
  const page = context.pages()[0]!
  const errors: Error[] = []
  page.on('pageerror', error => errors.push(error))
  await page.goto(`${services.address}/${input}`)
  return { page, errors, me: await page.evaluate(number => phone.logIn(number), number) }
}

const pause = (longest: number) => new Promise(resolve => setTimeout(resolve, Math.random() * longest))

const MESSAGES = 2000
const TIME = 50_000
/** All three accounts have a role in it, the first one two. */
const GROUP = { id: '100000004', name: '贝克街旁听席' }
/**
 * In the order of the phones, since talksOf picks the role by the phone's index.
 */
const members = ['01/sherlock', '02/watson', '10/moriarty'].map(name => ({ userRoleId: seededRoleId(name) }))
const second = { userRoleId: seededRoleId('01/lamp-keeper') }
const BURST = 200

test('people talk through a bad network and lose, double and misorder nothing', { timeout: 300_000 }, async () => {
  addMember(services.world.database, GROUP.id, second.userRoleId)
  const phones = await Promise.all(['13800000001', '13800000002', '13800000010'].map(number => openPhone(number)))
  const friends = phones.slice(0, 2).map(({ me }) => me)
  // Sorted, so that both sides arrive at the same id.
  const sid = `R2R-${friends
    .map(({ userRoleId }) => userRoleId)
    .sort()
    .join('-')}`
  const talksOf = phones.map(({ me }, index): Talk[] => {
    const context = { toId: GROUP.id, fromRole: members[index]!, group: GROUP }
    const inGroup = { sid: GROUP.id, context, ...(!index && { otherRole: second }) }
    // For phones 0 and 1 this is the other one. Phone 2 asks for index -1, gets undefined and
    // talks in the group alone.
    const peer = friends[1 - index]
    return peer ? [{ sid, context: { toId: peer.userId, fromRole: me, toRole: peer } }, inGroup] : [inGroup]
  })
  // Whatever was seeded lies at or below this position and is left out of the check.
  const { last } = services.world.database.one<{ last: number }>('select max(position) as last from chatMessages')!

  const said = new Set<string>()
  const sent = new Set<string>()
  const end = Date.now() + TIME
  const isOver = () => sent.size >= MESSAGES || Date.now() > end
  for (const { page, me } of phones) {
    // Runs in the test process, so all phones draw from one numbering and no text comes twice:
    // after 41 texts the next ends in 41. Null tells a phone to stop. Exposed functions survive a
    // reload.
    await page.exposeFunction('nextText', () => {
      if (isOver()) return null
      const text = `${me.userRoleName} ${said.size}`
      said.add(text)
      return text
    })
    await page.exposeFunction('textSent', (text: string) => void sent.add(text))
  }

  /** A reload ends the talk on that phone: what was on its way may have gone out or not. */
  const talk = async (page: Page, talks: Talk[]) => {
    // A reload makes evaluate fail, and the talk is then started again after a short pause. It
    // ends only when the phone finishes by itself.
    for (let isDone = false; !isDone;) {
      isDone = await page
        .evaluate(talks => phone.talk(talks), talks)
        .then(
          () => true,
          () => pause(100).then(() => false),
        )
    }
  }
  const guest = members[2]!.userRoleId
  const deeds = [
    () => services.world.messaging.cut(),
    () => phones[0]!.page.reload(),
    () => services.world.messaging.cut(),
    async () => {
      const { port } = new URL(services.address)
      await services.close()
      services = await start(Number(port))
    },
    () => services.world.messaging.cut(),
    () => phones[1]!.page.reload(),
    () => {
      // 200 messages without a pause, written by the services in the name of the third account.
      const customData = { imMsgZovType: CustomMessageType.C2CGROUP_MESSAGE, extra: '{}', fromUserRoleId: guest }
      for (let count = 0; count < BURST; count++)
        services.world.messaging.sendAs(phones[2]!.me.userId, { groupID: GROUP.id, text: `${count}`, customData })
    },
    () => phones[2]!.page.reload(),
  ]
  const disturb = async () => {
    for (let count = 0; !isOver(); count++) {
      // Fetched in every round, because a restart brings a new world with faults of its own.
      const { faults } = services.world.messaging
      faults.deliverTwice = Math.random() < 0.5
      faults.eventDelay = () => (Math.random() < 0.3 ? Math.random() * 200 : 0)
      faults.answerDelay = () => (Math.random() < 0.03 ? 2000 : 0)
      await pause(1500)
      if (!isOver()) await deeds[count % deeds.length]!()
    }
    // The phones catch up without artificial delays before their stores are compared.
    Object.assign(services.world.messaging.faults, { deliverTwice: false, eventDelay: () => 0, answerDelay: () => 0 })
  }
  await Promise.all([disturb(), ...phones.map(({ page }, index) => talk(page, talksOf[index]!))])

  const { database } = services.world
  const texts = database
    .all<{ payload: string }>('select payload from chatMessages where position > ? and fromServer = 0', last)
    .map(({ payload }) => JSON.parse(payload).text)
  // No text was stored twice. Next, each text that a phone reported as sent must be there. One cut
  // off by a reload may be missing or not, so it is not asked for.
  expect(new Set(texts).size).toBe(texts.length)
  expect([...sent].filter(text => !texts.includes(text))).toEqual([])
  for (const [index, { page, errors }] of phones.entries()) {
    for (const talk of talksOf[index]!) {
      const ids = database
        .all<{ id: string }>(
          "select id from chatMessages where session = ? and attention > 0 and type <> 'TIMGroupTipElem' order by position",
          talk.sid,
        )
        .map(({ id }) => id)
      // The ids are compared in the order of their positions, so a lost, a doubled and a misplaced
      // message all fail here.
      await expect.poll(() => page.evaluate(talk => phone.stored(talk), talk), { timeout: MINUTE }).toEqual(ids)
      // The list reads the store once that tells of the last ones.
      await vi.waitFor(
        async () => {
          const shown = await page.evaluate(talk => phone.shown(talk), talk)
          // Checked before the slice: with nothing shown, slice(-0) would give the whole list
          // instead of its end.
          expect(shown.length).toBeGreaterThan(0)
          expect(shown).toEqual(ids.slice(-shown.length))
        },
        { timeout: 30_000 },
      )
    }
    expect(errors).toEqual([])
  }
})

test("a change of account during a sync leaves both users' tables clean", async () => {
  const numbers = ['13800000003', '13800000004']
  const alone = []
  for (const number of numbers) {
    // Each account first syncs alone in its own profile. What it holds then is the measure for the
    // shared profile.
    const { page, me } = await openPhone(number)
    await page.evaluate(() => phone.sync())
    alone.push({ userId: me.userId, held: await page.evaluate(id => phone.held(id), me.userId) })
    await page.context().close()
  }

  const { page, errors } = await openPhone(numbers[0]!, 'shared')
  services.world.messaging.faults.answerDelay = () => 20
  // So that answers to the one arrive when the other has signed in.
  await page.route(/friend|group|dialogue/i, async route => {
    // A random delay of up to 800 ms, against a logout at most 200 ms after the sync began.
    await pause(800)
    await route.continue()
  })
  const ends: boolean[] = []
  for (let change = 1; change <= 6; change++) {
    const syncing = page.evaluate(() => phone.sync())
    await pause(200)
    await page.evaluate(() => phone.logOut())
    // The page began with numbers[0], so change 1 signs in numbers[1], change 2 numbers[0] again,
    // and so on in turn.
    await page.evaluate(number => phone.logIn(number), numbers[change % 2]!)
    ends.push(await syncing)
  }
  // At least one sync must have been interrupted, or the test would have shown nothing.
  expect(ends).toContain(false)
  for (const number of numbers) {
    await page.evaluate(number => phone.logOut().then(() => phone.logIn(number)), number)
    expect(await page.evaluate(() => phone.sync())).toBe(true)
  }
  for (const { userId, held } of alone) {
    // Keeps two nearly empty results from passing as equal.
    expect(held.length).toBeGreaterThan(10)
    expect(await page.evaluate(id => phone.held(id), userId)).toEqual(held)
  }
  expect(errors).toEqual([])
})
