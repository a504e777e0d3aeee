// @vitest-environment node
import { createServer, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, expect, it, vi } from 'vitest'
import { http } from './http'
import { phone } from './phone'

let server: Server
let origin: string

beforeAll(async () => {
  server = createServer(async (request, response) => {
    const { pathname, search } = new URL(request.url!, 'http://localhost')
    // The request stays open without a status line, so only a timeout or an abort on the client's
    // side ends it.
    if (pathname === '/silent') return
    // Announces 100 bytes and sends 4: the client has its status, but the body never completes.
    if (pathname === '/stalls') return void response.writeHead(200, { 'Content-Length': 100 }).write('half')
    if (pathname === '/cut') return void request.socket.destroy()
    if (pathname === '/text') return void response.writeHead(503).end('<h1>busy</h1>')
    let body = ''
    for await (const part of request) body += part
    response.end(JSON.stringify({ search, body, type: request.headers['content-type'] }))
  }).listen(0, '127.0.0.1')
  // Port 0 lets the system choose a free port, which `address()` knows only once the server
  // listens.
  await new Promise(resolve => server.once('listening', resolve))
  origin = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
})

afterAll(() => {
  // The unanswered and half-answered requests may still hold their sockets, and `close` by itself
  // would wait for them.
  server.closeAllConnections()
  server.close()
})

it('sends query and body, and reads JSON', async () => {
  const { status, body } = await http.request({
    method: 'POST',
    url: `${origin}/echo?a=1`,
    query: { name: '西游 & 记', left: undefined, none: null, zero: 0 },
    body: { text: 'x' },
  })
  expect(status).toBe(200)
  // The query joins the `a=1` already in the address; undefined and null are left out, while 0 is
  // sent as "0".
  expect(Object.fromEntries(new URLSearchParams(body.search))).toEqual({ a: '1', name: '西游 & 记', zero: '0' })
  expect(body).toMatchObject({ body: '{"text":"x"}', type: 'application/json' })
})

it('resolves with any answered status', async () => {
  expect(await http.request({ method: 'GET', url: `${origin}/text` })).toEqual({ status: 503, body: '<h1>busy</h1>' })
})

it.each([
  ['no answer in time', '/silent', 150, 'request:fail timeout'],
  ['a body that stops half-way', '/stalls', 150, 'request:fail timeout'],
  ['a connection cut off', '/cut', undefined, 'request:fail abort'],
])('fails by name: %s', async (_, path, timeout, errMsg) => {
  await expect(http.request({ method: 'GET', url: origin + path, timeout })).rejects.toMatchObject({ errMsg })
})

it('names a server that cannot be reached a lost network', async () => {
  // Relies on nothing listening on port 1, so that the connection is refused.
  await expect(http.request({ method: 'GET', url: 'http://127.0.0.1:1/' })).rejects.toMatchObject({
    errMsg: 'request:fail abort',
  })
})

it('marks what the caller aborted as cancelled', async () => {
  const control = new AbortController()
  // A path that never answers, so no response can win against the abort.
  const request = http.request({ method: 'GET', url: `${origin}/silent`, signal: control.signal })
  control.abort()
  await expect(request).rejects.toMatchObject({ cancelled: true })
})

it('tells by the first answer that a network is back which the phone never missed', async () => {
  const ask = (path: string) => http.request({ method: 'GET', url: origin + path }).catch(() => {})
  let clock = performance.now()
  // Time stands still except where the test adds to `clock`, so the outcome does not depend on how
  // fast the requests run.
  vi.spyOn(performance, 'now').mockImplementation(() => clock)
  const heard = vi.fn()
  phone.heardAgain.on(heard)

  await ask('/echo')
  clock += 6000 // nobody has asked for anything
  await ask('/echo')
  // This failure has answers right before and after it at the same clock time, so it does not
  // count as a lost network; neither do the 6000 ms without any request.
  await ask('/cut') // while others are answered
  await ask('/echo')
  expect(heard).not.toHaveBeenCalled()

  // Now 6000 ms pass between the failure and the next answer. That answer notifies the listener,
  // and the one after it does not, hence exactly one call.
  await ask('/cut')
  clock += 6000
  await ask('/echo')
  await ask('/echo')
  expect(heard).toHaveBeenCalledOnce()
  vi.restoreAllMocks()
})
