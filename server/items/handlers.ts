/*
 * Lets an account buy items for its bag, bind them to its roles and put them on or take them off.
 * exchangeItem brings an item into the bag, useItem and bindHouseProp move it from there to a
 * role, and useDecorate changes what a role wears without touching the bag. getMyDecorateList
 * shows goods, bag and wardrobe in one list, and reading a page of it clears the marks as new on
 * that page.
 */
import { homeRows } from '@/api/operations/homes'
import { shopRows } from '@/api/operations/shop'
import { flag, pageOf, text, whole } from '../arguments'
import { dateText } from '../date-text'
import { answer, Refusal, type Call } from '../handler'
import { own } from '../own'
import { HELD, NEVER } from './bag'
import { bindFromBag, takeOff, timeLeft, wearItem } from './decorations'
import { buyForBag, itemRecord, type ItemRow } from './items'
import { count } from '../tasks/progress'

/** Takes a role's decoration off. */
const NOTHING = -1

interface DecorationRow extends ItemRow {
  expiresAt: number | null
  isWorn: 0 | 1 | null
  isNew: 0 | 1 | null
  /** Those that lie in the bag. */
  count: number | null
}

/** Takes one from the caller's bag for one of the caller's roles; answers which. */
function bindOwn(call: Call, userRoleId: unknown, itemId: unknown) {
  // The role is looked up among the caller's own before the bag is touched, so naming another
  // account's role is refused and costs nothing.
  const { id } = own<{ id: string }>(call, 'userRoles', userRoleId, { column: 'userId', missing: '该角色不存在' })
  bindFromBag(call.database, call.account.id, id, text(itemId))
  return id
}

export const wardrobe = answer(shopRows, {
  exchangeItem({ num, itemId, type }, call) {
    buyForBag(call, text(itemId), whole(type), num)
  },

  /** The role has it on at once. */
  useItem({ userRoleId, shopItemId }, call) {
    const role = bindOwn(call, userRoleId, shopItemId)
    wearItem(call.database, role, text(shopItemId))
    count(call, role, 'wear')
  },

  /** What the role has, the latest first; then what its player could bind to it, and what there is to buy. */
  getMyDecorateList({ type, ...args }, { database, account, roleId }) {
    const now = Date.now()
    // The expiry is tested in the join, not in the where clause: a decoration that has run out
    // counts as one the role lacks, yet its item stays listed while it is on sale or in the bag.
    // HELD has two placeholders of its own, hence account.id and the second `now` in the middle of
    // the values.
    const rows = database.all<DecorationRow>(
      `select items.*, expiresAt, isWorn, isNew, held.count from items
       left join decorations on decorations.itemId = items.id and userRoleId = ? and expiresAt > ?
       left join ${HELD} as held on held.itemId = items.id
       where items.type = ? and (expiresAt or held.count > 0 or currencyValue is not null)
       order by isWorn desc, usedAt desc, held.count > 0 desc, items.rowid`,
      ...[roleId, now, account.id, now, whole(type)],
    )
    const page = pageOf(rows, args)
    // Just the ids on this page are marked as seen. The rows were read before the update, so this
    // answer still has hasNew 1 for them.
    const seen = JSON.stringify(page.dataList.filter(({ isNew }) => isNew).map(({ id }) => id))
    database.run(
      'update decorations set isNew = 0 where userRoleId = ? and itemId in (select value from json_each(?))',
      roleId,
      seen,
    )
    return {
      ...page,
      dataList: page.dataList.map(row => {
        // An item the role lacks falls back to NEVER too, so its deadlineTime is empty like that
        // of one that lasts for good; isCanUse tells the two apart.
        const until = row.expiresAt ?? NEVER
        return {
          ...itemRecord(row),
          isUse: flag(row.isWorn),
          isCanUse: flag(Boolean(row.expiresAt)),
          hasNew: flag(row.isNew),
          num: row.count ?? 0,
          ...(row.expiresAt && { countdown: timeLeft(until - now) }),
          deadlineTime: until === NEVER ? '' : dateText(until),
        }
      }),
    }
  },

  useDecorate({ type, shopItemId }, call) {
    const { database, roleId } = call
    if (whole(shopItemId) === NOTHING) return takeOff(database, roleId, whole(type))
    wearItem(database, roleId, text(shopItemId))
    count(call, roleId, 'wear')
  },

  getExpireItem({ shopItemId }, { database, account }) {
    const item = database.one<ItemRow & { count: number | null }>(
      `select items.*, count from items left join ${HELD} as held on itemId = id where id = ?`,
      ...[account.id, Date.now(), text(shopItemId)],
    )
    if (!item) throw new Refusal('该商品已下架')
    return { ...itemRecord(item), usableItemNum: item.count ?? 0, itemPrice: item.currencyValue ?? 0 }
  },
})

export const furnishing = answer(homeRows, {
  // Unlike in useItem, neither wearItem nor count follows the binding.
  bindHouseProp({ targetUserRoleId, propId }, call) {
    bindOwn(call, targetUserRoleId, propId)
  },
})
