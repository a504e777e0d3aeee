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

function createPurchase({ productid, username = '' }: AppleOrder): ApplePurchase {
  const id = bytesToHex(randomBytes(8))
  return {
    transactionIdentifier: id,
    transactionReceipt: `stand-in-${id}`,
    transactionState: '1',
    transaction: { productid, username, transactionIdentifier: id },
  }
}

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
  const choice = await actionSheet(endings.map(({ label }) => label)).catch(() => {
    throw new HostError('requestPayment:fail cancel', { cancelled: true, ...(provider === 'appleiap' && { code: 2 }) })
  })
  const { failure, isLate, lose } = endings[choice]!
  if (failure) throw new HostError(`requestPayment:fail ${failure}`)
  const purchase = provider === 'appleiap' ? createPurchase(order as AppleOrder) : undefined
  await tellBackEnd(provider, order, isLate ? LATE : 0, purchase)
  if (purchase) storage.set(OPEN_PURCHASES, [...openPurchases(), purchase])
  return lose ? lose() : (purchase ?? {})
}
