import { HostError } from './error'
import { phone } from './phone'
import type { ShellCall } from './shell'

const settings = import.meta.env

/**
 * Whether the app talks to the local services. Only then are logins, payments and packages played: none of them may
 * count for a real back end.
 */
export const hasLocalServices = (settings.VITE_ENV || 'dev') === 'dev' && !settings.VITE_API_URL

/** What tests can script: everything that a person or only a phone answers. */
export type PlayedCall = ShellCall | 'media.pickImages' | 'media.pickVideo'

interface Scripted {
  outcome: unknown
  delay: number
}

const scripts = new Map<PlayedCall, Scripted[]>()

export const isScripted = (call: PlayedCall) => Boolean(scripts.get(call)?.length)

/** Answers as a test has scripted, and otherwise as `otherwise` does. */
export async function played<Result>(call: PlayedCall, otherwise: () => Result | Promise<Result>): Promise<Result> {
  const next = scripts.get(call)?.shift()
  if (!next) return otherwise() // without a pause before it: browsers open pickers only right after a tap
  const { outcome, delay } = next
  if (outcome === 'never') return new Promise(() => {})
  await new Promise(resolve => setTimeout(resolve, delay))
  const failure = outcome as HostError | undefined
  if (failure?.errMsg) throw new HostError(failure.errMsg, failure)
  return outcome as Result
}

let cutOff = false

/** True while a test plays a phone without network. */
export const isCutOff = () => cutOff

/** Plays the phone in tests; browser tests reach it as `window.standIn`. */
export const standIn = {
  /** The next call ends so: with a value, a failure (a record with `errMsg`) or, for `'never'`, not at all. */
  next(call: PlayedCall, outcome: unknown, delay = 0) {
    scripts.set(call, [...(scripts.get(call) ?? []), { outcome, delay }])
  },

  background: () => phone.foreground.emit(false),
  foreground: () => phone.foreground.emit(true),

  /** With 'none' requests fail and sockets close, until there is a network again. */
  network(type: 'none' | 'wifi') {
    cutOff = type === 'none'
    phone.network.emit(type)
  },

  keyboard: (height: number, duration = 250) => phone.keyboard.emit({ height, duration }),
  key: (_name: 'backbutton') => phone.backKey.emit(),
  pushTap: () => phone.pushTap.emit(),
}

declare global {
  interface Window {
    standIn?: typeof standIn
  }
}

if (settings.VITE_ENV !== 'prod') Object.assign(globalThis, { standIn })
