import { giftRows } from '@/api/operations/gifts'
import type { Gift } from '@/api/records/gift'
import { GIFT_TYPE, ItemType } from '@/base/enums'
import { flag, pageOf, whole } from '../arguments'
import { answer } from '../handler'
import { HELD, markSeen } from '../items/bag'

const BAG = 2
const BOND_CARDS = 3
const APPRENTICE_CARDS = 4

const GIFTS = `
  select id, ${GIFT_TYPE.GIFT_SHOP} as type, giftName, icon, descr, currencyValue as qib, currencyType, currencyValue,
    friendship, animationName, 0 as bondValue, 0 as masterValue, position from gifts`
const cards = (type: number, itemType: number) => `
  select id, ${type} as type, name as giftName, imageUrl as icon, descr, currencyValue as qib, currencyType,
    currencyValue, 0 as friendship, '' as animationName, bondValue, masterValue, rowid as position
  from items where type = ${itemType}`
const ofBonds = cards(GIFT_TYPE.BOND_CARD, ItemType.RELATIONSHIP_CARD)
const ofApprentices = cards(GIFT_TYPE.APPRENTICE_CARD, ItemType.APPRENTICESHIP)

/** What stands on a shelf; the bag holds gifts, and cards where they are wanted. */
function offer(tab: number, withBonds: boolean, onlyMaster: boolean) {
  if (tab === BOND_CARDS) return ofBonds
  if (tab === APPRENTICE_CARDS || (tab === BAG && onlyMaster)) return ofApprentices
  return tab === BAG && withBonds ? `${GIFTS} union all ${ofBonds}` : GIFTS
}

export const giftPanel = answer(giftRows, {
  getGiftOverview({ tabType, bagContainBond, bagOnlyMaster, ...args }, { database, account }) {
    const tab = whole(tabType, 1)
    const isBag = tab === BAG
    const offered = offer(tab, Boolean(flag(bagContainBond)), Boolean(flag(bagOnlyMaster)))
    const entries = database.all<Gift>(
      `select offered.*, ifnull(count, 0) as usableGiftCount from (${offered}) as offered
       left join ${HELD} on itemId = offered.id
       ${isBag ? 'where count > 0 order by receivedAt desc, position' : 'order by position'}`,
      account.id,
      Date.now(),
    )
    const page = pageOf(entries, args)
    if (isBag)
      markSeen(
        database,
        account.id,
        page.dataList.map(({ id }) => id),
      )
    return page
  },
})
