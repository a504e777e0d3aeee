import type { RuntimeInfo, SystemInfo } from '@/host/app'
import type { LoginInfo } from './storage-keys'

/** What every request tells about the app and the device. */
export interface BaseInfo {
  channel: string
  deviceId: string
  versionCode: string | number
  wgtVersionCode: string | number
}

/** -1 unknown or signed out, 0 not logged in any more, since the account has logged in elsewhere, 1 visitor, 2 user. */
export type LoginStatus = -1 | 0 | 1 | 2

/** The app object's shared state for the life of the process. Plain values: nothing renders from it. */
export const globalData = {
  loginStatus: -1 as LoginStatus,
  loginUserInfo: null as LoginInfo | null,
  baseInfo: { channel: '', deviceId: '', versionCode: '', wgtVersionCode: '' } as BaseInfo,
  systemInfo: {} as Partial<SystemInfo & { wgtVersionCode: number }>,
  deviceInfo: {} as Record<string, unknown>,
  appInfo: {} as Partial<RuntimeInfo>,
  /** The start-up has completed. */
  isOnLoadApp: false,
  /** Dictionary and common configuration, as loaded by the start-up. */
  globalConfigReady: null as Promise<unknown> | null,
  isNewUser: false,
  networkType: '',
  noNetShowing: false,
}
