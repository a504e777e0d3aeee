/** The text fonts, each the name of its file, of its font family and, behind `ff-`, of its class. */
export const fonts = [
  'barlow-condensed-700', // 数字
  'liu-jian-mao-cao-400', // 蜡笔
  'long-cang-400', // 草稿
  'ma-shan-zheng-400', // 拼贴
  'noto-sans-sc-500', // 便签
  'noto-sans-sc-700', // 黑体
  'noto-sans-sc-800', // 粗黑
  'noto-sans-sc-900', // 特黑
  'noto-serif-sc-200', // 细宋
  'noto-serif-sc-300', // 轻宋
  'noto-serif-sc-400', // 宋体
  'noto-serif-sc-600', // 中粗宋
  'noto-serif-sc-700', // 粗宋
  'noto-serif-sc-900', // 特粗宋
  'zcool-kuaile-400', // 活泼
  'zcool-qingke-huangyou-400', // 科技
  'zcool-xiaowei-400', // 光影
  'zhi-mang-xing-400', // 文艺
] as const

/** Digits come with the app. The others are large and come from the content host when a text first uses them. */
export const fontAddress = (font: string) =>
  `/${font === 'barlow-condensed-700' ? 'static' : 'content'}/fonts/${font}.woff2`

/** In this font 回圃圄崮徊痼蛔 have lost their holes. */
const sound: Partial<Record<string, string>> = {
  'zcool-xiaowei-400': 'U+0-56DD, U+56DF-5702, U+5705-5D2D, U+5D2F-5F89, U+5F8B-75FB, U+75FD-86D3, U+86D5-10FFFF',
}

/** The characters that a font draws, as a `unicode-range`. What it draws badly is left to the next font of the text. */
export const charactersOf = (font: string) => sound[font] ?? 'U+0-10FFFF'
