import { $const } from '@/base/constants'
import { ekuCommon } from '@/base/eku-common'
import { ResultCode } from '@/base/enums'
import { globalData } from '@/base/global-data'
import { runtime } from '@/host/app'
import { HostError } from '@/host/error'
import { events } from '@/host/events'
import { http, type Answer } from '@/host/http'
import { hideLoading, toast } from '@/host/notices'
import { pages } from '@/host/pages'
import { failure, lostNetwork, timedOut } from './failures'
import type { Reply } from './operation'
import { isQuiet } from './quietly'
import { isPlainPath, seal, SEALED_FIELD, sign, SIGNATURE_HEADER } from './wire'

type Verb = 'GET' | 'POST'
type Parameters = Record<string, unknown>

/** Operations whose refusal (code 1001) is part of their use. */
const quietRefusals = [
  '/v1/userRole/randomOne',
  '/v1/purse/secure/exchange',
  '/v1/match/queryV2',
  '/v1/user/realNameAuth/secure/submit',
  // The chat of a group that the user has left stays, without the titles.
  '/v1/userRole/batchGroupRank',
]
/** Reports of errors: when one is refused, the user hears nothing and is not led to the login either. */
const ERROR_REPORT = '/v1/msg/secure/saveErrorMsg'
/** Operations in the background: they tell nothing of a lost network. */
const quietNetwork = [
  '/v1/match/queryV2',
  '/v1/user/getUserUnRead',
  '/v1/payment/order/query',
  '/v1/payment/ios/iap',
  ERROR_REPORT,
]
const LOST_NETWORK_WINDOW = 30_000
const LOST_NETWORK_TEXTS = ['request:fail abort', '似乎已断开与互联网的连接', 'Unable to resolve host']

const startsWithAny = (path: string, starts: string[]) => starts.some(start => path.startsWith(start))

const textOf = (error: unknown) =>
  error instanceof HostError ? error.errMsg : String((error as Error)?.message ?? error)

/** Signed, and encrypted unless the path is a plain one. */
function prepareRequest(verb: Verb, path: string, parameters: Parameters) {
  const token = ekuCommon.getUserAuth64()
  const appId = globalData.systemInfo.appId || runtime().appid
  const time = String(Date.now())
  const merged = { ...parameters, ...globalData.baseInfo }
  const sent = isPlainPath(path) ? merged : { [SEALED_FIELD]: seal(merged, time, appId) }
  return {
    method: verb,
    url: $const.baseUrl + path,
    headers: {
      ...(token && { Authorization: token }),
      [SIGNATURE_HEADER]: sign($const.ekuSignKey, appId, time, token),
    },
    ...(verb === 'GET' ? { query: sent } : { body: sent }),
  }
}

function prepare(verb: Verb, path: string, parameters: Parameters) {
  try {
    return prepareRequest(verb, path, parameters)
  } catch (error) {
    const message = `请求失败:${textOf(error)}`
    toast(message)
    throw failure(999, message)
  }
}

/** The text that tells the user of a refusal; empty when the caller or an event does. */
function refusalText({ code, message }: Reply, path: string) {
  switch (code) {
    case ResultCode.FAIL:
      return startsWithAny(path, quietRefusals) ? '' : message
    case ResultCode.REFUSED:
      return message
    case ResultCode.ERROR:
      return '请求发生错误'
    case ResultCode.NO_AUTHC:
      return '您没有权限'
    case ResultCode.ERR_AUTH:
      return '错误请求'
    case ResultCode.OTHER:
      return '未知错误'
  }
  return ''
}

/** An empty list may come as null, and so may what has gone from one. */
function withWholeList(reply: Reply) {
  const data = Object(reply.data) as { dataList?: unknown }
  if ('dataList' in data) data.dataList = [data.dataList].flat().filter(row => row !== null)
  return reply
}

function readAnswer({ status, body }: Answer, path: string, isHeard: boolean, token?: string): Reply {
  if (status !== 200) throw failure(status, 'error status')
  if (!body) throw failure(status, 'no data')
  const reply = body as Reply
  if (reply.code === ResultCode.SUCCESS || reply.code === ResultCode.EDIT_ENDED) return withWholeList(reply)
  if (reply.code === ResultCode.HIDDEN_ROLE) return { ...reply, isHideRole: true }
  if (path === ERROR_REPORT) throw reply

  const text = refusalText(reply, path)
  if (text && isHeard) toast(text)
  const loginIsOpen = () => pages.stack().at(-1)?.route === 'pages/common/login'
  const newest = ekuCommon.getUserAuth64()
  const hasSignedInSince = Boolean(newest) && newest !== token
  if (reply.code === ResultCode.NO_LOGIN && !hasSignedInSince && !loginIsOpen()) events.emit('NO_LOGIN')
  if (reply.code === ResultCode.NO_SUPPORT_VISIT && isHeard) events.emit('NO_SUPPORT_VISIT')
  throw reply
}

/** One notice for all that fail while the network is away, or stands still. */
function tellLostNetwork(text: string) {
  if (globalData.noNetShowing) return
  globalData.noNetShowing = true
  setTimeout(() => (globalData.noNetShowing = false), LOST_NETWORK_WINDOW)
  toast(text)
  events.emit('NO_NETWORK_TIP')
}

function transportFailure(error: unknown, path: string, isHeard: boolean) {
  const text = textOf(error)
  const tell = (notice: string) => isHeard && !startsWithAny(path, quietNetwork) && tellLostNetwork(notice)
  if (LOST_NETWORK_TEXTS.some(lost => text.includes(lost))) {
    tell('网络波动...')
    return lostNetwork()
  }
  if (text.includes('timeout')) {
    tell('网络连接超时')
    return timedOut()
  }
  const message = `响应失败:${text}`
  if (isHeard) toast(message)
  return failure(999, message)
}

/**
 * Sends at once. What the answer means, and what the user hears of it, waits for whoever reads it; nobody has to. The
 * returned function rejects with the refusing reply or a `RequestFailure`.
 */
export function ask(verb: Verb, address: string, parameters: Parameters = {}): () => Promise<Reply> {
  const path = address.replace(/^\/*/, '/') // whatever is asked for, token and signature reach the back end only
  const isHeard = !isQuiet()
  const token = ekuCommon.getUserAuth64()
  const answer = http.request(prepare(verb, path, parameters))
  answer.catch(() => {})
  return async () => {
    const received = await answer.catch(error => {
      throw transportFailure(error, path, isHeard)
    })
    return readAnswer(received, path, isHeard, token)
  }
}

/** Every operation of the back end passes here. Rejects with the refusing reply or a `RequestFailure`. */
export async function request(verb: Verb, address: string, parameters?: Parameters): Promise<Reply> {
  const isHeard = !isQuiet()
  try {
    return await ask(verb, address, parameters)()
  } finally {
    if (isHeard) hideLoading()
  }
}
