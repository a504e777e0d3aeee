import { userApi } from '@/api'
import { pages } from '@/host/pages'
import { storage } from '@/host/storage'
import { tabBar } from '@/host/tab-bar'
import { useCommonConfigsStore } from '@/stores/common-configs'
import { useUserStore } from '@/stores/user'

/** The tab that is left to teens. */
export const CHAT_HOME = 'pages/chat/chat-home'

const keyOf = (userId: string) => `adolescentStatus_${userId}`

/** The state as far as it is known without asking: 1 while the teen mode is on. */
export function teenMode(): 0 | 1 {
  const { configs, configLoaded } = useCommonConfigsStore()
  const { user } = useUserStore()
  if (configLoaded) return configs.adolescentStatus
  return (user.id && storage.get(keyOf(user.id))) || 0
}

/** The planet home, the explore tab and the middle button are not for teens. */
export function hideTeenTabs() {
  tabBar.setItem(1, { visible: false })
  tabBar.setItem(2, { visible: false })
  tabBar.setMiddle({ width: 0, height: 0 })
}

/** Gives the tab bar its teen form, or the theme's. */
export function setUiChildState({ hinde = true } = {}) {
  if (hinde) hideTeenTabs()
  else useUserStore().setTabBarConfig()
}

async function readTeenMode() {
  const { configs, configLoaded } = useCommonConfigsStore()
  if (configLoaded) return configs
  const { adolescentStatus, isSetPassword } = (await userApi.getChildState()).data
  return Object.assign(configs, { adolescentStatus, isSetPassword })
}

/** Takes over the account's teen mode. In teen mode it answers true after leading to the chat home, if it may lead. */
export async function setChildState({ isSkip = true } = {}) {
  const { adolescentStatus, isSetPassword } = await readTeenMode()
  const { user, setUser } = useUserStore()
  setUser({ adolescentStatus, isSetPassword })
  if (user.id) storage.set(keyOf(user.id), adolescentStatus)
  const isTeen = adolescentStatus === 1
  setUiChildState({ hinde: isTeen })
  if (!isTeen || !isSkip) return false
  await pages.switchTab(CHAT_HOME)
  return true
}
