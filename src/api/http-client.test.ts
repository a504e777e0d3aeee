import { createServer, type IncomingMessage, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { $const } from '@/base/constants'
import { globalData } from '@/base/global-data'
import { HostError } from '@/host/error'
import { events } from '@/host/events'
import { http } from '@/host/http'
import * as notices from '@/host/notices'
import { pages } from '@/host/pages'
import { lostNetwork } from './failures'
import { ask, request } from './http-client'
import { quietly } from './quietly'
import { checkSignature, unseal } from './wire'

const APP_ID = 'app.test'
const token = 'the-token'
let server: Server
/** The last request, and what it is answered with. */
let received: { request: IncomingMessage; url: URL; body: string }
let answer = { status: 200, body: '' }

const toast = vi.spyOn(notices, 'toast').mockImplementation(() => {})
const hideLoading = vi.spyOn(notices, 'hideLoading')

beforeAll(async () => {
  server = createServer(async (incoming, response) => {
    response.setHeader('Access-Control-Allow-Origin', '*')
    response.setHeader('Access-Control-Allow-Headers', 'Authorization, Content-Type, zovSign')
    if (incoming.method === 'OPTIONS') return void response.end()
    let body = ''
    for await (const part of incoming) body += part
    received = { request: incoming, url: new URL(incoming.url!, 'http://localhost'), body }
    response.writeHead(answer.status).end(answer.body)
  }).listen(0, '127.0.0.1')
  await new Promise(resolve => server.once('listening', resolve))
  Object.assign($const, { baseUrl: `http://127.0.0.1:${(server.address() as AddressInfo).port}` })
})

afterAll(() => {
  server.closeAllConnections()
  server.close()
})

const reply = (code: number) => (answer = { status: 200, body: JSON.stringify({ code, message: '原因', data: 1 }) })

beforeEach(() => {
  vi.clearAllMocks()
  reply(200)
  globalData.systemInfo = { appId: APP_ID }
  globalData.baseInfo = { channel: 'store', deviceId: 'd1', versionCode: 100, wgtVersionCode: 7 }
  globalData.loginUserInfo = { userAuth: token, userId: 'u1', isVisit: 0 }
})
afterEach(() => vi.useRealTimers())

/** What the back end reads out of the last request. */
function opened(sealed: string | null, user = token) {
  const { headers } = received.request
  const time = checkSignature(String(headers.zovsign), $const.ekuSignKey, APP_ID, user)
  return unseal(sealed!, time!, APP_ID)
}

test('a request carries the merged parameters sealed, and nothing else', async () => {
  await request('POST', '/v1/post/secure/post', { content: '江湖夜雨 🌧️', channel: 'forged', topics: [], none: null })
  expect(received.request.headers.authorization).toBe(token)
  const body = JSON.parse(received.body)
  expect(Object.keys(body)).toEqual(['zovParams'])
  expect(opened(body.zovParams)).toEqual({ content: '江湖夜雨 🌧️', topics: [], none: null, ...globalData.baseInfo })

  await request('GET', '/v1/group/owner?groupId=12', { keywords: 'a&b' })
  expect([...received.url.searchParams.keys()]).toEqual(['groupId', 'zovParams'])
  expect(opened(received.url.searchParams.get('zovParams'))).toEqual({ keywords: 'a&b', ...globalData.baseInfo })
})

test('a signed-out user sends no token; the dictionary travels in plain text', async () => {
  globalData.loginUserInfo = null
  await request('POST', '/v1/login/sms')
  expect(received.request.headers.authorization).toBeUndefined()
  expect(opened(JSON.parse(received.body).zovParams, '')).toEqual(globalData.baseInfo)

  await request('GET', 'v1/sys/dict')
  expect(Object.fromEntries(received.url.searchParams)).toMatchObject({ channel: 'store', versionCode: '100' })
})

test.each([
  { code: 200, resolves: true },
  { code: 1009, resolves: true, isHideRole: true },
  { code: 1014, resolves: true },
  { code: 1001, toasted: '原因' },
  { code: 1001, path: '/v1/userRole/randomOneByTag' },
  { code: 1002, toasted: '请求发生错误' },
  { code: 1003, emitted: 'NO_LOGIN' },
  { code: 1004, toasted: '您没有权限' },
  { code: 1005, toasted: '错误请求' },
  { code: 1006, emitted: 'NO_SUPPORT_VISIT' },
  { code: 1007 },
  { code: 1006, path: '/v1/msg/secure/saveErrorMsg' },
  { code: 1011, toasted: '原因' },
  { code: 9999, toasted: '未知错误' },
])('reply code $code $path', async ({ code, path = '/v1/x', resolves, isHideRole, toasted, emitted }) => {
  const heard: string[] = []
  const hear = (['NO_LOGIN', 'NO_SUPPORT_VISIT'] as const).map(name => [name, () => void heard.push(name)] as const)
  for (const [name, fn] of hear) events.on(name, fn)
  reply(code)

  const outcome = await request('GET', path).then(
    value => ({ value, resolved: true }),
    value => ({ value, resolved: false }),
  )
  for (const [name, fn] of hear) events.off(name, fn)

  expect(outcome.resolved).toBe(Boolean(resolves))
  expect(outcome.value).toEqual({ code, message: '原因', data: 1, ...(isHideRole && { isHideRole }) })
  expect(toast.mock.calls.map(([text]) => text)).toEqual(toasted ? [toasted] : [])
  expect(heard).toEqual(emitted ? [emitted] : [])
  expect(hideLoading).toHaveBeenCalledOnce()
})

test.each([
  [null, []],
  [[null, { id: 1 }, null], [{ id: 1 }]],
])('a list that comes as %j', async (dataList, read) => {
  answer = { status: 200, body: JSON.stringify({ code: 200, data: { dataList, totalNum: 2 } }) }
  expect((await request('GET', '/v1/x')).data).toEqual({ dataList: read, totalNum: 2 })
})

test('the open login page is not asked for again', async () => {
  vi.spyOn(pages, 'stack').mockReturnValueOnce([{ id: 1, route: 'pages/common/login', query: {} }])
  const asked = vi.fn()
  events.on('NO_LOGIN', asked)
  reply(1003)
  await expect(request('GET', '/v1/x')).rejects.toMatchObject({ code: 1003 })
  events.off('NO_LOGIN', asked)
  expect(asked).not.toHaveBeenCalled()
})

test('answers that are no reply', async () => {
  answer = { status: 502, body: '<h1>busy</h1>' }
  await expect(request('GET', '/v1/x')).rejects.toEqual({ code: 502, message: 'error status' })
  answer = { status: 200, body: '' }
  await expect(request('GET', '/v1/x')).rejects.toEqual({ code: 200, message: 'no data' })
  expect(toast).not.toHaveBeenCalled()
})

test('what is asked quietly tells nobody of a refusal or a lost network, and ends no waiting', async () => {
  const asked = vi.fn()
  events.on('NO_SUPPORT_VISIT', asked)
  for (const code of [1001, 1006]) {
    reply(code)
    await expect(quietly(() => request('GET', '/v1/x'))).rejects.toMatchObject({ code })
  }
  events.off('NO_SUPPORT_VISIT', asked)
  vi.spyOn(http, 'request').mockRejectedValueOnce(new HostError('request:fail abort'))
  await expect(quietly(() => request('GET', '/v1/x'))).rejects.toMatchObject(lostNetwork())
  for (const heard of [toast, asked, hideLoading]) expect(heard).not.toHaveBeenCalled()
})

test('a lost network is told once in 30 seconds, and never by background requests', async () => {
  vi.useFakeTimers()
  const lost = vi.spyOn(http, 'request').mockRejectedValue(new HostError('request:fail abort timeout'))
  const fail = (path = '/v1/x') => expect(request('GET', path)).rejects.toMatchObject(lostNetwork())

  await fail('/v1/user/getUserUnRead')
  expect(toast).not.toHaveBeenCalled()
  await Promise.all([fail(), fail()])
  await vi.advanceTimersByTimeAsync(29_000)
  await fail()
  expect(toast.mock.calls).toEqual([['网络波动...']])
  await vi.advanceTimersByTimeAsync(1000)
  await fail()
  expect(toast).toHaveBeenCalledTimes(2)

  // In a tunnel nothing is refused, and nothing comes.
  lost.mockRejectedValue(new HostError('request:fail timeout'))
  const timeOut = () => expect(request('GET', '/v1/x')).rejects.toEqual({ code: 504, message: '网络连接超时' })
  await timeOut()
  expect(toast).toHaveBeenCalledTimes(2)
  await vi.advanceTimersByTimeAsync(30_000)
  await Promise.all([timeOut(), timeOut()])
  expect(toast.mock.calls.slice(2)).toEqual([['网络连接超时']])
  vi.runAllTimers()
  lost.mockRestore()
})

test('what was asked ahead and is not read stays without consequences; whoever reads it gets them', async () => {
  const login = vi.fn()
  events.on('NO_LOGIN', login)
  reply(1003)
  const read = ask('GET', '/v1/user/infoAggregate')
  await expect.poll(() => received.url.pathname).toBe('/v1/user/infoAggregate')
  await new Promise(resolve => setTimeout(resolve, 50))
  expect(login).not.toHaveBeenCalled()
  await expect(read()).rejects.toMatchObject({ code: 1003 })
  expect(login).toHaveBeenCalledOnce()

  const slow = ask('GET', '/v1/user/infoAggregate')
  globalData.loginUserInfo = { userAuth: 'of the next user', userId: 'u2', isVisit: 0 }
  await expect(slow()).rejects.toMatchObject({ code: 1003 })
  expect(login).toHaveBeenCalledOnce() // nobody is led away by the login before theirs
  events.off('NO_LOGIN', login)
})
