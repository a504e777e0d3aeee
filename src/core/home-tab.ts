import { globalData } from '@/base/global-data'
import { pages } from '@/host/pages'
import { useUserStore } from '@/stores/user'
import { CHAT_HOME, hideTeenTabs, teenMode } from './teen-mode'

/** Where the app goes when nothing else is asked for; visitors may use this tab alone. */
export const HOME_TAB = 'pages/star/star-home'

/** Where the signed-in account begins: teens have the chats alone. */
export const firstTab = () => (teenMode() ? CHAT_HOME : HOME_TAB)

/** Ends the start-up or the login, on the page that the address asks for or on the home tab. */
export async function enterHomeTab() {
  await globalData.globalConfigReady
  const adolescentStatus = teenMode()
  useUserStore().setUser({ adolescentStatus })
  await pages.enter(firstTab())
  if (adolescentStatus) hideTeenTabs()
}
