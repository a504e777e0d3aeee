import { system } from './app'
import { finishPurchase, openPurchases, playPayment } from './played-payment'
import { onPhone, shell } from './shell'
import { hasLocalServices } from './stand-in'

export type PayProvider = 'wxpay' | 'alipay' | 'appleiap'

export interface AppleProduct {
  productid: string
  price: number | string
  title: string
  localizedPrice?: string
  localizedTitle?: string
}

export interface AppleOrder {
  productid: string
  /** The user's id as text. */
  username?: string
  [field: string]: unknown
}

export interface ApplePurchase {
  transactionIdentifier: string
  transactionReceipt: string
  /** "0" to "4"; "1" = bought. */
  transactionState: string
  transaction: { productid: string; username: string; transactionIdentifier: string }
}

/**
 * Payment by the phone's services. Callers take "cancel" or "取消" in `errMsg`, or Apple's code 2, for the user's own
 * choice, and "客户端未安装" for a missing app. A browser plays them with the local services.
 */
export const pay = {
  /** A browser takes no money. */
  isOffered: () => hasLocalServices || shell.offers('pay.request'),

  providers: () =>
    onPhone('pay.providers', [], () => {
      if (!hasLocalServices) return []
      return system().platform === 'ios' ? [{ id: 'appleiap' }] : [{ id: 'wxpay' }, { id: 'alipay' }]
    }),

  /** Apple's order names the product and the user; the others take what the back end made for them. */
  request: <Provider extends PayProvider>(
    provider: Provider,
    order: Provider extends 'appleiap' ? AppleOrder : Record<string, unknown> | string,
  ) =>
    onPhone('pay.request', [provider, order], () => playPayment(provider, order)) as Promise<
      Provider extends 'appleiap' ? ApplePurchase : Record<string, unknown>
    >,

  /** The prices of Apple's store. A browser has none: those of the back end stand. */
  products: (ids: string[]) => onPhone('pay.products', [ids], () => []),

  /** Apple's purchases that are not finished: of one user, or of all without a name. */
  restore: (username: string) =>
    onPhone('pay.restore', [username], () =>
      openPurchases().filter(({ transaction }) => !username || transaction.username === username),
    ),

  /** Ends an Apple purchase; until then it stays open, over restarts and sign-outs. */
  finish: ({ transactionIdentifier }: Pick<ApplePurchase, 'transactionIdentifier'>) =>
    onPhone('pay.finish', [transactionIdentifier], () => finishPurchase(transactionIdentifier)),
}
