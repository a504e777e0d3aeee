import { beforeEach, expect, it, vi } from 'vitest'
import { globalData } from '@/base/global-data'
import { initDeviceInfoSync } from './device-info'

const phone = vi.hoisted(() => ({ system: {}, channel: '' }))
vi.mock('@/host/app', async original => ({
  ...(await original<object>()),
  app: { fullScreen() {} },
  device: () => ({}),
  system: () => phone.system,
  runtime: () => ({ channel: phone.channel }),
}))

beforeEach(() => localStorage.clear())

it.each([
  [
    { osName: 'ios', appVersionCode: '300', appWgtVersion: '2.4.1' },
    'store',
    { channel: 'ios', wgtVersionCode: 20401 },
  ],
  [
    { osName: 'android', appVersionCode: '300', appWgtVersion: '2.04.12' },
    '',
    { channel: 'default', wgtVersionCode: 20412 },
  ],
  [
    { osName: 'android', appVersionCode: '300' },
    'huawei',
    { channel: 'huawei', wgtVersionCode: 300, versionCode: 300 },
  ],
])('tells %j from channel "%s" as %j', (system, channel, told) => {
  Object.assign(phone, { system, channel })
  initDeviceInfoSync()
  expect(globalData.baseInfo).toMatchObject(told)
})

it('keeps one id of its own for a device that reports none', () => {
  phone.system = { deviceId: '9F89C84A559F573636A47FF8DAED0D33' }
  initDeviceInfoSync()
  const { deviceId } = globalData.baseInfo
  expect(deviceId).toMatch(/^gen[0-9A-Za-z]{16}$/)
  phone.system = { deviceId: 'abc?ie=1' }
  initDeviceInfoSync()
  expect(globalData.baseInfo.deviceId).toBe(deviceId)
})
