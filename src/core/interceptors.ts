import { watch } from 'vue'
import { globalData } from '@/base/global-data'
import { toast } from '@/host/notices'
import { pages } from '@/host/pages'
import { useUserStore } from '@/stores/user'
import { HOME_TAB } from './home-tab'
import { whenInFront } from './prompts/prompt'
import { closedToTeens, isTabPage } from './routes'
import { CHAT_HOME, hideTeenTabs, refusalOf, setChildState, teenMode } from './teen-mode'

/** Two opens of one url within this time are a double tap. */
const DOUBLE_TAP = 1000
const VISITOR = 1

/** Pages that a range of app versions must not open; both versions are included. */
const pageVersionBlockList: { pageUrl: string; minVersion: number; maxVersion: number }[] = []

const withoutSlash = (url: string) => url.replace(/^\//, '')
export const normalizePagePath = (url?: string | null) => withoutSlash(url ?? '').split('?')[0]!

export function isVersionInRange(min: unknown, max: unknown, version: unknown) {
  const [from, to, own] = [min, max, version].map(value => parseInt(String(value)))
  return from! <= own! && own! <= to!
}

/** Answers false for a page that this version of the app must not open. */
function isOpenToVersion(url: string, blockList: typeof pageVersionBlockList) {
  const path = normalizePagePath(url)
  const version = globalData.systemInfo.appVersionCode || 0
  const block = blockList.find(
    ({ pageUrl, minVersion, maxVersion }) =>
      normalizePagePath(pageUrl) === path && isVersionInRange(minVersion, maxVersion, version),
  )
  if (block) toast(`该页面在版本 ${block.minVersion} - ${block.maxVersion} 范围内不可访问`, { ms: 2500 })
  return !block
}

function isOpenToUser(url: string) {
  const refusal = refusalOf(normalizePagePath(url))
  if (refusal) toast(refusal)
  return !refusal
}

function leadToChats() {
  hideTeenTabs()
  void pages.switchTab(CHAT_HOME)
}

/** Leads teens off a closed page that they have reached by its address or the browser's keys, past all interceptors. */
function leadTeensAway(route: string) {
  const refusal = refusalOf(route)
  if (!refusal) return
  if (!isTabPage(route)) toast(refusal)
  leadToChats()
}

/** A double tap on a link opens one page. */
export function installPageAccessInterceptor(blockList = pageVersionBlockList) {
  let lastOpenedUrl = ''
  let lastOpenedAt = 0
  pages.clearIntercepts('open')
  pages.intercept('open', url => {
    const opened = withoutSlash(url)
    const now = Date.now()
    if (opened === lastOpenedUrl && now - lastOpenedAt < DOUBLE_TAP) return false
    lastOpenedUrl = opened
    lastOpenedAt = now
    return isOpenToUser(opened) && isOpenToVersion(opened, blockList)
  })
  // Who has left a page may open it again at once.
  const pageCount = () => pages.stack().length
  watch(pageCount, (count, before) => void (count < before && (lastOpenedUrl = '')), { flush: 'sync' })
}

/**
 * Teens have no tab that is closed to them, by whichever way they ask for them: they are led to their chats. Visitors
 * stay on the home tab: any other leads to the login page, and on to that tab after the login.
 */
export function addRouterInterceptor() {
  whenInFront(leadTeensAway)
  pages.intercept('switchTab', url => {
    if (useUserStore().user.id && closedToTeens(normalizePagePath(url))) {
      if (teenMode() === 1) {
        leadToChats()
        return false
      }
      setChildState().catch(() => {})
    }
    if (globalData.loginStatus !== VISITOR || url.includes(HOME_TAB)) return true
    void pages.open('pages/common/login', { fromUrl: url, routeType: 'switchTab', force: false })
    return false
  })
}
