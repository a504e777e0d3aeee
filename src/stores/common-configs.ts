import { defineStore } from 'pinia'
import { computed, reactive, ref } from 'vue'
import type { CommonConfig } from '@/api/records/account'
import './pinia'

const defaults = (): CommonConfig => ({
  bannerList: [],
  chatAvailable: false,
  hasNew: 0,
  areaAdminPermission: 0,
  adolescentStatus: 0,
  isSetPassword: false,
  officialEmojiList: [],
  planetSwitchInfo: { showScore: false, showTime: false, showPostListPerf: true },
})

/** The switches and lists that the back end hands out at start-up and after each login. */
export const useCommonConfigsStore = defineStore('commonConfigs', () => {
  const configs = reactive(defaults())
  const configLoaded = ref(false)
  const bannersAt = (position: string) => (configs.bannerList ?? []).filter(banner => banner?.position === position)

  function setConfig(record: Partial<CommonConfig> | null | undefined) {
    if (typeof record !== 'object' || !record) return
    Object.assign(configs, record)
    configLoaded.value = true
  }

  function replaceConfig(record: CommonConfig) {
    for (const key of Object.keys(configs)) delete configs[key as keyof CommonConfig]
    setConfig(record)
  }

  return {
    configs,
    /** The back end has told the values: until then readers ask for themselves. */
    configLoaded,
    loaded: computed(() => Object.keys(configs).length > 0),
    starHomeBannerList: computed(() => bannersAt('yzIndex')),
    kuolieExploreBannerList: computed(() => bannersAt('explore')),
    setConfig,
    replaceConfig,
    getConfig: <Key extends keyof CommonConfig, Fallback = ''>(key: Key, fallback = '' as Fallback) =>
      configs[key] ?? fallback,
    resetConfig() {
      replaceConfig(defaults())
      configLoaded.value = false
    },
  }
})
