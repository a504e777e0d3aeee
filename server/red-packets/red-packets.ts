/*
 * Keeps red packets and moves their money: out of the giver's purse when a packet is made, into a
 * claimer's with each share, and back to the giver when a day has passed. No timer is needed for
 * the last, because each lookup of a packet first returns whatever has expired. What is claimed is
 * never stored on the packet but summed from its claims, so the two cannot drift apart.
 */
import { randomInt } from 'node:crypto'
import { DAY } from '@/base/durations'
import { CurrencyType, RedPacketType } from '@/base/enums'
import type { Database } from '../database'
import { Refusal, type Call } from '../handler'
import { recordId } from '../ids'
import { earn, pay } from '../payment/purse'

/** In 星钻. */
export const SMALLEST = 1
const MOST_SHARES = 2000
const LIFETIME = DAY

export interface RedPacket {
  id: string
  userRoleId: string
  groupId: string | null
  toUserRoleId: string | null
  subType: number
  totalAmount: number
  totalNum: number
  grabRedRoleLevel: number
  bless: string
  createdAt: number
  /**
   * Null until the packet has expired; also set when nothing was left to return.
   */
  returnedAt: number | null
  claimed: number
  claims: number
}

export const Status = { OPEN: 1, CLOSED: 2 } as const

export const statusOf = ({ returnedAt, claims, totalNum }: RedPacket) =>
  returnedAt || claims === totalNum ? Status.CLOSED : Status.OPEN

/**
 * `count(amount)` skips the empty row that the left join makes for a packet without claims, so it
 * gives 0, where `count(*)` would give 1.
 */
const SELECT = `
  select redPackets.*, ifnull(sum(amount), 0) as claimed, count(amount) as claims
  from redPackets left join redPacketClaims on redPacketId = redPackets.id`

/** What nobody claimed within a day goes back to who gave it. */
export function returnExpiredPackets(database: Database) {
  database.transaction(() => {
    const expired = database.all<RedPacket>(
      `${SELECT} where returnedAt is null and redPackets.createdAt <= ? group by redPackets.id`,
      Date.now() - LIFETIME,
    )
    for (const { id, userRoleId, totalAmount, claimed } of expired) {
      // The mark takes the packet out of the query above, so the rest is paid back once.
      database.run('update redPackets set returnedAt = ? where id = ?', Date.now(), id)
      earn(database, userRoleId, totalAmount - claimed, '红包退回')
    }
  })
}

function find(database: Database, id: string) {
  returnExpiredPackets(database)
  // The grouping matters for an unknown id: without it the sums would still produce a row.
  return database.one<RedPacket>(`${SELECT} where redPackets.id = ? group by redPackets.id`, id)
}

export function redPacket(database: Database, id: string): RedPacket {
  const found = find(database, id)
  if (!found) throw new Refusal('该红包不存在')
  return found
}

type NewPacket = Pick<RedPacket, 'userRoleId' | 'subType' | 'totalAmount' | 'totalNum' | 'bless'> &
  Partial<Pick<RedPacket, 'groupId' | 'toUserRoleId' | 'grabRedRoleLevel'>>

export function giveRedPacket(call: Call, packet: NewPacket) {
  const { database } = call
  if (packet.totalAmount < SMALLEST) throw new Refusal(`红包金额不能少于${SMALLEST}星钻`)
  if (packet.totalNum < 1 || packet.totalNum > MOST_SHARES) throw new Refusal('红包个数有误')
  // `share` builds on this: at least 1 is there for each share.
  if (packet.totalAmount < packet.totalNum) throw new Refusal('每个红包至少要有1星钻')
  const redPacketId = recordId()
  return database.transaction(() => {
    // Payment and packet stand in one transaction, so neither remains without the other.
    const { usableStar } = pay(call, packet.totalAmount, CurrencyType.STAR, '发红包')
    database.insert('redPackets', { id: redPacketId, ...packet, createdAt: Date.now() })
    return { redPacketId, usableStar }
  })
}

/** The last one gets what is left; the others up to twice the mean, so that nobody goes empty. */
function share({ subType, totalAmount, claimed, totalNum, claims }: RedPacket) {
  const left = totalAmount - claimed
  const waiting = totalNum - claims
  if (waiting === 1 || subType !== RedPacketType.GROUP_LUCKY) return left
  // With 10 left for 3, the most is min(6, 8) = 6. If 6 are taken, 4 are left for 2, and min(4, 3)
  // = 3 keeps 1 back for the last.
  const most = Math.min(Math.floor((2 * left) / waiting), left - (waiting - 1))
  // The upper bound of `randomInt` is exclusive.
  return randomInt(1, most + 1)
}

/** One claim a role. Gives the packet as it is now, and the new balance. */
export function claimRedPacket(database: Database, id: string, userRoleId: string) {
  return database.transaction(() => {
    // Read within the transaction, so the share is cut from what is left now. The lookup opens a
    // transaction of its own, so they must be able to nest.
    const packet = redPacket(database, id)
    // Asked before the status, so that who has a share is told so even when the packet is closed.
    if (database.one('select 1 from redPacketClaims where redPacketId = ? and userRoleId = ?', id, userRoleId)) {
      throw new Refusal('你已经领取过这个红包了')
    }
    if (statusOf(packet) === Status.CLOSED) {
      throw new Refusal(packet.returnedAt ? '红包已过期' : '来晚一步，红包已经领完了')
    }
    const amount = share(packet)
    database.insert('redPacketClaims', { redPacketId: id, userRoleId, amount, createdAt: Date.now() })
    const usableStar = earn(database, userRoleId, amount, '领取红包')
    // Read anew, because `packet` does not count the claim just made.
    return { usableStar, status: statusOf(redPacket(database, id)) }
  })
}
