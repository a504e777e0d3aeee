import { expect, test } from 'vitest'
import type { Kind, Talk } from '../fixtures/messages/main'
import { talkTo, useWorld, type Phone } from './kit'

const { service, newPhone, log } = useWorld()

const open = (app: Phone, talk: Talk) => app.page.evaluate(talk => phone.open(talk), talk)
const look = (app: Phone, talk: Talk) => app.page.evaluate(talk => phone.look(talk), talk)

test('what was written without the service is there after the app was killed, with its files', async () => {
  const app = newPhone()
  const peer = await newPhone().logIn('13800000002')
  const me = await app.logIn('13800000001')
  const talk = talkTo(me, peer)
  await open(app, talk)
  const before = log(me, talk)
  await service.kill()
  const kinds: Kind[] = ['text', 'picture', 'text', 'voice', 'text']
  const written: string[] = []
  for (const kind of kinds) {
    written.push(await app.page.evaluate(([talk, kind]) => phone.write(talk, kind), [talk, kind] as const))
  }
  await app.kill()

  await service.start()
  await app.startDriver()
  await open(app, talk)
  const left = await look(app, talk)
  expect(left.slice(-written.length)).toEqual(
    written.map((id, index) => ({ id, status: 'failed', hasFile: kinds[index] !== 'text' })),
  )
  await app.page.evaluate(talk => phone.retry(talk), talk)
  expect(log(me, talk)).toEqual([...before, ...written])
  expect((await look(app, talk)).slice(-written.length)).toEqual(
    left.slice(-written.length).map(row => ({ ...row, status: 'success' })),
  )
})
