import { loadFont } from '@/host/drawing'
import { charactersOf, fontAddress, fonts } from '@/styles/tables/fonts'

const loadedFonts = new Set<string>()

/** The decorative fonts that users style their texts with. Each is its own family name, in every part of the app. */
export const fontLoader = {
  fontFiles: fonts,

  /** Answers when the attempt has ended: a picture of the text can then be taken. A failed one may be repeated. */
  async forceReloadFontCSS(font: string) {
    const isLoaded = await loadFont(font, fontAddress(font), charactersOf(font))
    if (isLoaded) loadedFonts.add(font)
    return isLoaded
  },

  /** One after the other, since they are large. Answers how many are there. */
  async loadAllFonts() {
    for (const font of fonts) await fontLoader.forceReloadFontCSS(font)
    return loadedFonts.size
  },

  isFontLoaded: (font: string) => loadedFonts.has(font),

  getFontLoadStatus: () => ({
    totalFonts: fonts.length,
    loadedFonts: loadedFonts.size,
    loadedFontList: [...loadedFonts],
  }),
}
