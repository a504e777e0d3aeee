import { hasInjectionContext, inject, onBeforeMount, onUnmounted } from 'vue'
import { HostError } from './error'
import {
  closeOthers,
  closePages,
  openPage,
  PAGE,
  preloadPage,
  relaunchOn,
  replacePage,
  restorePages,
  routeOf,
  stack,
  switchToTab,
  takeAddressed,
  topPage,
  type BackSource,
} from './page-stack'
import { addQuery, type Query, type Values } from './query'

export { readQuery } from './query'
export type { BackSource, Route } from './page-stack'

export type Kind = 'navigateTo' | 'redirectTo' | 'reLaunch' | 'switchTab'
type Rule = (url: string) => boolean

const rules: Record<'open' | 'switchTab', Rule[]> = { open: [], switchTab: [] }

/** Callers act on the page that opened; a call that was refused or failed asks for nothing, so it may go unheard. */
function quietly(work: () => Promise<void>) {
  const done = Promise.resolve().then(work)
  done.catch(() => {})
  return done
}

/** The rules hear a request at once, so that they can tell two quick taps apart. */
function filtered(call: keyof typeof rules, url: string, work: () => Promise<void>) {
  const goOn = rules[call].every(rule => rule(url))
  return quietly(async () => {
    if (!goOn) throw new HostError(`${call}:fail refused`, { cancelled: true })
    await work()
  })
}

/** Every call resolves when its page is shown. Values go in raw and come out decoded. */
export const pages = {
  open(url: string, values?: Values) {
    if (routeOf(url)?.tab !== undefined) return pages.switchTab(url)
    const full = addQuery(url, values)
    return filtered('open', full, () => openPage(full))
  },

  replace(url: string, values?: Values) {
    if (routeOf(url)?.tab !== undefined) return pages.switchTab(url)
    return quietly(() => replacePage(addQuery(url, values)))
  },

  /** Closes every page, tab pages too. */
  relaunch: (url: string, values?: Values) => quietly(() => relaunchOn(addQuery(url, values))),

  /** Leaves the page in front alone, without the tab pages. */
  closeOthers: () => quietly(closeOthers),

  /** Closes the pages above the tabs and drops a query. */
  switchTab: (url: string) => filtered('switchTab', url, () => switchToTab(url)),

  /** Stops at the bottom page. */
  back: (steps = 1) => quietly(() => closePages(steps, 'navigateBack')),

  /** For kinds that arrive as text. */
  go(kind: Kind, url: string, values?: Values) {
    const calls = {
      navigateTo: pages.open,
      redirectTo: pages.replace,
      reLaunch: pages.relaunch,
      switchTab: pages.switchTab,
    }
    return calls[kind](url, values)
  },

  /** The end of the start-up: goes on where the address or a reload wants it, else to the home tab. */
  enter(home: string) {
    const urls = takeAddressed(home)
    return filtered('switchTab', '/' + urls[0]!.replace(/^\//, ''), () => restorePages(urls))
  },

  /** The address, and the pages from before a reload, mean nothing to whoever enters now. */
  forgetAddress: () => void takeAddressed(''),

  /** Fetches the code of a page that is likely to be next. */
  preload: preloadPage,

  /** Bottom to top; may be empty at launch. */
  stack: () => stack.value.map(({ id, route, query }) => ({ id, route: route.path, query })),

  /** The rule answers true to go on. It gets the whole url, encoded query included. */
  intercept: (call: keyof typeof rules, rule: Rule) => void rules[call].push(rule),
  clearIntercepts: (call: keyof typeof rules) => void (rules[call] = []),
}

function ownPage() {
  const page = inject(PAGE, null)
  if (!page) throw new Error('Page hooks work in the components of a page')
  return page
}

/** In set-up: the page one is part of. */
export function page(): { id: number; route: string; query: Query } {
  const { id, route, query } = ownPage()
  return { id, route: route.path, query }
}

/** Before the first render. A component that is created later does not hear it. */
export function onLoad(fn: (query: Query) => void) {
  const { isLoaded, query } = ownPage()
  if (!isLoaded) onBeforeMount(() => fn(query))
}

const listenTo = (what: 'show' | 'hide' | 'unload') => (fn: () => void) => {
  const listeners = ownPage().listeners[what]
  // Each call is a registration of its own, also of a function that several components share.
  const listener = () => fn()
  listeners.add(listener)
  onUnmounted(() => listeners.delete(listener))
}

/** The first time, on every return from a page above, and on return to the app. */
export const onShow = listenTo('show')
/** When the page is covered, on a tab change, and when the app goes to the background. */
export const onHide = listenTo('hide')
/** Once, on every way out; not when the app is killed. */
export const onUnload = listenTo('unload')

/**
 * Answer true to stay. The handler registered last is asked first; the first true decides. The result lets the handler
 * be asked before all others, as when what it closes has opened above them.
 */
export function onBackRequest(fn: (source: BackSource) => boolean) {
  const { backRequests } = ownPage()
  const handler = (source: BackSource) => fn(source)
  const remove = () => backRequests.splice(backRequests.indexOf(handler), 1)
  backRequests.push(handler)
  onUnmounted(remove)
  return () => void backRequests.push(...remove())
}

/** The left-edge swipe of one's own page; outside set-up that of the page in front. */
export function setSwipeBack(on: boolean) {
  const target = hasInjectionContext() ? ownPage() : topPage.value
  if (target) target.swipeBack = on
}
