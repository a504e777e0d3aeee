import { ekuCommon } from '@/base/eku-common'
import { globalData } from '@/base/global-data'
import { fetchFont } from '@/host/drawing'
import { pages } from '@/host/pages'
import { connect } from '@/messaging/store/connection'
import { HOME_TAB } from './home-tab'
import { LOGIN_PAGE } from './routes'

/** What the home tab leads to, the likeliest first. */
const NEXT_PAGES = [
  'pages/chat/chat-c2c',
  'pages/role/role-choose-horizontal-division',
  'pages/chat/chat-aggregate-new-friends',
  'pages/kuolie/kuolie-search',
  'pages/role/role-detail',
]
/** Until then the network belongs to what the user looks at. */
const ANIMATIONS_AFTER = 10_000

/** What comes after the start-up is under way while that waits for the back end: the next page and the local store. */
export async function fetchForStart() {
  if (!ekuCommon.getUserAuth64()) await pages.preload(LOGIN_PAGE)
  void fetchFont('iconfont')
  void pages.preload(HOME_TAB)
  connect().catch(() => {})
}

async function fetchAnimations() {
  const { preloadLottieAnimations } = await import('./animations/lottie-loader')
  await preloadLottieAnimations({ prioritizeNewUser: globalData.isNewUser })
}

/** A tap on the home tab is then answered at once, also when the network is gone. */
export async function fetchForHome() {
  for (const path of NEXT_PAGES) await pages.preload(path)
  setTimeout(() => fetchAnimations().catch(() => {}), ANIMATIONS_AFTER)
}
