/**
 * The phone this window plays. Several phones can stand side by side in one browser window, each in a frame whose
 * address names it (`?phone=a`); what is kept on the device is then kept under that name.
 */
export const phoneName = new URLSearchParams(globalThis.location?.search).get('phone')?.replace(/[^\w-]/g, '') ?? ''

const PREFIX = 'phone/'

/** The name under which this phone keeps something in the browser: storage keys, files, database, locks. */
export const ownName = (name: string) => (phoneName ? `${PREFIX}${phoneName}/${name}` : name)

/** Whether a name in the browser's storage is this phone's; `ownName` made it. */
export const isOwnName = (name: string) => (phoneName ? name.startsWith(ownName('')) : !name.startsWith(PREFIX))

function createSignal<Value>() {
  const listeners = new Set<(value: Value) => void>()
  return {
    /** Returns the call that ends the listening. */
    on(listener: (value: Value) => void) {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
    emit: (value: Value) => [...listeners].forEach(listener => listener(value)),
  }
}

/** What happens to the phone. The browser's own events lead here, and `standIn` plays the same ones in tests. */
export const phone = {
  /** False when the app goes to the background. */
  foreground: createSignal<boolean>(),
  /** The network type; only "none" means offline. */
  network: createSignal<string>(),
  /** The first answer after a time in which nothing came, though the phone believed in its network. */
  heardAgain: createSignal<void>(),
  /** Height 0 = closed; the duration in ms. */
  keyboard: createSignal<{ height: number; duration: number }>(),
  backKey: createSignal<void>(),
  /** The user tapped a notification of the app. */
  pushTap: createSignal<void>(),
}

globalThis.document?.addEventListener('visibilitychange', () => phone.foreground.emit(!document.hidden))
