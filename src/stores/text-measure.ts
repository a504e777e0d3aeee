import { defineStore } from 'pinia'
import { reactive } from 'vue'
import './pinia'

export const TextMeasureKey = Object.freeze({
  /** A Chinese character at 30rpx. */
  BASE_CHAR_FS30: 'base-char-fs30',
})

/** How wide characters are on this phone, in px: each is measured once a run of the app. */
export const useTextMeasureStore = defineStore('text-measure', () => {
  const charWidths = reactive<Record<string, number>>({})
  return {
    charWidths,
    /** 0 until somebody has measured it. */
    getCharWidth: (key: string) => charWidths[key] ?? 0,
    /** What isn't drawn yet has no width: the next one measures again. */
    setCharWidth(key: string, width: number) {
      if (key && Number.isFinite(width) && width > 0) charWidths[key] = width
    },
  }
})
