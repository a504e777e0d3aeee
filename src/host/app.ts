import { HostError } from './error'
import { frameSize } from './layout'
import { toast } from './notices'
import { phone } from './phone'
import { shell, tellPhone } from './shell'
import { storage } from './storage'
import { forgetTrail } from './trail'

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
  /** What shows the app, and its version. */
  hostName: 'phone package' | 'browser'
  hostVersion: string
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

const settings = import.meta.env

/** The app as a whole, not one of its pages: objects outside pages hear it here too. */
export const app = {
  onForeground: (fn: () => void) => phone.foreground.on(inFront => inFront && fn()),
  onBackground: (fn: () => void) => phone.foreground.on(inFront => inFront || fn()),

  /** Starts anew on the entry page, or on the open ones. */
  restart({ keepsPages = false } = {}) {
    if (!keepsPages) forgetTrail()
    location.reload()
  },

  /** Without a network or a server a new start would end on an error page. */
  canRestart: () =>
    fetch(location.pathname, { cache: 'no-store' }).then(
      ({ ok }) => ok,
      () => false,
    ),

  fullScreen(on: boolean) {
    if (on === Boolean(document.fullscreenElement)) return
    const done = on ? document.documentElement.requestFullscreen() : document.exitFullscreen()
    done.catch(error => console.warn('The full-screen mode did not change', error))
  },

  /** The count on the app's icon, where the system shows one. */
  setBadge: (count: number) => tellPhone('app.setBadge', [count], () => navigator.setAppBadge?.(count).catch(() => {})),
}

/** Resolved by the style sheet: the system's insets around the app. */
const inset = (name: '--safe-top' | '--safe-bottom') =>
  parseFloat(getComputedStyle(document.documentElement).getPropertyValue(name)) || 0

function operatingSystem() {
  const agent = navigator.userAgent
  const versionAfter = (mark: RegExp) => agent.match(mark)?.[1]?.replaceAll('_', '.') ?? ''
  if (/iPhone|iPad|iPod/.test(agent)) return { osName: 'ios', osVersion: versionAfter(/ OS ([\d_]+)/) }
  if (/Android/.test(agent)) return { osName: 'android', osVersion: versionAfter(/Android ([\d.]+)/) }
  if (/Mac OS X/.test(agent)) return { osName: 'macos', osVersion: versionAfter(/Mac OS X ([\d_.]+)/) }
  return { osName: /Windows/.test(agent) ? 'windows' : 'linux', osVersion: versionAfter(/Windows NT ([\d.]+)/) }
}

function deviceId() {
  const known = storage.get('deviceId')
  if (known) return known as string
  const id = Array.from(randomBytes(16), byte => byte.toString(16).padStart(2, '0')).join('')
  storage.set('deviceId', id)
  return id
}

/** Read afresh at every call. Sizes are those of the app's frame. */
export function system(): SystemInfo {
  const { osName, osVersion } = operatingSystem()
  const { width, height } = frameSize()
  const isApple = osName === 'ios' || osName === 'macos'
  return {
    appId: runtime().appid,
    appVersion: runtime().version,
    appVersionCode: settings.VITE_APP_VERSION_CODE ?? '100',
    appWgtVersion: settings.VITE_APP_PACKAGE_VERSION ?? '',
    deviceId: deviceId(),
    // Browsers hide the maker of an Android phone. Code for one maker's quirks must not run in them anyway.
    deviceBrand: isApple ? 'Apple' : shell.brand,
    deviceModel: navigator.userAgent.match(/iPhone|iPad|Macintosh|Android [\d.]+; ([^;)]+)/)?.at(-1) ?? osName,
    osName,
    osVersion,
    platform: osName === 'ios' ? 'ios' : 'android',
    hostName: shell.isInstalled ? 'phone package' : 'browser',
    hostVersion: navigator.userAgent.match(/(Chrome|Version)\/[\d.]+/)?.[0] ?? '',
    statusBarHeight: inset('--safe-top'),
    safeAreaBottom: inset('--safe-bottom'),
    windowWidth: width,
    windowHeight: height,
    screenWidth: width,
    screenHeight: height,
    pixelRatio: devicePixelRatio,
  }
}

/** What the back end keeps about the device: plain data. */
export const device = (): Record<string, unknown> => {
  const { deviceBrand: brand, deviceModel: model, deviceId: id, osName, osVersion } = system()
  return { brand, model, uuid: id, osName, osVersion, language: navigator.language }
}

export const runtime = (): RuntimeInfo => ({
  appid: settings.VITE_APP_ID ?? 'yunqiyu',
  version: settings.VITE_APP_VERSION ?? '1.0.0',
  channel: settings.VITE_APP_CHANNEL ?? '',
})

const connection: undefined | (EventTarget & { type?: string; effectiveType?: string }) =
  'connection' in navigator ? (navigator.connection as EventTarget) : undefined

const browserNetwork = () => {
  if (!navigator.onLine) return 'none'
  if (connection?.type === 'cellular') return connection.effectiveType ?? '4g'
  return 'wifi'
}

let networkType = browserNetwork()
phone.network.on(type => (networkType = type))
const followBrowser = () => browserNetwork() !== networkType && phone.network.emit(browserNetwork())
for (const change of ['online', 'offline']) addEventListener(change, followBrowser)
connection?.addEventListener('change', followBrowser)
// As in a tunnel: whatever waits for the network goes on.
phone.heardAgain.on(() => phone.network.emit(networkType))

export const network = {
  /** Only "none" means offline. */
  type: async () => networkType,
  get isConnected() {
    return networkType !== 'none'
  },
  onChange: (fn: (state: { networkType: string; isConnected: boolean }) => void) =>
    phone.network.on(type => fn({ networkType: type, isConnected: type !== 'none' })),
}

export const statusBar = {
  colours(front: string, back: string) {
    tellPhone('app.statusBar', [front, back])
    const meta = document.querySelector<HTMLMetaElement>('meta[name="theme-color"]')
    if (meta) meta.content = back
    // Shows where a page does not paint, as while it slides in.
    document.documentElement.style.setProperty('--window-background', back)
  },
}

const OUTSIDE = ['http:', 'https:', 'market:', 'itms-apps:']

/** Opens a web page or a store's page outside the app. */
export function openOutside(url: string) {
  if (URL.canParse(url) && OUTSIDE.includes(new URL(url).protocol)) window.open(url, '_blank', 'noopener')
  else console.warn('This address does not open outside the app', url)
}

export const openAppSettings = () =>
  tellPhone('app.openSettings', [], () => toast('请在浏览器的网站设置里更改权限', { ms: 3000 }))

/** The way for phones whose web view refuses the new one. */
function copyFromField(text: string) {
  const field = document.createElement('textarea')
  field.value = text
  field.style.cssText = 'position: fixed; opacity: 0'
  document.body.append(field)
  field.select()
  const isCopied = document.execCommand('copy')
  field.remove()
  return isCopied
}

export const clipboard = {
  async write(text: string) {
    try {
      await navigator.clipboard.writeText(text)
    } catch {
      if (!copyFromField(text)) throw new HostError('setClipboardData:fail refused')
    }
  },
}

export function vibrate(strength: 'short' | 'medium') {
  navigator.vibrate?.(strength === 'short' ? 15 : 40)
}

/** The one source of ids and keys. */
export const randomBytes = (count: number) => crypto.getRandomValues(new Uint8Array(count))
