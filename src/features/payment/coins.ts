import type { Item } from '@/api/records/item'
import type { Price } from '@/base/decide-payment'
import { CurrencyType } from '@/base/enums'

/** What is shown and asked for; the back end charges its own. */
export const priceOf = ({ discountPrice, price, currencyType }: Partial<Item>): Price => ({
  price: discountPrice || price || 0,
  currencyType: currencyType ?? CurrencyType.QIB,
})

/** The picture of what something is paid with. */
export const coinOf = (currencyType?: number) =>
  currencyType === CurrencyType.STAR
    ? { src: '/static/my/wallet-star.png', alt: '星钻' }
    : { src: '/static/my/qib.png', alt: '云栖币' }

/** A balance in few letters: "999999", "100.0w", "1.2e". */
export function shortBalance(balance: number) {
  if (balance >= 100_000_000) return `${(balance / 100_000_000).toFixed(1)}e`
  return balance >= 1_000_000 ? `${(balance / 10_000).toFixed(1)}w` : String(balance)
}
