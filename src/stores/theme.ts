import { computed, reactive } from 'vue'
import { statusBar } from '@/host/app'
import { storage } from '@/host/storage'

export type ThemeName = 'light' | 'dark'

/** The theme's name, and what lies outside the pages and follows it: tab bar and status bar. */
export function createTheme(isTeenMode: () => boolean) {
  const theme = reactive({ name: 'light' as ThemeName })

  const setNavigationBarStyle = (name: ThemeName) =>
    name === 'light' ? statusBar.colours('#000000', '#ffffff') : statusBar.colours('#ffffff', '#000000')

  /** Without a name that of the stored theme. */
  function setTabBarConfig(name: ThemeName | '' = storage.get('theme')) {
    if (name) theme.name = name
    // The reduced tab bar of the teen mode stays.
    if (isTeenMode()) return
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
