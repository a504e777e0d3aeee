import { computed, reactive } from 'vue'
import { statusBar } from '@/host/app'
import { storage, storedTheme } from '@/host/storage'
import { tabBar } from '@/host/tab-bar'

export type ThemeName = 'light' | 'dark'

const barStyles = {
  light: { color: '#474B4D', selectedColor: '#CF4630', backgroundColor: '#FFF', borderStyle: 'black' },
  dark: { color: '#B9BDC6', selectedColor: '#FFACD7', backgroundColor: '#303035', borderStyle: 'white' },
} as const
const folders = { light: '/static', dark: '/static/dark_theme' }
const tabIcons = ['chat', 'star', 'plus', 'my']

/** What the teen mode has taken away stays so. */
function paintTabBar(name: ThemeName, isTeenMode: boolean) {
  const folder = folders[name]
  tabBar.setStyle(barStyles[name])
  tabBar.setMiddle({ icon: `${folder}/publish.png`, ...(!isTeenMode && { width: 75, height: 47 }) })
  tabIcons.forEach((icon, index) =>
    tabBar.setItem(index, {
      icon: `${folder}/${icon}.png`,
      selectedIcon: `${folder}/${icon}_active.png`,
      ...(!isTeenMode && { visible: true }),
    }),
  )
}

/** The theme's name, and what lies outside the pages and follows it: tab bar and status bar. */
export function createTheme(isTeenMode: () => boolean) {
  const theme = reactive({ name: storedTheme() as ThemeName })

  const setNavigationBarStyle = (name: ThemeName) =>
    name === 'light' ? statusBar.colours('#000000', '#ffffff') : statusBar.colours('#ffffff', '#000000')

  /** Without a name that of the stored theme. */
  function setTabBarConfig(name: ThemeName = storedTheme()) {
    theme.name = name
    paintTabBar(theme.name, isTeenMode())
  }

  return {
    theme,
    isDarkMode: computed(() => theme.name === 'dark'),
    setNavigationBarStyle,
    setTabBarConfig,
    setTheme(name: ThemeName) {
      theme.name = name
      storage.set('theme', name)
      setNavigationBarStyle(name)
      setTabBarConfig(name)
    },
  }
}
