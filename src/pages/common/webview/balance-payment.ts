import { isAnswer, priceAfter, requestOnce } from '@/api/request-once'
import type { Reply } from '@/api/operation'
import { decidePayment, type Agreement, type Price } from '@/base/decide-payment'
import { CurrencyType, ResultCode } from '@/base/enums'
import { uniqueId } from '@/base/random-ids'
import { ownKey } from '@/base/storage-keys'
import { teenRefusals } from '@/base/teen-mode'
import type { Asker } from '@/core/prompts/prompt'
import { readBalances, refreshBalances } from '@/features/payment/balances'
import {
  acceptsPrice,
  insufficientBalance,
  mixedPayment,
  openRecharge,
  rechargeSuccess,
} from '@/features/payment/prompts'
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

const messageOf = (failure: unknown, otherwise: string) => (failure as Partial<Reply>).message || otherwise
/** The login page opens by itself; the page hears nothing. */
const leadsToLogin = (failure: unknown) =>
  [ResultCode.NO_LOGIN, ResultCode.NO_SUPPORT_VISIT].some(code => code === (failure as Partial<Reply>).code)

/**
 * What the user agrees to pay, after as many recharges as it takes; nothing when they back out. The page always asks
 * before 星钻 stand in.
 */
async function agree(request: BalancePaymentRequest, asker: Asker): Promise<Agreement | undefined> {
  showLoading('正在确认余额...')
  await readBalances().finally(hideLoading)
  const price = priceOf(request)
  const { way, qibCost, starCost, shortfall } = decidePayment(price, useUserStore().user)
  if (way !== 'insufficient') {
    const isAgreed = way === 'pay' || (await mixedPayment.raise({ qibCost, starCost }, asker))
    return isAgreed ? { ...price, starLimit: starCost } : undefined
  }
  const wants = price.currencyType === CurrencyType.STAR || (await insufficientBalance.raise({}, asker))
  if (!wants || !(await openRecharge(shortfall))) return undefined
  await rechargeSuccess.whenOver() // the next question would cover it
  return agree(request, asker)
}

/**
 * Runs what is to be paid for once until there is an answer, however often the page is opened anew meanwhile: each time
 * with the same `origin`.
 */
async function untilItIsKnown<Result>(wanted: string, run: (origin: string) => Promise<Result>) {
  const key = ownKey`hosted_purchases_${useUserStore().user.id}`
  const origin = storage.record<string>(key)[wanted] ?? uniqueId()
  const keep = (origin?: string) => storage.set(key, { ...storage.record(key), [wanted]: origin })
  keep(origin)
  try {
    const result = await run(origin)
    keep()
    return result
  } catch (failure) {
    if (isAnswer(failure) && !leadsToLogin(failure)) keep()
    throw failure
  }
}

async function purchase(request: BalancePaymentRequest, { starLimit, ...price }: Agreement) {
  const { requestUrl, requestData, loadingTitle, clientData } = request
  showLoading(loadingTitle || '处理中...')
  const priced = { ...price, ...requestData, starLimit }
  const { data } = (await untilItIsKnown(JSON.stringify([requestUrl, requestData]), origin =>
    requestOnce(requestUrl!, priced, { origin, asked: requestData }),
  )) as Reply<{ rewards?: unknown[] } | null>
  await refreshBalances()
  return { success: true, data, rewards: data?.rewards ?? [], clientData }
}

const cancelled = ({ cancelMessage }: BalancePaymentRequest): H5CallbackResult => {
  const message = cancelMessage || CANCELLED
  return { success: false, cancelled: true, message }
}

/** Sells for a hosted page from the user's balances. No answer: the page is not to hear of it. */
async function payOnce(request: BalancePaymentRequest, asker: Asker): Promise<H5CallbackResult | undefined> {
  if (useUserStore().user.adolescentStatus === 1) {
    toast(teenRefusals.paying)
    return { success: false, message: teenRefusals.paying }
  }
  if (!isOwnOperation(request.requestUrl) || !request.requestData) return { success: false, message: '支付信息缺失' }
  let problem = '余额确认失败，请稍后重试'
  try {
    const agreed = await agree(request, asker)
    if (!agreed) return cancelled(request)
    problem = '操作失败，请稍后重试'
    return await purchase(request, agreed)
  } catch (failure) {
    const now = priceAfter(failure)
    if (now) {
      const isAgreed = await acceptsPrice(priceOf(request), now, asker)
      const { price: amount, currencyType } = now
      return isAgreed ? payOnce({ ...request, amount, currencyType }, asker) : cancelled(request)
    }
    return leadsToLogin(failure) ? undefined : { success: false, message: messageOf(failure, problem) }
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
