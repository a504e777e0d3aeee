import { pages } from '@/host/pages'
import { CHAT_HOME, hideTeenTabs, teenMode } from './teen-mode'

/** Where the app goes when nothing else is asked for; visitors may use this tab alone. */
export const HOME_TAB = CHAT_HOME

/** In teen mode only the chat home and my home are left. */
export async function enterHomeTab(go: (url: string) => Promise<void> = pages.switchTab) {
  const isTeen = teenMode() === 1
  await go(isTeen ? CHAT_HOME : HOME_TAB)
  if (isTeen) hideTeenTabs()
}
