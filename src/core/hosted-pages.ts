import { $const } from '@/base/constants'
import { ekuCommon } from '@/base/eku-common'
import { globalData } from '@/base/global-data'
import { device } from '@/host/app'
import { pages, type Ways } from '@/host/pages'
import { isOwnAddress } from '@/host/web-frame'
import { useUserStore } from '@/stores/user'
import { teenMode } from './teen-mode'

interface HostedPage {
  /** A path of the hosted pages, or a link that the caller has encoded once. */
  redirect: string
  extraParams?: Record<string, unknown>
  baseUrl?: string
}

/** Addresses without an origin are the app's own. */
const originOf = (address: string) => new URL(address, 'https://own.invalid').origin

/** The login token goes to the operator's own pages alone. */
const isOwn = (address: string) =>
  [$const.h5ActivityBaseUrl, $const.h5BaseUrl].some(own => own && originOf(own) === originOf(address))

/** Whether the app shows a web page inside: to teens the operator's own alone. */
export const maySee = (url: string) => Boolean(url) && (teenMode() !== 1 || isOwnAddress(url))

/** Phones whose web view has trouble with the operator's larger pages. */
export const cannotShowHosted = () => ['huawei', 'vivo'].includes(String(device().brand).toLowerCase())

/** Opens one of the operator's web pages inside the app. The page signs itself in with what the address tells. */
export function navigateToH5({ redirect, extraParams = {}, baseUrl }: HostedPage, own: Ways = pages) {
  const base = baseUrl || $const.h5ActivityBaseUrl || $const.h5BaseUrl
  const { systemInfo, appInfo, baseInfo } = globalData
  const { user, userRole } = useUserStore()
  const parameters = {
    appId: systemInfo.appId || appInfo.appid || '',
    baseInfo: encodeURIComponent(JSON.stringify(baseInfo)),
    statusBarHeight: systemInfo.statusBarHeight ?? 0,
    token: (isOwn(base) && ekuCommon.getUserAuth64()) || '',
    env: $const.env,
    redirect,
    userId: user.id,
    userRoleId: userRole.id,
    ...extraParams,
  }
  const query = Object.entries(parameters)
    .map(([key, value]) => `${encodeURIComponent(key)}=${encodeURIComponent(String(value))}`)
    .join('&')
  void own.open('pages/common/webview', { url: `${base}/auth-redirect?${query}` })
}
