import { DAY } from '@/base/durations'
import type { Account } from '../accounts/accounts'
import type { Database } from '../database'
import { Refusal } from '../handler'
import { recordId } from '../ids'
import { sendSystemNotice } from '../notices/system-notice'
import type { World } from '../world'
import { userRoleRow } from './user-roles'

const WAITS = 1
const APPROVED = 2
const REPLACED = 3
const REFUSED = 4

/** So often a day an account may show a picture of its own, and so often give one to a library. */
export const DAILY = { own: 5, library: 10 }

interface Review {
  id: string
  userRoleId: string
  headIconUrl: string
  isOwn: 0 | 1
}

export const countToday = (database: Database, userId: string, isOwn: boolean) =>
  database.one<{ count: number }>(
    `select count(*) as count from avatarReviews join userRoles on userRoles.id = userRoleId
     where userId = ? and isOwn = ? and avatarReviews.createdAt > ?`,
    userId,
    isOwn,
    Date.now() - DAY,
  )!.count

/** It still counts for the day. */
const withdrawAvatar = (database: Database, userRoleId: string) =>
  database.run(
    `update avatarReviews set status = ${REPLACED} where userRoleId = ? and isOwn and status = ${WAITS}`,
    userRoleId,
  )

/**
 * The one that it replaces stays among the last ones of the role. A picture that still waits was wanted before this one,
 * and is withdrawn.
 */
export function showAvatar(database: Database, userRoleId: string, headIconUrl: string) {
  const { roleHeadIcon } = database.one<{ roleHeadIcon: string }>(
    'select roleHeadIcon from userRoles where id = ?',
    userRoleId,
  )!
  for (const [order, address] of [roleHeadIcon, headIconUrl].entries()) {
    database.run(
      `insert into formerAvatars (id, userRoleId, headIconUrl, createdAt) values (?, ?, ?, ?)
       on conflict (userRoleId, headIconUrl) do update set createdAt = excluded.createdAt`,
      recordId(),
      userRoleId,
      address,
      Date.now() + order,
    )
  }
  withdrawAvatar(database, userRoleId)
  database.run('update userRoles set roleHeadIcon = ? where id = ?', headIconUrl, userRoleId)
}

export function submitAvatar(
  database: Database,
  account: Account,
  { userRoleId, headIconUrl, isOwn }: { userRoleId: string; headIconUrl: string; isOwn: boolean },
) {
  // Sent again after a lost answer, it counts once.
  if (isOwn && waitingAvatar(database, userRoleId) === headIconUrl) return
  const limit = isOwn ? DAILY.own : DAILY.library
  if (countToday(database, account.id, isOwn) >= limit) throw new Refusal(`今天上传已达${limit}次，请明天再来`)
  const id = recordId()
  if (isOwn) withdrawAvatar(database, userRoleId)
  database.insert('avatarReviews', { id, userRoleId, headIconUrl, isOwn, createdAt: Date.now() })
  return { id }
}

/** The avatar that a role has chosen and nobody else sees yet. */
export const waitingAvatar = (database: Database, userRoleId: string) =>
  database.one<{ headIconUrl: string }>(
    `select headIconUrl from avatarReviews where userRoleId = ? and isOwn and status = ${WAITS}`,
    userRoleId,
  )?.headIconUrl ?? ''

/** The operators' word on a picture; its player hears of it. */
export function decideAvatar(world: Pick<World, 'database' | 'messaging'>, id: string, isGood: boolean) {
  const { database } = world
  const review = database.transaction(() => {
    const waiting = database.one<Review>(
      `update avatarReviews set status = ? where id = ? and status = ${WAITS} returning *`,
      isGood ? APPROVED : REFUSED,
      id,
    )
    if (!waiting || !isGood) return waiting
    if (waiting.isOwn) showAvatar(database, waiting.userRoleId, waiting.headIconUrl)
    else {
      database.run(
        `insert into roleAvatars (id, roleId, headIconUrl, position)
         select ?1, roleId, ?2, (select ifnull(max(position), 0) + 1 from roleAvatars where roleId = userRoles.roleId)
         from userRoles where id = ?3`,
        id,
        waiting.headIconUrl,
        waiting.userRoleId,
      )
    }
    return waiting
  })
  if (!review) return
  const { userId } = userRoleRow(database, review.userRoleId)!
  const text = isGood ? '您上传的头像已通过审核' : '您上传的头像未通过审核，请换一张图片再试'
  sendSystemNotice(world, userId, '头像审核', text)
}

/** Nobody sits in this office: what has waited long enough is approved. */
export function approveWaiting(world: Pick<World, 'database' | 'messaging'>, waited: number) {
  const rows = world.database.all<{ id: string }>(
    `select id from avatarReviews where status = ${WAITS} and createdAt <= ?`,
    Date.now() - waited,
  )
  for (const { id } of rows) decideAvatar(world, id, true)
}
