import { expect, test } from 'vitest'
import { catalogueRoleId } from '../../server/seed/catalogue'
import { seededRoleId } from '../../server/seed/role-id'
import type { Talk } from '../fixtures/messages/main'
import { talkTo, useWorld, writeMany, type Me, type Phone } from './kit'

const { newPhone } = useWorld()

/** Of one chat more than the service lists for a new phone; together more than it sends one by one to a known one. */
const [MANY, SOME, FEW] = [80, 25, 3]

const GROUP = { id: '100000004', name: '贝克街旁听席' }

const as = (me: Me, name: string): Me => ({ ...me, userRoleId: seededRoleId(name) })

async function write({ page }: Phone, talk: Talk, count: number) {
  await page.evaluate(talk => phone.open(talk), talk)
  await writeMany(page, talk, 'text', count)
  await expect
    .poll(() => page.evaluate(talk => phone.look(talk), talk))
    .not.toContainEqual(expect.not.objectContaining({ status: 'success' }))
}

test('an absent phone, a new one and one that was read on another count the same, whatever the roles', async () => {
  const [known, added, writer] = [newPhone(), newPhone(), newPhone()]
  const peer = await writer.logIn('13800000002')
  const me = await known.logIn('13800000001')
  const [much, little] = [talkTo(peer, me), talkTo(as(peer, '02/alice'), as(me, '01/lamp-keeper'))]
  const inGroup: Talk = {
    sid: GROUP.id,
    context: { toId: GROUP.id, fromRole: as(peer, '02/watson'), group: GROUP },
  }
  const chats = [much.sid, little.sid, GROUP.id]
  const unread = async ({ page }: Phone) => {
    const rows = await page.evaluate(
      id => phone.query(`select id, unread from conversation${id} union all select id, unread from "group${id}"`),
      me.userId,
    )
    return chats.map(chat => Number(rows.find(({ id }) => id === chat)?.unread))
  }
  const sync = ({ page }: Phone) => expect.poll(() => page.evaluate(() => phone.sync())).toBe(true)

  await sync(known)
  for (const sid of chats) await known.page.evaluate(sid => phone.read(sid), sid)
  await known.close()
  await write(writer, little, FEW)
  await write(writer, much, MANY)
  await write(writer, inGroup, SOME)

  await known.startDriver()
  await expect.poll(() => unread(known)).toEqual([MANY, FEW, SOME])
  await known.close()

  await added.logIn('13800000001')
  await sync(added)
  expect(await unread(added)).toEqual([MANY, FEW, SOME])
  await added.page.evaluate(sid => phone.read(sid), much.sid)
  await added.close()

  await known.logIn('13800000001') // the new phone has signed it out
  await expect.poll(() => unread(known)).toEqual([0, FEW, SOME])

  const gained = await known.page.evaluate(id => phone.gainRole(id), catalogueRoleId('nezha'))
  const first = talkTo(peer, { ...me, userRoleId: gained })
  await write(writer, first, 1)
  await expect.poll(() => known.page.evaluate(talk => phone.stored(talk), first)).toHaveLength(1)
})
