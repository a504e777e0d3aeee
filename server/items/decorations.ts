import { DAY, HOUR, MINUTE } from '@/base/durations'
import { ItemType } from '@/base/enums'
import type { Database } from '../database'
import { Refusal } from '../handler'
import { checkNotHidden } from '../moderation/mutes'
import { daysOf, NEVER, takeFromBag } from './bag'

/** What dresses a role or its home. */
export const decorationTypes: number[] = [
  ItemType.AVATAR_FRAME,
  ItemType.CHAT_BUBBLE,
  ItemType.HOME_THEME,
  ItemType.HOME_WELCOME,
]

/** "3天", "5小时", "12分"; nothing for what lasts for good. */
export function timeLeft(ms: number) {
  if (ms > NEVER - Date.now() - DAY) return ''
  if (ms >= DAY) return daysOf(ms)
  return ms >= HOUR ? `${Math.floor(ms / HOUR)}小时` : `${Math.max(1, Math.floor(ms / MINUTE))}分`
}

/**
 * Makes an item the role's own, which can't be undone. One that the role has already lasts so much longer. Rights are the
 * caller's: `bindFromBag` takes one for it. `whom` is what the user calls the role.
 */
export function bindItem(database: Database, userRoleId: string, itemId: string, whom = '该角色') {
  checkNotHidden(database, userRoleId)
  const item = database.one<{ type: number; days: number | null }>('select type, days from items where id = ?', itemId)
  if (!item || ![...decorationTypes, ItemType.HOUSE_FURNITURE].includes(item.type))
    throw new Refusal('该道具不能绑定角色')
  const now = Date.now()
  const { expiresAt: until = 0 } =
    database.one<{ expiresAt: number }>(
      'select expiresAt from decorations where userRoleId = ? and itemId = ?',
      userRoleId,
      itemId,
    ) ?? {}
  if (until === NEVER) throw new Refusal(`${whom}已拥有这件道具`)
  database.run(
    `insert into decorations (userRoleId, itemId, type, expiresAt, usedAt, isNew) values (?, ?, ?, ?, ?, 1)
     on conflict do update set isWorn = isWorn and expiresAt > excluded.usedAt,
       expiresAt = excluded.expiresAt, usedAt = excluded.usedAt, isNew = 1`,
    userRoleId,
    itemId,
    item.type,
    item.days ? Math.max(now, until) + item.days * DAY : NEVER,
    now,
  )
}

/** The account's own role, or that of the friend for whom it is meant. */
export function bindFromBag(database: Database, userId: string, userRoleId: string, itemId: string) {
  database.transaction(() => {
    if (!takeFromBag(database, userId, itemId, 1, '绑定角色')) throw new Refusal('背包里没有这件道具了')
    bindItem(database, userRoleId, itemId)
  })
}

export const takeOff = (database: Database, userRoleId: string, type: number) =>
  database.run('update decorations set isWorn = 0 where userRoleId = ? and type = ? and isWorn', userRoleId, type)

/** In place of what the role wears of that type. */
export function wearItem(database: Database, userRoleId: string, itemId: string) {
  const now = Date.now()
  const own = database.one<{ type: number }>(
    'select type from decorations where userRoleId = ? and itemId = ? and expiresAt > ?',
    userRoleId,
    itemId,
    now,
  )
  if (!own) throw new Refusal('该角色还没有这件装扮')
  database.transaction(() => {
    takeOff(database, userRoleId, own.type)
    database.run(
      'update decorations set isWorn = 1, usedAt = ? where userRoleId = ? and itemId = ?',
      now,
      userRoleId,
      itemId,
    )
  })
}

/** Of which types something has been bound to the role that its player hasn't seen. */
export const newDecorations = (database: Database, userRoleId: string) =>
  database
    .all<{ type: number }>(
      'select distinct type from decorations where userRoleId = ? and isNew and expiresAt > ? order by type',
      userRoleId,
      Date.now(),
    )
    .map(({ type }) => type)
