import { computed, onMounted, ref, shallowRef } from 'vue'
import { userApi } from '@/api'
import type { WornItems } from '@/api/records/role'
import { ItemType } from '@/base/enums'
import { sameId } from '@/base/ids'
import { listen } from '@/host/events'
import { storage } from '@/host/storage'
import { useUserStore } from '@/stores/user'
import { normalizeRoleHomeThemeCode, resolveRoleHomeTheme, type ThemeCode } from './themes'

const THEMES = 'role-home-theme-cache'

/** In set-up: what a role's home is dressed in. The last look of it shows until the answer has come. */
export function useHomeTheme(userRoleId: string) {
  const { theme: appTheme } = useUserStore()
  const code = ref<ThemeCode>(normalizeRoleHomeThemeCode(storage.record<string>(THEMES)[userRoleId]))
  /** Plays over the page when it opens. */
  const welcome = shallowRef<WornItems['themeItemMap'][number]>()

  async function loadRoleHomeTheme() {
    try {
      const { data } = await userApi.getUserUsingItemList({ userRoleIds: [userRoleId] })
      const worn = data.dataList[0]?.themeItemMap ?? {}
      code.value = normalizeRoleHomeThemeCode(worn[ItemType.HOME_THEME])
      storage.set(THEMES, { ...storage.record<string>(THEMES), [userRoleId]: code.value })
      welcome.value = worn[ItemType.HOME_WELCOME]
    } catch {
      // The last known look will do.
    }
  }
  onMounted(loadRoleHomeTheme)
  listen('ROLE_DRESSED', dressed => void (sameId(dressed, userRoleId) && loadRoleHomeTheme()))

  const theme = computed(() => resolveRoleHomeTheme(code.value))
  return { theme, tone: computed(() => theme.value.tone || appTheme.name), welcome }
}
