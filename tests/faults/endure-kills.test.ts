import { expect, test } from 'vitest'
import type { Kind, Talk } from '../fixtures/messages/main'
import { talkTo, useWorld, type Phone } from './kit'

const { service, newPhone, log } = useWorld()

const KILLS = Number(process.env.KILLS ?? 200)
/** Written at once by each of the two, in milliseconds at most before something is killed. */
const BURST: Kind[] = ['text', 'picture', 'text', 'voice', 'text', 'text']
const LONGEST = 600

interface Side {
  app: Phone
  talk: Talk
  /** What this phone has shown as a bubble, by message id: whether it has a file. */
  shown: Map<string, boolean>
}

const open = ({ app, talk }: Side) => app.page.evaluate(talk => phone.open(talk), talk)
const look = ({ app, talk }: Side) => app.page.evaluate(talk => phone.look(talk), talk)
const retry = ({ app, talk }: Side) => app.page.evaluate(talk => phone.retry(talk), talk)
const stored = ({ app, talk }: Side) => app.page.evaluate(talk => phone.stored(talk), talk)

const write = ({ app, talk, shown }: Side) =>
  Promise.all(
    BURST.map(kind =>
      app.page
        .evaluate(([talk, kind]) => phone.write(talk, kind), [talk, kind] as const)
        .then(
          id => void shown.set(id, kind !== 'text'),
          () => {}, // the app was killed before the bubble
        ),
    ),
  )

/** The user deletes the conversation, and the app is killed before, while or after that is done. */
async function removeAndKill(side: Side) {
  const { app, talk } = side
  // What has not gone out would go too.
  const isSent = ({ status }: { status: string }) => status === 'success'
  await expect.poll(async () => (await retry(side), (await look(side)).every(isSent))).toBe(true)
  const removing = app.page.evaluate(sid => phone.remove(sid), talk.sid).catch(() => {})
  await new Promise(resolve => setTimeout(resolve, Math.random() * 100))
  await app.kill()
  await removing
  await app.startDriver()
}

test(`${KILLS} kills of apps and service lose and double nothing that was shown`, async () => {
  const [one, other] = [newPhone(), newPhone()]
  const [me, peer] = [await one.logIn('13800000001'), await other.logIn('13800000002')]
  const sides: Side[] = [
    { app: one, talk: talkTo(me, peer), shown: new Map() },
    { app: other, talk: talkTo(peer, me), shown: new Map() },
  ]
  const before = log(peer, me).length
  const all: string[] = []
  const counts = { failed: 0, kills: { app: 0, service: 0 } }
  await Promise.all(sides.map(open))

  for (let round = 0; round < KILLS; round++) {
    const writing = Promise.all(sides.map(write))
    await new Promise(resolve => setTimeout(resolve, Math.random() * LONGEST))
    const killed = sides[round % 3]
    if (killed) {
      counts.kills.app++
      await killed.app.kill()
      await writing
      await killed.app.startDriver()
      await open(killed)
    } else {
      counts.kills.service++
      await service.kill()
      await writing
      await service.start()
    }
    for (const side of sides) {
      const rows = new Map((await look(side)).map(row => [row.id, row]))
      const sent = new Set(log(peer, me))
      for (const [id, hasFile] of side.shown) {
        const row = rows.get(id)
        if (!sent.has(id)) expect(row, `round ${round}: ${id}`).toMatchObject({ hasFile })
        if (row?.status === 'failed') counts.failed++
      }
      await retry(side)
      all.push(...side.shown.keys())
      side.shown.clear()
    }
    if (round % 25 === 24) {
      await removeAndKill(sides[0]!)
      await open(sides[0]!)
    }
    if (round % 20 === 19) console.log({ ...counts, shown: all.length })
  }

  const missing = () => {
    const sent = new Set(log(peer, me))
    return all.filter(id => !sent.has(id))
  }
  await expect.poll(missing).toEqual([])
  const sent = log(peer, me)
  console.log({ shown: all.length, ...counts, sent: sent.length - before })
  expect(new Set(sent).size).toBe(sent.length)
  // What was said before the test comes first, save where it was deleted.
  await expect.poll(async () => (await stored(sides[1]!)).slice(-sent.length)).toEqual(sent)
  const left = log(me, peer)
  await expect
    .poll(async () => (await stored(sides[0]!)).slice(left.length < sent.length ? 0 : -sent.length))
    .toEqual(left)
})
