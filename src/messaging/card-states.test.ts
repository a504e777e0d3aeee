import { signIn, useNewUser } from './fixture'
import { expect, it } from 'vitest'
import { events } from '@/host/events'
import { cardState, noteCard, recallCard } from './card-states'
import { tablesOf } from './store/user-tables'

const user = useNewUser()

it('keeps what has become of an offer, whatever is told of it later', async () => {
  events.emit('RED_PACKET_CLAIM', '7', true)
  events.emit('RED_PACKET_CLAIM', '7')
  expect(cardState('redPacket', 7)).toEqual({ isClaimed: true, isExpired: true })
  await noteCard('bond', '7', { isWaitingOthers: true })
  await noteCard('bond', '7', { isAccepted: true })
  events.emit('RELATIONSHIP_APPLY_STATUS_CHANGED', '7', { isAccepted: false, isRefused: undefined })

  const kept = await tablesOf(user.id).query<{ told: string }>(`select told from cardstate${user.id} order by id`)
  expect(kept.map(({ told }) => JSON.parse(told))).toEqual([
    { isWaitingOthers: true, isAccepted: true },
    { isClaimed: true, isExpired: true },
  ])
})

it('recalls what an earlier run has kept, for its account alone', async () => {
  const { id } = user
  await tablesOf(id).query(`insert into cardstate${id} (id, told) values ('bond-8', '{"isRefused":true}')`)
  await recallCard('bond', '8')
  expect(cardState('bond', '8')).toEqual({ isRefused: true })
  signIn('somebody')
  await recallCard('bond', '8')
  expect(cardState('bond', '8')).toBeUndefined()
})
