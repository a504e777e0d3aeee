import { beforeEach, expect, it, vi } from 'vitest'
import { HostError } from './error'
import { http } from './http'
import { actionSheet } from './notices'
import { pay } from './pay'
import { played, standIn } from './stand-in'

vi.mock('./notices', () => ({ actionSheet: vi.fn(async () => 0) }))

beforeEach(() => {
  vi.spyOn(http, 'request').mockResolvedValue({ status: 200, body: '' })
})

it('answers as scripted, one call after another, and then as the browser does', async () => {
  const call = () => played('push.clientInfo', () => 'browser')
  standIn.next('push.clientInfo', 'first', 20)
  standIn.next('push.clientInfo', { errMsg: 'push:fail cancel', cancelled: true })
  standIn.next('push.clientInfo', 'never')
  expect(await call()).toBe('first')
  const failure = await call().catch(error => error)
  expect(failure).toBeInstanceOf(HostError)
  expect(failure).toMatchObject({ errMsg: 'push:fail cancel', cancelled: true })
  const pending = call()
  expect(await call()).toBe('browser')
  expect(await Promise.race([pending, 'still waiting'])).toBe('still waiting')
})

it("keeps an Apple purchase open until it is finished, apart from other users' purchases", async () => {
  const bought = await pay.request('appleiap', { productid: 'stars.6', username: '1' })
  await pay.request('appleiap', { productid: 'stars.30', username: '2' })
  expect(bought).toMatchObject({ transactionState: '1', transaction: { productid: 'stars.6' } })
  expect(await pay.restore('1')).toEqual([bought])
  expect(await pay.restore('')).toHaveLength(2)
  await pay.finish(bought)
  expect(await pay.restore('1')).toEqual([])
})

it('tells a payment that the user ended from one that failed, and counts neither as paid', async () => {
  const paid = async () => (await pay.restore('')).filter(({ transactionState }) => transactionState === '1')
  const before = await paid()
  vi.mocked(actionSheet).mockRejectedValueOnce(new HostError('dismissed', { cancelled: true }))
  await expect(pay.request('appleiap', { productid: 'x' })).rejects.toMatchObject({ code: 2, cancelled: true })
  vi.mocked(http.request).mockResolvedValueOnce({ status: 404, body: '' })
  const failure = await pay.request('appleiap', { productid: 'x' }).catch(error => error)
  expect(failure).toMatchObject({ errMsg: expect.stringContaining(':fail '), status: 404 })
  expect(failure.errMsg).not.toMatch(/cancel|取消/)
  expect(await paid()).toEqual(before)
})
