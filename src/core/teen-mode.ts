import { userApi } from '@/api'
import type { UserInfo } from '@/api/records/account'
import { ownKey } from '@/base/storage-keys'
import { teenRefusals } from '@/base/teen-mode'
import { pages } from '@/host/pages'
import { storage } from '@/host/storage'
import { tabBar } from '@/host/tab-bar'
import { useCommonConfigsStore } from '@/stores/common-configs'
import { useUserStore } from '@/stores/user'
import { closedToTeens, tabBarSettings } from './routes'

/** The tab that is left to teens. */
export const CHAT_HOME = 'pages/chat/chat-home'

const keyOf = (userId: string) => ownKey`adolescentStatus_${userId}`

/** The state as far as it is known without asking: 1 while the teen mode is on. */
export function teenMode(): 0 | 1 {
  const { configs, configLoaded } = useCommonConfigsStore()
  const { user } = useUserStore()
  if (configLoaded) return configs.adolescentStatus
  return user.adolescentStatus || (user.id && storage.get(keyOf(user.id))) || 0
}

/** Teens have neither the tabs that are closed to them nor the middle button, which publishes. */
export function hideTeenTabs() {
  tabBarSettings.items.forEach(({ page }, index) => closedToTeens(page) && tabBar.setItem(index, { visible: false }))
  tabBar.setMiddle({ width: 0, height: 0 })
}

/** Gives the tab bar its teen form, or the theme's. */
export function setUiChildState({ hinde = true } = {}) {
  if (hinde) hideTeenTabs()
  else useUserStore().setTabBarConfig()
}

type TeenMode = Pick<UserInfo, 'adolescentStatus' | 'isSetPassword'>

/** The back end has told or changed it. */
export function noteTeenMode(state: Partial<TeenMode>) {
  useUserStore().setUser(state)
  useCommonConfigsStore().setConfig(state)
}

/** Asks the back end, whatever the app believes. */
export async function readTeenMode(): Promise<TeenMode> {
  const { adolescentStatus, isSetPassword } = (await userApi.getChildState()).data
  noteTeenMode({ adolescentStatus, isSetPassword })
  return { adolescentStatus, isSetPassword }
}

/** Why the user doesn't have a page now; undefined for one that is open. */
export const refusalOf = (path: string) => {
  const reason = teenMode() === 1 && closedToTeens(path)
  return reason ? teenRefusals[reason] : undefined
}

/** Takes over the account's teen mode. In teen mode it answers true after leading to the chat home, if it may lead. */
export async function setChildState({ isSkip = true } = {}) {
  const { configs, configLoaded } = useCommonConfigsStore()
  const { adolescentStatus, isSetPassword } = configLoaded ? configs : await readTeenMode()
  const { user, setUser } = useUserStore()
  setUser({ adolescentStatus, isSetPassword })
  if (user.id) storage.set(keyOf(user.id), adolescentStatus)
  const isTeen = adolescentStatus === 1
  setUiChildState({ hinde: isTeen })
  if (!isTeen || !isSkip) return false
  await pages.switchTab(CHAT_HOME)
  return true
}

/** The same at any moment: only who is on a page that teens don't have is led away from it. */
export const checkTeenMode = () => setChildState({ isSkip: Boolean(closedToTeens(pages.stack().at(-1)?.route ?? '')) })
