import { bytesToHex } from '@noble/hashes/utils.js'
import { randomBytes, system } from './app'
import { HostError } from './error'
import { http } from './http'
import { actionSheet } from './notices'
import { hasLocalServices, played } from './stand-in'
import { storage } from './storage'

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

/** Where the local back end hears what was paid. */
const PAID = '/stand-in/paid'

const OPEN_PURCHASES = 'standInApplePurchases'
const openPurchases = () => storage.list<ApplePurchase>(OPEN_PURCHASES)

function createPurchase({ productid, username = '' }: AppleOrder): ApplePurchase {
  const id = bytesToHex(randomBytes(8))
  return {
    transactionIdentifier: id,
    transactionReceipt: `stand-in-${id}`,
    transactionState: '1',
    transaction: { productid, username, transactionIdentifier: id },
  }
}

async function playPayment(provider: PayProvider, order: unknown) {
  if (!hasLocalServices) throw new HostError('requestPayment:fail not available in a browser')
  const choice = await actionSheet(['支付', '支付失败']).catch(() => {
    throw new HostError('requestPayment:fail cancel', { cancelled: true, ...(provider === 'appleiap' && { code: 2 }) })
  })
  if (choice > 0) throw new HostError('requestPayment:fail refused')
  const purchase = provider === 'appleiap' ? createPurchase(order as AppleOrder) : undefined
  const { status } = await http.request({
    method: 'POST',
    url: PAID,
    body: { provider, order, receipt: purchase?.transactionReceipt },
  })
  if (status !== 200) throw new HostError('requestPayment:fail not taken by the local services', { status })
  if (purchase) storage.set(OPEN_PURCHASES, [...openPurchases(), purchase])
  return purchase ?? {}
}

/**
 * Payment by the phone's services. Callers take "cancel" or "取消" in `errMsg`, or Apple's code 2, for the user's own
 * choice, and "客户端未安装" for a missing app. A browser plays them with the local services.
 */
export const pay = {
  providers: () =>
    played<{ id: PayProvider }[]>('pay.providers', () => {
      if (!hasLocalServices) return []
      return system().platform === 'ios' ? [{ id: 'appleiap' }] : [{ id: 'wxpay' }, { id: 'alipay' }]
    }),

  /** Apple's order names the product and the user; the others take what the back end made for them. */
  request: <Provider extends PayProvider>(
    provider: Provider,
    order: Provider extends 'appleiap' ? AppleOrder : Record<string, unknown> | string,
  ) =>
    played('pay.request', () => playPayment(provider, order)) as Promise<
      Provider extends 'appleiap' ? ApplePurchase : Record<string, unknown>
    >,

  /** The prices of Apple's store. There is none here: those of the back end stand. */
  products: (_ids: string[]) => played<AppleProduct[]>('pay.products', () => []),

  /** Apple's purchases that are not finished: of one user, or of all without a name. */
  restore: (username: string) =>
    played('pay.restore', () =>
      openPurchases().filter(({ transaction }) => !username || transaction.username === username),
    ),

  /** Ends an Apple purchase; until then it stays open, over restarts and sign-outs. */
  finish: ({ transactionIdentifier }: Pick<ApplePurchase, 'transactionIdentifier'>) =>
    played('pay.finish', () =>
      storage.set(
        OPEN_PURCHASES,
        openPurchases().filter(purchase => purchase.transactionIdentifier !== transactionIdentifier),
      ),
    ),
}
