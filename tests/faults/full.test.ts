import { expect, test } from 'vitest'
import { talkTo, useWorld, writeMany, type Me, type Phone } from './kit'

const { newPhone, log } = useWorld()

/** Two phones in their conversation; the second one writes. */
async function openBoth() {
  const [reader, writer] = [newPhone(), newPhone()]
  const [me, peer] = [await reader.logIn('13800000003'), await writer.logIn('13800000004')]
  await writer.page.evaluate(talk => phone.open(talk), talkTo(peer, me))
  const [talk, back] = [talkTo(me, peer), talkTo(peer, me)]
  const sent = () => log(me, talk)
  /** What an earlier test has left unsent may go out meanwhile. */
  const lacksNothing = () =>
    expect.poll(async () => JSON.stringify(await stored(reader, talk)) === JSON.stringify(sent())).toBe(true)
  return { reader, writer, talk, back, sent, lacksNothing }
}

const stored = (app: Phone, talk: ReturnType<typeof talkTo>) => app.page.evaluate(talk => phone.stored(talk), talk)

test('what comes while the phone is full is stored as soon as there is room', async () => {
  const { reader, writer, talk, back, sent, lacksNothing } = await openBoth()
  const free = await reader.fillStorage()
  await writeMany(writer.page, back, 'novel', 55)
  await expect
    .poll(() => writer.page.evaluate(talk => phone.look(talk), back))
    .not.toContainEqual(expect.objectContaining({ status: 'sending' }))
  expect((await stored(reader, talk)).length).toBeLessThan(sent().length)
  await free()
  await lacksNothing()
})

test('a database that the browser has let go of is opened again, and nobody is told that the phone is full', async () => {
  const { reader, writer, talk, back, lacksNothing } = await openBoth()
  await reader.page.evaluate(talk => phone.open(talk), talk)
  for (const round of [1, 2]) {
    await reader.loseDatabase()
    await writeMany(writer.page, back, 'novel', 5)
    const own = await reader.page.evaluate(talk => phone.write(talk, 'text'), talk)
    await lacksNothing()
    expect((await stored(reader, talk)).includes(own), `round ${round}`).toBe(true)
  }
  expect(await reader.page.getByText('手机存储空间不足').count()).toBe(0)
})

test('another account can log in on a full phone, and the first one finds everything when it returns', async () => {
  const { reader, writer, talk, back, lacksNothing } = await openBoth()
  const changeTo = (number: string) =>
    reader.page.evaluate(number => phone.logOut().then(() => phone.logIn(number)), number)
  const free = await reader.fillStorage()
  const other = await changeTo('13800000005')
  const peer = { userId: talk.context.toId, ...talk.context.toRole } as Me
  const [toOther, toPeer] = [talkTo(peer, other), talkTo(other, peer)]
  await writer.page.evaluate(talk => phone.open(talk), toOther)
  await writer.page.evaluate(talk => phone.write(talk, 'text'), back)
  const last = [await writer.page.evaluate(talk => phone.write(talk, 'text'), toOther)]
  await free()
  await reader.close()
  await reader.startDriver()
  await expect.poll(async () => (await stored(reader, toPeer)).slice(-1)).toEqual(last)
  await changeTo('13800000003')
  await lacksNothing()
})

test('a message that was taken back stays so when the phone loses its last write', async () => {
  const { reader, writer, talk, back, lacksNothing } = await openBoth()
  const id = await writer.page.evaluate(talk => phone.write(talk, 'text'), back)
  await lacksNothing()
  const loseWhatFollows = reader.keepDatabase()
  await writer.page.evaluate(([talk, id]) => phone.revoke(talk, id), [back, id] as const)
  const isRevoked = () => reader.page.evaluate(([talk, id]) => phone.isRevoked(talk, id), [talk, id] as const)
  await expect.poll(isRevoked).toBe(true)
  await reader.close()
  loseWhatFollows()
  await reader.startDriver()
  await expect.poll(isRevoked).toBe(true)
})
