import { isAnswer, requestOnce } from '@/api/request-once'
import type { Reply } from '@/api/operation'
import type { Agreement, Price } from '@/base/decide-payment'
import { CurrencyType, ResultCode } from '@/base/enums'
import { uniqueId } from '@/base/random-ids'
import { ownKey } from '@/base/storage-keys'
import { teenRefusals } from '@/base/teen-mode'
import type { Asker } from '@/core/prompts/prompt'
import { readBalances } from '@/features/payment/balances'
import { buy } from '@/features/payment/buy'
import { rechargeSuccess } from '@/features/payment/prompts'
import { hideLoading, showLoading, toast } from '@/host/notices'
import { pages } from '@/host/pages'
import { storage } from '@/host/storage'
import { useUserStore } from '@/stores/user'
import { CANCELLED, type H5CallbackResult } from './callback-result'

export interface BalancePaymentRequest {
  /** The back end's operation that sells, and what it is called with. */
  requestUrl?: string
  requestData?: Record<string, unknown>
  clientData?: unknown
  loadingTitle?: string
  amount?: unknown
  /** The price where `amount` is absent. */
  qibCost?: unknown
  wishType?: unknown
  currencyType?: unknown
  cancelMessage?: string
}

const DEAR_WISH = 2
const wishPrice = (type: unknown) => (Number(type) === DEAR_WISH ? 100 : 10)

const priceOf = ({ amount, qibCost, wishType, currencyType }: BalancePaymentRequest): Price => {
  const price = Number(amount ?? qibCost)
  return {
    price: Number.isFinite(price) && price > 0 ? price : wishPrice(wishType),
    currencyType: Number(currencyType) || CurrencyType.QIB,
  }
}

/** A plain path at the own back end: no other host, no way up, no query. */
const isOwnOperation = (path: unknown): path is string => typeof path === 'string' && /^(\/[\w-]+)+$/.test(path)

/** The login page opens by itself; the page hears nothing. */
const leadsToLogin = (failure: unknown) =>
  [ResultCode.NO_LOGIN, ResultCode.NO_SUPPORT_VISIT].some(code => code === (failure as Partial<Reply>).code)

/** What its page has asked for, until its answer is known, and under which id that goes out. */
const openPurchases = () => {
  const key = ownKey`hosted_purchases_${useUserStore().user.id}`
  const known = () => storage.record<string>(key)
  return { known, keep: (wanted: string, origin?: string) => storage.set(key, { ...known(), [wanted]: origin }) }
}
const wantedBy = ({ requestUrl, requestData }: BalancePaymentRequest) => JSON.stringify([requestUrl, requestData])

/** Happens once until there is an answer, however often the page is opened anew meanwhile. */
async function purchase(request: BalancePaymentRequest, { starLimit, ...price }: Agreement) {
  const { requestUrl, requestData, loadingTitle } = request
  const { known, keep } = openPurchases()
  const wanted = wantedBy(request)
  const origin = known()[wanted] ?? uniqueId()
  keep(wanted, origin)
  showLoading(loadingTitle || '处理中...')
  try {
    const reply = await requestOnce(
      requestUrl!,
      { ...price, ...requestData, starLimit },
      { origin, asked: requestData },
    )
    keep(wanted)
    return reply as Reply<{ rewards?: unknown[] } | null>
  } catch (failure) {
    if (isAnswer(failure) && !leadsToLogin(failure)) keep(wanted)
    throw failure
  }
}

const failed = (failure: unknown, otherwise: string): H5CallbackResult | undefined =>
  leadsToLogin(failure) ? undefined : { success: false, message: (failure as Partial<Reply>).message || otherwise }

/** Sells for a hosted page from the user's balances. No answer: the page is not to hear of it. */
async function payOnce(request: BalancePaymentRequest, here: Asker): Promise<H5CallbackResult | undefined> {
  if (useUserStore().user.adolescentStatus === 1) {
    toast(teenRefusals.paying)
    return { success: false, message: teenRefusals.paying }
  }
  if (!isOwnOperation(request.requestUrl) || !request.requestData) return { success: false, message: '支付信息缺失' }
  showLoading('正在确认余额...')
  try {
    await readBalances().finally(hideLoading)
  } catch (failure) {
    return failed(failure, '余额确认失败，请稍后重试')
  }
  const isPaid = wantedBy(request) in openPurchases().known()
  const sold = await buy(priceOf(request), agreed => purchase(request, agreed), here, { isHosted: true, isPaid })
  switch (sold.outcome) {
    case 'bought': {
      const { data } = sold.reply
      return { success: true, data, rewards: data?.rewards ?? [], clientData: request.clientData }
    }
    case 'failed':
      return failed(sold.failure, '操作失败，请稍后重试')
    case 'recharged':
      await rechargeSuccess.whenOver() // the next question would cover it
      return payOnce(request, here)
    case 'cancelled':
      return { success: false, cancelled: true, message: request.cancelMessage || CANCELLED }
  }
}

/** One at a time: what a page asks for meanwhile is dropped. */
export function createBalancePayment() {
  let isBusy = false
  return async (request: BalancePaymentRequest) => {
    if (isBusy) return undefined
    isBusy = true
    try {
      return await payOnce(request, pages.here())
    } finally {
      isBusy = false
    }
  }
}
