import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { commonApi } from '@/api'
import { lostNetwork } from '@/api/failures'
import { MINUTE } from '@/base/durations'
import { globalData } from '@/base/global-data'
import * as notices from '@/host/notices'
import { standIn } from '@/host/stand-in'
import * as afterLogin from './after-login'
import { useLogin } from './use-login'

const reply = { code: 200, message: '', data: { userAuth: 'token', userId: 'u1', isVisit: 0 } }
const entered = vi.spyOn(afterLogin, 'afterLogin')
const told = vi.spyOn(notices, 'toast')
const pass = (ms = 0) => vi.advanceTimersByTimeAsync(ms)

beforeEach(() => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  entered.mockReset().mockResolvedValue(undefined)
  told.mockReset()
  globalData.systemInfo = { osName: 'android', platform: 'android' }
})
afterEach(() => void vi.useRealTimers())

it('asks for the consent first and then goes on by itself', async () => {
  const request = vi.spyOn(commonApi, 'requestPhoneCode').mockResolvedValue({ code: 200, message: '', data: 'm1' })
  const { data, clickGetCode, clickCk } = useLogin()
  data.phone = '13800000001'
  expect(clickGetCode()).toBe(false)
  expect([data.ckShow, request.mock.calls.length]).toEqual([true, 0])
  clickCk()
  await pass()
  expect([data.ckShow, data.msgId, data.sendCodeSeconds]).toEqual([false, 'm1', 60])
  await pass(MINUTE)
  expect(data.sendCodeSeconds).toBe(0)
})

it('asks for one code at a time, however slow the network is', async () => {
  const request = vi.spyOn(commonApi, 'requestPhoneCode').mockImplementation(async () => {
    await new Promise(done => setTimeout(done, 8000))
    throw lostNetwork()
  })
  request.mockClear()
  const { data, clickGetCode } = useLogin()
  Object.assign(data, { ck: true, phone: '13800000001' })
  void clickGetCode()
  await pass(5000)
  void clickGetCode()
  await pass(1000)
  expect([data.isSendingCode, request.mock.calls.length]).toEqual([true, 1])
  await pass(5000)
  expect(data.isSendingCode).toBe(false)
})

it.each([
  ['1380000000', '123456', '请填写正确的手机号'],
  ['13800000001', '', '请输入验证码'],
])('sends nothing for phone "%s" and code "%s"', (phone, code, text) => {
  const request = vi.spyOn(commonApi, 'loginWithPhoneCode')
  const { data, clickPhoneCodeLogin } = useLogin()
  Object.assign(data, { ck: true, phone, code })
  void clickPhoneCodeLogin()
  expect(told).toHaveBeenCalledWith(text)
  expect(request).not.toHaveBeenCalled()
})

it('spends a code once, however often the button is tapped', async () => {
  const request = vi.spyOn(commonApi, 'loginWithPhoneCode').mockImplementation(async () => {
    await new Promise(done => setTimeout(done, 3000))
    return reply
  })
  const { data, clickPhoneCodeLogin } = useLogin()
  Object.assign(data, { ck: true, phone: '13800000001', code: '123456' })
  void clickPhoneCodeLogin()
  await pass(2000)
  void clickPhoneCodeLogin()
  await pass(2000)
  expect([request.mock.calls.length, entered.mock.calls.length]).toEqual([1, 1])
})

it('signs in at Apple again when the back end finds the authorisation expired', async () => {
  const request = vi.spyOn(commonApi, 'loginWithApple').mockRejectedValueOnce({ code: 1007 }).mockResolvedValue(reply)
  standIn.next('signIn.login', { accessToken: 'old', openId: 'o1' })
  standIn.next('signIn.login', { accessToken: 'new', openId: 'o1' })
  const { data, clickLoginApple } = useLogin()
  data.ck = true
  void clickLoginApple()
  await pass(100)
  expect(request.mock.calls.map(([args]) => args?.loginToken)).toEqual(['old', 'new'])
  expect(told).toHaveBeenCalledWith('授权过期，请重新授权')
  expect(entered).toHaveBeenCalledOnce()
})

it.each([
  [{ errMsg: 'login:fail', code: -8 }, ['请先安装并登录微信']],
  [{ errMsg: 'login:fail', code: 1 }, ['微信登录失败']],
  [{ errMsg: 'login:fail cancel', cancelled: true }, ['微信登录失败']],
])('tells of a WeChat failure %j: %j', async (failure, texts) => {
  standIn.next('signIn.login', failure)
  const { data, clickLoginWeixin } = useLogin()
  data.ck = true
  void clickLoginWeixin()
  await pass(100)
  expect(told.mock.calls.flat()).toEqual(texts)
})

it('falls back to the form when the carrier’s page ends without a token', async () => {
  standIn.next('oneTap.token', { errMsg: 'oneTap:fail other number' })
  const { data, oneKeyLogin } = useLogin()
  data.ck = true
  void oneKeyLogin()
  expect(data.showZhezhao).toBe(true)
  await pass(100)
  expect([data.showZhezhao, data.showSms]).toEqual([false, true])
})
