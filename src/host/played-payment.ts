import { bytesToHex } from '@noble/hashes/utils.js'
import { app, randomBytes } from './app'
import { HostError } from './error'
import { http } from './http'
import { actionSheet } from './notices'
import type { AppleOrder, ApplePurchase, PayProvider } from './pay'
import { hasLocalServices } from './stand-in'
import { storage } from './storage'

/** Where the local back end hears what was paid. */
const PAID = '/stand-in/paid'

const OPEN_PURCHASES = 'standInApplePurchases'
export const openPurchases = () => storage.list<ApplePurchase>(OPEN_PURCHASES)

export const finishPurchase = (id: string) =>
  storage.set(
    OPEN_PURCHASES,
    openPurchases().filter(({ transactionIdentifier }) => transactionIdentifier !== id),
  )

/** Apple's store also keeps what came to nothing, until the app has finished it. */
function createPurchase({ productid, username = '' }: AppleOrder, isPaid: boolean): ApplePurchase {
  const id = bytesToHex(randomBytes(8))
  return {
    transactionIdentifier: id,
    transactionReceipt: isPaid ? `stand-in-${id}` : '',
    transactionState: isPaid ? '1' : '2',
    transaction: { productid, username, transactionIdentifier: id },
  }
}

const keepOpen = (purchase: ApplePurchase) => storage.set(OPEN_PURCHASES, [...openPurchases(), purchase])

const LATE = 8000
const never = () => new Promise<never>(() => {})

interface Ending {
  label: string
  /** Nothing is paid. */
  failure?: string
  /** The back end hears of the payment some time after the app. */
  isLate?: boolean
  /** What becomes of the app's own answer, if it is not simply told. */
  lose?: () => Promise<never>
}

/** How a payment can end on a phone. */
const endings: Ending[] = [
  { label: '支付' },
  { label: '支付，但到账很慢', isLate: true },
  { label: '支付，但应用收不到结果', lose: never },
  {
    label: '支付，随后应用被关闭',
    lose() {
      app.restart()
      return never()
    },
  },
  { label: '支付失败', failure: 'refused' },
  { label: '没有安装支付应用', failure: '客户端未安装' },
]

async function tellBackEnd(provider: PayProvider, order: unknown, lateBy: number, purchase?: ApplePurchase) {
  const body = { provider, order, lateBy, receipt: purchase?.transactionReceipt }
  const { status } = await http.request({ method: 'POST', url: PAID, body })
  if (status !== 200) throw new HostError('requestPayment:fail not taken by the local services', { status })
}

/** Lets whoever sits at the browser decide how the payment ends. */
export async function playPayment(provider: PayProvider, order: unknown) {
  if (!hasLocalServices) throw new HostError('requestPayment:fail not available in a browser')
  const isApple = provider === 'appleiap'
  const choice = await actionSheet(endings.map(({ label }) => label)).catch(() => -1)
  const { failure, isLate, lose } = endings[choice] ?? { failure: 'cancel' }
  const purchase = isApple ? createPurchase(order as AppleOrder, !failure) : undefined
  if (purchase && failure) keepOpen(purchase)
  if (choice < 0) throw new HostError('requestPayment:fail cancel', { cancelled: true, ...(isApple && { code: 2 }) })
  if (failure) throw new HostError(`requestPayment:fail ${failure}`)
  await tellBackEnd(provider, order, isLate ? LATE : 0, purchase)
  if (purchase) keepOpen(purchase)
  return lose ? lose() : (purchase ?? {})
}
