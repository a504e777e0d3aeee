import { DAY } from '@/base/durations'
import { GiveType } from '@/base/enums'
import { thankMaster } from '../apprenticeship/gains'
import type { Database } from '../database'
import { recordId } from '../ids'
import { picture } from './catalogue'
import { gifts } from './goods'

const AMONG_NEIGHBOURS = 260
const AN_APPRENTICE = 4
/** The longest ago, in days. */
const SEASON = 70

/** Spread over the list however many there are; the first ones come up more often. */
const someOf = (index: number, step: number, length: number) => Math.floor(((index * step) % 1) ** 2 * length)

/**
 * A season of gifts among those who live on the planets, so that the boards have places to fight for: the newest a moment
 * ago, older ones ever further apart, so that each week and month has begun.
 */
export function seedSeason(database: Database) {
  const residents = database
    .all<{ id: string }>('select id from userRoles where userId not in (select userId from identities) order by id')
    .map(({ id }) => id)
  const apprentices = database.all<{ from: string; to: string }>(
    'select discipleId as "from", masterId as "to" from apprenticeships order by discipleId',
  )
  const given = [
    ...Array.from({ length: AMONG_NEIGHBOURS }, (_, index) => ({
      from: residents[someOf(index, 0.754878, residents.length)]!,
      to: residents[someOf(index, 0.618034, residents.length)]!,
      giveType: GiveType.GIVE_FRIEND,
    })),
    ...Array.from({ length: AN_APPRENTICE }, () =>
      apprentices.map(pair => ({ ...pair, giveType: GiveType.MASTER_GIFT })),
    ).flat(),
  ]

  const now = Date.now()
  for (const [index, { from, to, giveType }] of given.entries()) {
    if (from === to) continue
    const { key, giftName: name, friendship, currencyValue } = gifts[(index * 7) % gifts.length]!
    const giftCount = 1 + (index % 3)
    const age = SEASON * DAY * ((index * 0.56984) % 1) ** 3
    const createdAt = Math.round(now - age)
    database.insert('giftLogs', {
      id: recordId(`season ${index}`),
      userRoleIdFrom: from,
      userRoleIdTo: to,
      giveType,
      createdAt,
      giftId: recordId(`gift ${key}`),
      giftCount,
      worth: currencyValue * giftCount,
    })
    if (giveType !== GiveType.MASTER_GIFT) continue
    const thanks = { name, picture: picture('gifts', key), count: giftCount, worth: friendship * giftCount }
    thankMaster(database, from, to, { ...thanks, createdAt })
  }
}
