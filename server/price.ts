import type { Operation } from '@/api/operation'
import type { Price } from '@/base/decide-payment'
import { ResultCode } from '@/base/enums'
import { numberIn } from './arguments'
import { CARELESS, Refusal } from './handler'

const notItsOwn = (path: string, key: string) =>
  `${CARELESS} ${path} reads "${key}", which the phone sends. Charge the back end's own price by pay(call, …), which compares them`
const neverShown = (path: string) =>
  `${CARELESS} ${path} charges a price, yet its row takes none. Add the one that the user is shown: price:price currency:currencyType`

/**
 * What the user has agreed to pay, by the marks of a row: the price shown, or a sum to give away, and how many 星钻 at
 * most; hosted pages and older apps set no limit. No handler gets to see what the phone sends of it: it is there to be
 * compared.
 */
export function agreementTo(row: Operation, args: Record<string, unknown>) {
  const [price = row.marked('gives')[0], currency, limit] = row.priceKeys
  const agreed = { price: price && numberIn(args[price]), currencyType: currency && numberIn(args[currency]) }
  const starLimit = numberIn(limit && args[limit])
  for (const key of row.priceKeys) {
    Object.defineProperty(args, key, {
      enumerable: false,
      get() {
        throw new Error(notItsOwn(row.path, key))
      },
    })
  }
  return (charged: Price, starCost: number) => {
    if (!price) throw new Error(neverShown(row.path))
    const isSame = agreed.price === charged.price && (!currency || agreed.currencyType === charged.currencyType)
    if (!isSame) throw new Refusal('价格已变更，请重新确认', ResultCode.PRICE_CHANGED, charged)
    if (starCost > starLimit) {
      throw new Refusal('云栖币余额已变更，请重新确认', ResultCode.PRICE_CHANGED, { ...charged, starCost })
    }
  }
}
