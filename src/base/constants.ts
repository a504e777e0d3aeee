const settings = import.meta.env

/** Addresses and ids of the operator's services, set by the build; the defaults are the local services. */
export const $const = {
  loginUserName: 'loginUser',
  loginTimInfo: 'loginTimInfo',
  friendRequest: 'friendRequest',
  ekuSignKey: settings.VITE_SIGN_KEY || 'local-signing-salt.',
  newRoleStoreKey: 'choosenRoleHodler.value',
  chooseImagePath: 'chooseAvaterHolder.chooseImgResult',
  env: (settings.VITE_ENV || 'dev') as 'dev' | 'test' | 'pre' | 'prod',
  buglyAppId: settings.VITE_CRASH_APP_ID || '',
  /** Empty: the origin that served the app. */
  baseUrl: settings.VITE_API_URL || '',
  wsUrl: settings.VITE_WS_URL || '',
  h5BaseUrl: settings.VITE_H5_URL || '/share',
  h5ActivityBaseUrl: settings.VITE_H5_ACTIVITY_URL || '',
  SDKAppID: Number(settings.VITE_MESSAGING_APP_ID || 1400000000),
  iosBusinessID: settings.VITE_PUSH_IOS || '',
  xiaomiBusinessID: settings.VITE_PUSH_XIAOMI || '',
  huaweiBusinessID: settings.VITE_PUSH_HUAWEI || '',
  vivoBusinessID: settings.VITE_PUSH_VIVO || '',
  oppoBusinessID: settings.VITE_PUSH_OPPO || '',
  meizuBusinessID: settings.VITE_PUSH_MEIZU || '',
  honorBusinessID: settings.VITE_PUSH_HONOR || '',
} as const
