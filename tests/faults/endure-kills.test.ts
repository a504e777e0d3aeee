import { expect, test } from 'vitest'
import { HOUR } from '@/base/durations'
import { seededRoleId } from '../../server/seed/role-id'
import type { Kind, Talk } from '../fixtures/messages/main'
import { talkTo, useWorld, type Me, type Phone } from './kit'

const { service, newPhone, log } = useWorld()

const KILLS = Number(process.env.KILLS ?? 200)
/** Written at once by each of the two, in milliseconds at most before something is killed. */
const BURST: Kind[] = ['text', 'picture', 'text', 'voice', 'text', 'text']
const LONGEST = 600

/** Both have a role in it. */
const GROUP = { id: '100000004', name: '贝克街旁听席' }
/** After its death the service may find its machine's clock so far off, in milliseconds. */
const CLOCK_OFF = HOUR

interface Side {
  app: Phone
  /** With each other, and in the group. */
  talks: [Talk, Talk]
  /** What this phone has shown as a bubble, by message id: whether it has a file. */
  shown: Map<string, boolean>
}

const inGroup = (role: string): Talk => ({
  sid: GROUP.id,
  context: { toId: GROUP.id, fromRole: { userRoleId: seededRoleId(role) }, group: GROUP },
})

const inEach = async <Result>({ talks }: Side, act: (talk: Talk) => Promise<Result>) => Promise.all(talks.map(act))
const open = (side: Side) => inEach(side, talk => side.app.page.evaluate(talk => phone.open(talk), talk))
const look = async (side: Side) =>
  (await inEach(side, talk => side.app.page.evaluate(talk => phone.look(talk), talk))).flat()
const retry = (side: Side) => inEach(side, talk => side.app.page.evaluate(talk => phone.retry(talk), talk))
const stored = ({ app }: Side, talk: Talk) => app.page.evaluate(talk => phone.stored(talk), talk)

const write = ({ app, talks, shown }: Side) =>
  Promise.all(
    BURST.map((kind, index) =>
      app.page
        .evaluate(([talk, kind]) => phone.write(talk, kind), [talks[index % 2]!, kind] as const)
        .then(
          id => void shown.set(id, kind !== 'text'),
          () => {}, // the app was killed before the bubble
        ),
    ),
  )

/** The user deletes the conversation, and the app is killed before, while or after that is done. */
async function removeAndKill(side: Side) {
  const { app, talks } = side
  // What has not gone out would go too.
  const isSent = ({ status }: { status: string }) => status === 'success'
  await expect.poll(async () => (await retry(side), (await look(side)).every(isSent))).toBe(true)
  const removing = app.page.evaluate(sid => phone.remove(sid), talks[0].sid).catch(() => {})
  await new Promise(resolve => setTimeout(resolve, Math.random() * 100))
  await app.kill()
  await removing
  await app.startDriver()
}

test(`${KILLS} kills of apps and service lose and double nothing that was shown`, async () => {
  const [one, other] = [newPhone(), newPhone()]
  const [me, peer] = [await one.logIn('13800000001'), await other.logIn('13800000002')]
  const sides: Side[] = [
    { app: one, talks: [talkTo(me, peer), inGroup('01/sherlock')], shown: new Map() },
    { app: other, talks: [talkTo(peer, me), inGroup('02/watson')], shown: new Map() },
  ]
  const chats = sides[1]!.talks
  const allSent = () => chats.flatMap(talk => log(peer, talk))
  const before = allSent().length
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
      await service.start(Math.round((Math.random() - 0.5) * 2 * CLOCK_OFF))
    }
    for (const side of sides) {
      const rows = new Map((await look(side)).map(row => [row.id, row]))
      const sent = new Set(allSent())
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
    const sent = new Set(allSent())
    return all.filter(id => !sent.has(id))
  }
  await expect.poll(missing).toEqual([])
  const sent = allSent()
  console.log({ shown: all.length, ...counts, sent: sent.length - before })
  expect(new Set(sent).size).toBe(sent.length)
  // What was said before the test comes first, save where it was deleted.
  const agrees = async (side: Side, reader: Me, talk: Talk) => {
    const ids = log(reader, talk)
    const isDeleted = ids.length < log(peer, talk).length
    await expect.poll(async () => (await stored(side, talk)).slice(isDeleted ? 0 : -ids.length)).toEqual(ids)
  }
  for (const talk of chats) {
    await agrees(sides[1]!, peer, talk)
    await agrees(sides[0]!, me, talk)
  }
})
