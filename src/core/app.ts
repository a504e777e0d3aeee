import { MINUTE } from '@/base/durations'
import { globalData } from '@/base/global-data'
import { noteDay } from '@/base/readable-time'
import { throttle } from '@/base/timing'
import { app, network } from '@/host/app'
import { events } from '@/host/events'
import { pages } from '@/host/pages'
import { push } from '@/host/push'
import { storage, storedTheme } from '@/host/storage'
import { tabBar } from '@/host/tab-bar'
import { readRatingTriggerData } from '@/stores/rating-trigger'
import { useUserStore } from '@/stores/user'
import { reportFaults } from './crash-reporter'
import { initDeviceInfoSync } from './device-info'
import { fetchForStart } from './fetch-ahead'
import { addRouterInterceptor, installPageAccessInterceptor } from './interceptors'
import { keepChatCounts } from './kept-counts'
import { openLoginPage, routeAfterLogin } from './login/open-login'
import { reLoginTIM } from './messaging/connection'
import { installMessagingDebug } from './messaging/debug'
import { bindTIMEvent } from './messaging/events'
import './messaging/module'
import { showScoreModalTimer } from './rating-timer'
import { followBlockLists, followFriends, followTeenMode, syncFriendsOnAccept } from './relations'
import { ENTRY_PAGE } from './routes'
import { runStartupCore } from './startup/attempt'
import { followUp } from './startup/follow-up'
import { createStartup } from './startup/runner'
import { askForLogin } from './sign-out'
import { startTabBadges } from './tab-badges'

const VISITOR = 1
/** What the tab bar's middle button writes: a `PostType` code. */
const post = { type: 2 }

/** By picker of pictures: true until it has explained, once, why it needs camera and album. */
const unexplainedPickers = { YJFK: true, JB: true, GRZYBJ: true, TXKSC: true, FBTZ: true, TX: true, XQYBJ: true }

const startup = createStartup(runStartupCore)

function prepareDevice() {
  for (const key of ['scoreModalVisable', 'role_search_history', 'search_group_history'] as const) storage.remove(key)
  if (!storage.get('CameraPermissions')) storage.set('CameraPermissions', unexplainedPickers)
  useUserStore().setTheme(storedTheme())
  initDeviceInfoSync()
  addRouterInterceptor()
  installPageAccessInterceptor()
  push.createChannel({
    id: 'IM',
    name: 'IM消息',
    description: '即时通讯消息推送',
    importance: 4,
    enableLights: true,
    enableVibration: true,
  })
}

/** The tab bar's middle button writes a post. */
function publish() {
  if (globalData.loginStatus === VISITOR) {
    void openLoginPage({ fromUrl: pages.link('pages/star/star-publish', post), routeType: 'redirectTo' })
  } else if (useUserStore().user.adolescentStatus !== 1) void pages.open('pages/star/star-publish', post)
}

function followEvents() {
  bindTIMEvent()
  events.on('SWITCH_TIM_USER', reLoginTIM)
  events.on('NO_LOGIN', askForLogin)
  events.on('NO_SUPPORT_VISIT', askForLogin)
  events.on('STARTUP_NO_NETWORK', () => startup.recover('manual'))
  events.on('APP_LOADED', followUp)
  events.on('DONE_NON_VISITOR_LOGIN', routeAfterLogin)
  events.on('DONE_VISITOR_LOGIN', routeAfterLogin)
  events.on('DONE_ACCEPT_ADD_FRIEND', syncFriendsOnAccept)
  followFriends()
  followBlockLists()
  followTeenMode()
  network.onChange(({ networkType, isConnected }) => {
    globalData.networkType = networkType
    if (isConnected && !globalData.isOnLoadApp) void startup.recover('network-reconnected')
  })
  push.onTap(() => pages.open(ENTRY_PAGE))
  tabBar.onMiddleTap(() => throttle(publish))
}

function enterForeground() {
  noteDay()
  app.setBadge(0)
  events.on('showScoreModalTimer', showScoreModalTimer)
  if (readRatingTriggerData()) showScoreModalTimer()
}

const checkVersion = async () => (await import('./update/check-on-show')).checkForceUpdateOnShow()

/** Brings the app up, once for each start of the process. */
export function launch() {
  prepareDevice()
  reportFaults()
  followEvents()
  installMessagingDebug()
  keepChatCounts()
  startTabBadges()
  enterForeground()
  setInterval(noteDay, MINUTE)
  app.onForeground(() => {
    if (globalData.isOnLoadApp) checkVersion().catch(() => {})
    else void startup.recover('app-show')
    enterForeground()
  })
  app.onBackground(() => events.off('showScoreModalTimer', showScoreModalTimer))
  startup.run().catch(() => {}) // the retries are under way
  void fetchForStart()
}
