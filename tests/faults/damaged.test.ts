import { expect, test } from 'vitest'
import { goHome, pageInFront, tapNext } from '../browser'
import { talkTo, useWorld } from './kit'

const { newPhone } = useWorld()

/** The store holds pages in memory; of so many long messages it must read some from the file. */
const NOVELS = 25

test('a database that is damaged while in use is filled again at once', async () => {
  const app = newPhone()
  const peer = await newPhone().logIn('13800000002')
  const talk = talkTo(await app.logIn('13800000001'), peer)
  await app.page.evaluate(talk => phone.open(talk), talk)
  const write = () => app.page.evaluate(talk => phone.write(talk, 'novel'), talk)
  await Promise.all(Array.from({ length: NOVELS }, write))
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
