import { clone } from '@/base/values'
import { ekuCommon } from '@/base/eku-common'
import { globalData } from '@/base/global-data'
import { app, device, runtime, system } from '@/host/app'
import { push } from '@/host/push'
import { storage } from '@/host/storage'

/** Ids that many devices report. */
const placeholderDeviceIds = ['E3F5536A141811DB40EFD6400F1D0A4E', '9F89C84A559F573636A47FF8DAED0D33']
const GENERATED_ID = 'lastSavedGenDeviceId'

/** 2.4.1 and 2.04.01 give 20401. */
const versionNumber = (version = '') =>
  Number(
    version
      .split('.')
      .map(part => part.padStart(2, '0'))
      .join(''),
  )

/** The device's id, or one of the app's own that outlives updates. */
function stableDeviceId(id = '') {
  if (!id.endsWith('ie=1') && !placeholderDeviceIds.includes(id)) return id
  const known = storage.get(GENERATED_ID)
  if (known) return known
  const generated = `gen${ekuCommon.guid(16, false)}`
  storage.set(GENERATED_ID, generated)
  return generated
}

/** Fills what every request tells about the app and the device. */
export function initDeviceInfoSync() {
  const info = system()
  const versionCode = Number(info.appVersionCode)
  const wgtVersionCode = versionNumber(info.appWgtVersion) || versionCode
  globalData.systemInfo = { ...info, wgtVersionCode }
  app.fullScreen(false)
  globalData.deviceInfo = clone(device())
  const channel = ekuCommon.isIos() ? 'ios' : runtime().channel || 'default'
  globalData.appInfo = { ...clone(runtime()), channel }
  globalData.baseInfo = { channel, deviceId: stableDeviceId(info.deviceId), versionCode, wgtVersionCode }
}

/** The address of this device for notifications; two makers' channels have none. */
export async function getclientInfoStr() {
  if (['xiaomi', 'qq'].includes(globalData.baseInfo.channel)) return
  return push.clientInfo().catch(() => undefined)
}

/** What the user's reports tell about the device, as JSON. */
export function getFeedBacksystemInfo() {
  const { deviceBrand, deviceModel, osName, osVersion, appVersion, wgtVersionCode } = globalData.systemInfo
  return JSON.stringify({
    brand: deviceBrand,
    model: deviceModel,
    platform: osName,
    system: `${osName} ${osVersion}`,
    version: appVersion,
    wgtVersionCode,
    networkType: globalData.networkType,
  })
}
