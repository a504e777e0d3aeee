import { MINUTE } from '@/base/durations'
import { PAYMENT_CHANNEL } from '@/base/enums'
import { teenRefusals } from '@/base/teen-mode'
import type { PaymentCheck } from '@/api/records/wallet'
import type { Account } from '../accounts/accounts'
import type { Database } from '../database'
import { startOf } from '../date-text'
import { Refusal } from '../handler'
import { ageOfUser } from './real-name'

// All amounts are in yuan.

/** What minors may pay, by the age below which it holds. */
const minors = [
  { below: 8, payment: 0, month: 0 },
  { below: 16, payment: 50, month: 200 },
  { below: 18, payment: 100, month: 400 },
]

/** So much may be paid a day by who has not said who they are. */
const UNNAMED_DAY = 200

/**
 * Apple's store takes money for as many orders as it is asked for at once, and an app that dies tells of no cancelled one.
 * So an open order counts as paid while its buyer is likely to stand at the till. In ms.
 */
const AT_APPLES_TILL = 10 * MINUTE

const paidSince = (database: Database, userId: string, time: number) =>
  database.one<{ sum: number }>(
    `select ifnull(sum(price), 0) as sum from orders
     where userId = ? and (takenAt >= ? or takenAt is null and closedAt is null and payChannel = ? and createdAt > ?)`,
    userId,
    time,
    PAYMENT_CHANNEL.APPLEPAY,
    Date.now() - AT_APPLES_TILL,
  )!.sum

function refusalFor(database: Database, { id, adolescentStatus }: Account, price: number, age?: number) {
  if (adolescentStatus === 1) return teenRefusals.paying
  const limit = age !== undefined && minors.find(({ below }) => age < below)
  if (!limit) return ''
  const { below, payment, month } = limit
  if (!payment) return `未满${below}周岁的用户不能充值`
  if (price > payment) return `未满${below}周岁的用户，单次充值不能超过${payment}元`
  const isOver = paidSince(database, id, startOf('month')) + price > month
  return isOver ? `未满${below}周岁的用户，每月充值不能超过${month}元` : ''
}

/** Whether an account may pay so much now, and whether it has to say first who it is. */
export function checkPayment(database: Database, account: Account, price: number): PaymentCheck {
  const age = ageOfUser(database, account.id)
  const rejectReason = refusalFor(database, account, price, age)
  const isLarge = paidSince(database, account.id, startOf('day')) + price > UNNAMED_DAY
  return { needRealNameAuth: !rejectReason && age === undefined && isLarge, canPay: !rejectReason, rejectReason }
}

/** The same, for whoever did not ask before. */
export function requirePayable(database: Database, account: Account, price: number) {
  const { needRealNameAuth, canPay, rejectReason } = checkPayment(database, account, price)
  if (!canPay) throw new Refusal(rejectReason)
  if (needRealNameAuth) throw new Refusal('请先完成实名认证后再支付')
}
