import { CurrencyType } from '@/base/enums'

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
