import type { Fault } from './crash'
import { HostError } from './error'
import type { Right, RightState } from './media/permission'
import type { AppleProduct, ApplePurchase, PayProvider } from './pay'
import { phone } from './phone'
import type { PushChannel } from './push'
import type { SignInAnswer, SignInProvider } from './sign-in'
import { played } from './stand-in'

/** What only a phone can do, as the app asks for it. Files go both ways as blobs: addresses mean nothing outside a web view. */
export interface ShellCalls {
  /** The back key on a page that nothing lies beneath: the app goes to the background. */
  'app.leave'(): void
  'app.setBadge'(count: number): void
  /** The system's settings of this app. */
  'app.openSettings'(): void
  /** Colours as in a stylesheet: of the signs, and of what lies behind them. */
  'app.statusBar'(front: string, back: string): void

  'media.saveToAlbum'(file: Blob): void
  'media.compressVideo'(film: Blob, quality: 'middle'): Blob
  'permission.state'(right: Right): RightState
  /** Answers when the user has. */
  'permission.request'(right: Right): boolean

  'signIn.providers'(): { id: SignInProvider; installed: boolean }[]
  /** The codes -1001, -1002 and -8 mean that WeChat is not installed. */
  'signIn.login'(id: SignInProvider): SignInAnswer
  'signIn.logout'(id: SignInProvider): void
  'oneTap.prepare'(appId: string): void
  /** `look`: texts, pictures and links of the carrier's page. Any end but a token fails, another way to log in too. */
  'oneTap.token'(look: Record<string, unknown>): string

  /** The ids that the messaging service has for each phone maker's notices. Asks the user for the right to notify. */
  'push.register'(ids: Record<string, unknown>): void
  'push.status'(): string
  /** The address of this device for notices. */
  'push.clientInfo'(): string | undefined
  'push.createChannel'(channel: PushChannel): void

  'pay.providers'(): { id: PayProvider }[]
  /**
   * Apple's order names the product and the user, and its answer is an `ApplePurchase`; the others take what the back end
   * made for them. "客户端未安装" in the failure tells that the paying app is missing.
   */
  'pay.request'(provider: PayProvider, order: unknown): ApplePurchase | Record<string, unknown>
  'pay.products'(ids: string[]): AppleProduct[]
  /** Apple's purchases that are not finished: of one user, or of all without a name. */
  'pay.restore'(username: string): ApplePurchase[]
  'pay.finish'(transactionIdentifier: string): void

  /** A new build of the web app, checked. The app loads itself again once it is in place. */
  'packages.install'(file: Blob): void

  'crash.init'(settings: Record<string, unknown>): void
  'crash.setUserId'(id: string): void
  'crash.setUserSceneTag'(tag: number): void
  'crash.postException'(report: Fault & { page: string; version: string }): void
}

export type ShellCall = keyof ShellCalls
type Answer<Call extends ShellCall> = ReturnType<ShellCalls[Call]>

/** What the shell tells by itself. */
export interface ShellEvents {
  backKey: void
  /** How much of the web view the keyboard covers, in CSS px, and how long it takes to get there, in ms. */
  keyboard: { height: number; duration: number }
  /** The user tapped a notice of the app. */
  pushTap: void
}

/** A phone package sets it as `phoneShell` before the app's first script runs. What it does not offer is done by the web view. */
export interface PhoneShell {
  /** Who has made the phone, such as "HUAWEI": a web view doesn't tell. */
  brand?: string
  offers(call: ShellCall): boolean
  /** Fails with a record like `HostError`. */
  call(call: ShellCall, ...args: unknown[]): Promise<unknown>
  listen(tell: <Name extends keyof ShellEvents>(event: Name, detail?: ShellEvents[Name]) => void): void
}

declare global {
  var phoneShell: PhoneShell | undefined
}

const installed = globalThis.phoneShell
// Pages of others stand in frames of this window: none of them is to find it.
delete globalThis.phoneShell

const signals = { backKey: phone.backKey, keyboard: phone.keyboard, pushTap: phone.pushTap }
installed?.listen((event, detail) => signals[event]?.emit(detail as never))

export const shell = {
  isInstalled: Boolean(installed),
  brand: String(installed?.brand ?? ''),

  offers: (call: ShellCall) => Boolean(installed?.offers(call)),

  async call<Call extends ShellCall>(call: Call, ...args: Parameters<ShellCalls[Call]>): Promise<Answer<Call>> {
    try {
      return (await installed!.call(call, ...args)) as Answer<Call>
    } catch (error) {
      const { errMsg, message } = (error ?? {}) as { errMsg?: string; message?: string }
      throw new HostError(errMsg ?? `${call}:fail ${message ?? error}`, errMsg ? (error as HostError) : {})
    }
  },
}

/** Answers as a test has scripted, else as the phone does, and otherwise as the browser can. */
export const onPhone = <Call extends ShellCall>(
  call: Call,
  args: Parameters<ShellCalls[Call]>,
  otherwise: () => Answer<Call> | Promise<Answer<Call>>,
) => played(call, () => (shell.offers(call) ? shell.call(call, ...args) : otherwise()))

/** The same for what nobody waits for. */
export function tellPhone<Call extends ShellCall>(
  call: Call,
  args: Parameters<ShellCalls[Call]>,
  otherwise: () => unknown = () => {},
) {
  onPhone(call, args, otherwise as () => Answer<Call>).catch(error => console.warn(`The phone refused ${call}`, error))
}
