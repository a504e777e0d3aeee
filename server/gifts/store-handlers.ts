import { giftRows } from '@/api/operations/gifts'
import { DAY } from '@/base/durations'
import { CurrencyType, GIFT_TYPE } from '@/base/enums'
import { flag, pageRange, text, whole } from '../arguments'
import { dateText } from '../date-text'
import { answer, Refusal } from '../handler'
import { changeBalance, countOf } from '../payment/purse'
import { addToBag, expireDay, NEVER } from '../items/bag'

/** Gifts that cost 云栖币 are sold in advance too. */
const SOLD = `currencyType = ${CurrencyType.QIB}`

const kinds: Record<number, string> = { 1: 'and count > 0', 2: 'and count < 0' }

export const giftStore = answer(giftRows, {
  /** What was won in tasks stands apart, at the end: it expires. */
  getGiftList(_, { database, account }) {
    const won = database.all(
      `select gifts.*, count as usableGiftCount, expiresAt from gifts join bag on itemId = gifts.id
       where userId = ? and count > 0 and expiresAt between ? and ? order by expiresAt, position`,
      account.id,
      Date.now() - DAY,
      NEVER - 1,
    )
    const sold = database.all(
      `select gifts.*, ifnull(count, 0) as usableGiftCount
       from gifts left join bag on itemId = gifts.id and userId = ? and expiresAt = ?
       where ${SOLD} order by position`,
      account.id,
      NEVER,
    )
    const gifts = [
      ...sold.map(gift => ({ ...gift, type: GIFT_TYPE.GIFT_SHOP })),
      ...won.map(gift => ({ ...gift, type: GIFT_TYPE.GIFT_TASK, expireDay: expireDay(gift.expiresAt) })),
    ]
    return { dataList: gifts.map(gift => ({ ...gift, qib: gift.currencyValue })) }
  },

  /** 星钻 don't stand in here. */
  exchangeGift({ id, giftCount }, { database, account, agree }) {
    const count = countOf(giftCount)
    const gift = database.one(`select * from gifts where id = ? and ${SOLD}`, text(id))
    if (!gift) throw new Refusal('该礼物已下架')
    const price = gift.currencyValue * count
    agree({ price, currencyType: CurrencyType.QIB }, 0)
    database.transaction(() => {
      changeBalance(database, account.id, CurrencyType.QIB, -price, `购买${gift.giftName}`)
      addToBag(database, account.id, gift.id, count, '商城购买')
    })
  },

  getGiftLogList(args, { database, account }) {
    const { pageNum, pageSize, offset } = pageRange(args)
    const dataList = database.all(
      `select bagLogs.descr, bagLogs.createdAt, giftName, count as giftCount
       from bagLogs join gifts on gifts.id = itemId
       where userId = ? ${kinds[whole(args.type)] ?? ''} order by bagLogs.id desc limit ? offset ?`,
      account.id,
      pageSize + 1,
      offset,
    )
    return {
      dataList: dataList.slice(0, pageSize).map(row => ({ ...row, createdAt: dateText(row.createdAt) })),
      pageNum,
      hasMore: flag(dataList.length > pageSize),
    }
  },
})
