export interface SystemInfo {
  appId: string
  appVersion: string
  appVersionCode: string
  appWgtVersion: string
  deviceId: string
  deviceBrand: string
  deviceModel: string
  osName: string
  osVersion: string
  platform: 'ios' | 'android'
  statusBarHeight: number
  safeAreaBottom: number
  windowWidth: number
  windowHeight: number
  screenWidth: number
  screenHeight: number
  pixelRatio: number
}

export interface RuntimeInfo {
  appid: string
  version: string
  channel: string
}
