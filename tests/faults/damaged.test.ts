/*
 * Damages the database file of a phone's chat app and checks what the app still shows and sends.
 * The first test overwrites pages while the app has the file open and compares the list of
 * conversations before and after. The second closes the app, spares the tables whose names begin
 * with "unsent" and kills the app once a new database has been begun.
 */
import { expect, test } from 'vitest'
import { goHome, pageInFront, tapNext } from '../browser'
import type { Kind } from '../fixtures/messages/main'
import { DRIVER, talkTo, useWorld, writeMany } from './kit'

const { service, newPhone, log } = useWorld()

/** The store holds pages in memory; of so many long messages it must read some from the file. */
const NOVELS = 50

test('a database that is damaged while in use is filled again at once', async () => {
  const app = newPhone()
  const peer = await newPhone().logIn('13800000002')
  const talk = talkTo(await app.logIn('13800000001'), peer)
  await app.page.evaluate(talk => phone.open(talk), talk)
  await writeMany(app.page, talk, 'novel', NOVELS)
  await expect
    .poll(async () => (await app.page.evaluate(talk => phone.stored(talk), talk)).length)
    .toBeGreaterThanOrEqual(NOVELS)
  await app.close() // everything lies in the one file from here on

  const home = pageInFront(await app.open('#/pages/chat/chat-home'), 'pages/chat/chat-home')
  await app.page.setViewportSize({ width: 390, height: 1600 }) // the whole list, of which only what shows is drawn
  const names = () => home.getByRole('heading', { level: 3 }).allTextContents()
  // Conversations, groups and notices come one after the other.
  await expect.poll(names).toEqual(expect.arrayContaining(['约翰·华生', '云栖镇夜话', '活动通知', '云栖小报']))
  const all = await names()
  app.damageDatabase()
  // The wait is registered before the chats are opened and awaited after them, so a report sent at
  // the first tap isn't missed.
  const isNoticed = app.page.waitForRequest(/saveErrorMsg/)
  for (const [name, text] of [
    ['林黛玉', /^0\.\d+/],
    ['约翰·华生', '琴声停了一下'],
    ['孙悟空', '数到后来'],
  ] as const) {
    await tapNext(home.getByRole('heading', { name }))
    await pageInFront(app.page, 'pages/chat/chat-c2c').getByText(text).first().waitFor()
    await goHome(app.page)
  }
  await isNoticed
  await expect.poll(names).toEqual(all)
})

test('what has not gone out is taken over from a damaged database, though the app is killed over it', async () => {
  const app = newPhone()
  const peer = await newPhone().logIn('13800000004')
  const me = await app.logIn('13800000003')
  const talk = talkTo(me, peer)
  const open = () => app.page.evaluate(talk => phone.open(talk), talk)
  await open()
  // With the service down none of the three messages can go out, so they are still unsent when the
  // app closes.
  await service.kill()
  const kinds: Kind[] = ['text', 'picture', 'text']
  const written: string[] = []
  for (const kind of kinds)
    written.push(await app.page.evaluate(([talk, kind]) => phone.write(talk, kind), [talk, kind] as const))
  await app.close()
  await service.start()

  app.damageAllBut('unsent')
  const isReplacing = app.watchReplacement()
  await app.open(DRIVER)
  // The kill cuts this call off, so its rejection is swallowed; awaiting it later only makes sure
  // that it has settled.
  const starting = app.page.evaluate(() => phone.start()).catch(() => {})
  await app.kill(isReplacing)
  await starting
  await app.startDriver()
  await open()
  const look = () => app.page.evaluate(talk => phone.look(talk), talk)
  // The last three rows must come in the order of writing, with hasFile true for the second alone,
  // the picture.
  expect((await look()).slice(-written.length)).toEqual(
    written.map((id, index) => ({ id, status: 'failed', hasFile: kinds[index] !== 'text' })),
  )
  await app.page.evaluate(talk => phone.retry(talk), talk)
  expect(log(me, talk).slice(-written.length)).toEqual(written)
})
