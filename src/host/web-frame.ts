import { HostError } from './error'

export interface WebMessage {
  /** In lower case: names of actions ignore it. */
  action: string
  params?: any
  /** As the browser tells it. */
  origin: string
  /** Whether the page belongs to the operator. Paying, requests, login and navigation are served for these alone. */
  own: boolean
}

export interface WebFrame {
  onMessage(fn: (message: WebMessage) => void): void
  /** Only the operator's pages hear it. */
  send(message: { action: string; params?: unknown }): void
  /** Runs the page's global function of that name; false when none of the operator's pages is there to run it. */
  call(name: string, ...args: unknown[]): Promise<boolean>
  /** A page has loaded: whether it is one of the operator's, and can hear. */
  onLoad(fn: (isOwn: boolean) => void): void
  close(): void
  /** Whether a swipe from the left edge leaves the app's page or belongs to the shown one. */
  setSwipeBack(on: boolean): void
}

const settings = import.meta.env
const ownOrigins = () =>
  [settings.VITE_API_URL, settings.VITE_H5_URL, settings.VITE_H5_ACTIVITY_URL].map(
    address => new URL(address || '/', location.href).origin,
  )

/** Whether it is an address of the operator's pages. */
export const isOwnAddress = (url: string) =>
  URL.canParse(url, location.href) && ownOrigins().includes(new URL(url, location.href).origin)

const IDENTIFIER = /^[A-Za-z_$][\w$]*$/
/** In ms: a page confirms a call before it does anything else. */
const CONFIRMED = 500
const EDGE = 'position: absolute; inset: 0 auto 0 0; width: 20px'

/** Messages come singly or in lists, plain, under `data` or under `data.arg`. */
function unwrap(payload: any): { action: string; params?: unknown }[] {
  const items: any[] = Array.isArray(payload) ? payload : [payload]
  return items
    .map(item => (item?.data?.arg?.action ? item.data.arg : item))
    .map(item => (item?.data?.action ? item.data : item))
    .filter(item => typeof item?.action === 'string' && item.action)
}

/** Shows a web page over the whole element. A page hears `send` and `call` when it loads "web-bridge.js". */
export function frame(container: HTMLElement, url: string): WebFrame {
  const address = new URL(url, location.href)
  if (!/^https?:$/.test(address.protocol)) throw new HostError('frame:fail only web addresses open')

  const view = document.createElement('iframe')
  view.src = address.href
  view.dataset.hosted = '' // the app reads it on its own page
  view.style.cssText = 'display: block; width: 100%; height: 100%; border: 0'
  // Everything a page needs, but it cannot replace the app.
  view.sandbox.add('allow-scripts', 'allow-same-origin', 'allow-forms', 'allow-popups', 'allow-modals')
  // The frame keeps all touches to itself; this strip leaves those at the edge to the app.
  const edge = document.createElement('div')
  edge.style.cssText = EDGE
  container.append(view, edge)

  const listeners: ((message: WebMessage) => void)[] = []
  const loaded: ((isOwn: boolean) => void)[] = []
  /** Calls that the page has not confirmed yet. */
  const calls = new Map<number, (isDone: boolean) => void>()
  let count = 0
  /** What the app says goes to the operator's page that spoke last, not to wherever the frame has wandered. */
  let audience = isOwnAddress(url) ? address.origin : ''

  function hear({ source, origin, data }: MessageEvent) {
    if (source !== view.contentWindow) return
    const own = ownOrigins().includes(origin)
    if (own) audience = origin
    if (own && data?.called) return calls.get(data.called)?.(data.isDone === true)
    for (const { action, params } of unwrap(data)) {
      for (const fn of listeners) fn({ action: action.toLowerCase(), params, origin, own })
    }
  }
  addEventListener('message', hear)
  const post = (message: unknown) => void (audience && view.contentWindow?.postMessage(message, audience))

  /** Undefined when nobody confirms it. */
  async function ask(name: string, args: unknown[]) {
    const id = ++count
    const confirmed = new Promise<boolean>(resolve => calls.set(id, resolve))
    post({ call: name, args, id })
    const isDone = await Promise.race([confirmed, new Promise<undefined>(late => setTimeout(late, CONFIRMED))])
    calls.delete(id)
    return isDone
  }
  view.addEventListener('load', async () => {
    const isOwn = (await ask('', [])) !== undefined
    loaded.forEach(fn => fn(isOwn))
  })

  return {
    onMessage: fn => void listeners.push(fn),
    send: post,
    call: async (name, ...args) => IDENTIFIER.test(name) && ((await ask(name, args)) ?? false),
    onLoad: fn => void loaded.push(fn),
    close() {
      removeEventListener('message', hear)
      view.remove()
      edge.remove()
    },
    setSwipeBack: on => void (edge.hidden = !on),
  }
}
