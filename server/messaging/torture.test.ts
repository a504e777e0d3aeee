/*
 * Two phones write to each other and into one group while a third loop cuts connections, restarts
 * the service, doubles and delays events and starts the apps anew. A phone files what it sends and
 * what it receives under the message's row id, so sending and receiving fill one map. When the
 * talk is over, the faults are taken away, and both maps must come to hold exactly what the
 * service's database holds, in the same order.
 */
import { expect, it } from 'vitest'
import { messageRowId } from '@/messages/message'
import type { Message, MessagingClient } from '@/messaging/client/types'
import { startWorld, textTo } from './test-world'

const pause = (longest: number) => new Promise(resolve => setTimeout(resolve, Math.random() * longest))
const times = { answerWithin: 120, gapWithin: 30, storeWithin: 20 }

it('loses, doubles and misorders nothing, whatever the network and the service do', async () => {
  const world = await startWorld({ mostEvents: 1e6, sendLimit: { count: 1e6, within: 1 } })
  const doubled: string[] = []
  let isRough = true

  /** A phone with its store of messages; the app on it may be started anew. */
  const createPhone = (userID: string) => {
    const rows = new Map<string, Message>()
    const store = {}
    let client: MessagingClient
    const keep = (message: Message) => rows.set(messageRowId(message), message)
    const start = async () => {
      await client?.logout()
      const next = world.connect(userID, { store, ...times })
      // Made anew at each start: an ID counts as doubled only if one and the same client hands it
      // over twice.
      const seen = new Set<string>()
      next.client.on('received', async ({ data }) => {
        for (const { ID } of data) {
          if (seen.has(ID)) doubled.push(ID)
          seen.add(ID)
        }
        await pause(5)
        // During the pause a newer start may have replaced this client. What the old one was still
        // handling is then dropped, so the rows become whole only if the new client brings it
        // again.
        if (next.client === client) data.forEach(keep)
      })
      client = next.client
      await client.login(userID, next.userSig).catch(() => {})
    }
    /** Like a user who taps a failed message until it is sent. */
    const send = async (to: string, text: string) => {
      const isGroup = to === '900'
      const draft = textTo(to, text, userID, { imMsgZovType: isGroup ? 2 : 1 }, isGroup ? 'GROUP' : 'C2C')
      // The first round has no ID; later rounds reuse the one that the first got, so that a
      // message whose answer was lost is sent again as the same message. The client is read anew
      // in each round, since a start may have replaced it.
      for (let ID: string | undefined; ; await pause(20)) {
        const message = client.createTextMessage({ ...draft, ID })
        ID = message.ID
        const sent = await client.sendMessage(message).catch(() => null)
        if (sent) return keep(sent.data.message)
      }
    }
    return { rows, start, send, userID, isReady: () => client.ready }
  }
  const phones = ['u1', 'u2'].map(createPhone)
  for (const phone of phones) {
    await phone.start()
    await expect.poll(phone.isReady).toBe(true) // from here on it knows that it lacks nothing
  }
  world.service.createGroup({ groupID: '900', name: '茶馆' }, 'u1')

  const disturb = async () => {
    while (isRough) {
      const { service } = world
      service.faults.deliverTwice = Math.random() < 0.5
      service.faults.eventDelay = () => (Math.random() < 0.3 ? Math.random() * 40 : 0)
      service.faults.answerDelay = () => (Math.random() < 0.1 ? 200 : 0)
      await pause(120)
      // Of ten rounds about five cut, one or two restart the service, one or two start a phone's
      // app anew, and two do nothing more.
      const fate = Math.random()
      if (fate < 0.5) service.cut()
      else if (fate < 0.65) world.restart()
      else if (fate < 0.8) await phones[fate < 0.72 ? 0 : 1]!.start()
    }
  }
  const disturbing = disturb()
  const talk = phones.map(async ({ send, userID }, index) => {
    for (let number = 0; number < 150; number++) {
      await Promise.all([send(phones[1 - index]!.userID, `${userID} ${number}`), pause(10)])
      // Numbers 0, 3, up to 147: fifty messages to the group from each phone, which the count of
      // the log relies on.
      if (number % 3 === 0) await send('900', `${userID} in the group ${number}`)
    }
  })
  await Promise.all(talk)
  isRough = false
  // The last round may still be starting a phone; only after it are the faults taken away for
  // good.
  await disturbing
  Object.assign(world.service.faults, { deliverTwice: false, eventDelay: () => 0, answerDelay: () => 0 })

  // The comparison gives 0 for messages between the two and 1 for the group, so the group comes
  // last, as 'C2C' sorts before 'GROUP' in isLater.
  const log = world.database
    .all<{ id: string }>("select id from chatMessages where type = 'TIMTextElem' order by receiver = '900', sequence")
    .map(({ id }) => id)
  expect(log).toHaveLength(2 * (150 + 50))
  for (const { rows } of phones) {
    const isLater = (a: Message, b: Message) =>
      a.conversationType.localeCompare(b.conversationType) || a.sequence - b.sequence
    // Polled, because delayed events may still be on their way when the talk has ended.
    await expect.poll(() => [...rows.values()].sort(isLater).map(({ ID }) => ID)).toEqual(log)
  }
  expect(doubled).toEqual([])
  await world.close()
})
