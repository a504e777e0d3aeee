import type { CustomMessageType as Kind } from '@/base/enums'
import { text } from '../../arguments'
import type { Database } from '../../database'
import { boxOf, itemRecord, type GiftRow, type ItemRow } from '../../items/items'
import { userRoleRow } from '../../roles/user-roles'
import type { Card } from '../card'

interface Given extends GiftRow {
  userRoleIdTo: string
  giftCount: number
  animationName: string
}

/** Paid for, and handed over. */
export const gift: Card<typeof Kind.GIFT_MESSAGE> = {
  between: 'anybody',
  tell({ giftLogId }, { role, receiver, inGroup }, database) {
    const given = database.one<Given>(
      `select gifts.*, userRoleIdTo, giftCount from giftLogs join gifts on gifts.id = giftId
       where giftLogs.id = ? and userRoleIdFrom = ?`,
      ...[text(giftLogId), role],
    )
    const to = given && userRoleRow(database, given.userRoleIdTo)
    if (!to || (!inGroup && to.id !== receiver)) return undefined
    const from = userRoleRow(database, role)!
    const { id, giftName, icon, descr, currencyType, currencyValue, friendship, animationName } = given
    return {
      gift: { id, giftName, icon, descr, currencyType, currencyValue, friendship, animationName, qib: currencyValue },
      count: given.giftCount,
      ...(inGroup && {
        fromRoleName: from.name,
        formRolePid: from.pid,
        toRoleName: to.name,
        toRolePid: to.pid,
        informUserId: to.userId,
      }),
    }
  },
  once: ({ giftLogId }) => [giftLogId],
  state: null,
}

interface Give {
  userRoleIdFrom: string
  userRoleIdTo: string
  itemId: string
  blessings: string
  claimedAt: number | null
}

const giveOf = (database: Database, id: unknown) => database.one<Give>('select * from itemGives where id = ?', text(id))

export const appearanceGift: Card<typeof Kind.APPEARANCE_GIFT_MESSAGE> = {
  between: 'anybody',
  tell({ giveItemLogId }, { role, receiver }, database) {
    const give = giveOf(database, giveItemLogId)
    if (give?.userRoleIdFrom !== role || give.userRoleIdTo !== receiver) return undefined
    const item = database.one<ItemRow>('select * from items where id = ?', give.itemId)!
    return { giftInfo: { ...itemRecord(item), giveQuality: boxOf(item) }, blessings: give.blessings }
  },
  once: ({ giveItemLogId }) => [giveItemLogId],
  state: ({ giveItemLogId }, database) => (giveOf(database, giveItemLogId)?.claimedAt ? { isClaimed: true } : {}),
}
