import { $const } from '@/base/constants'
import { shortened } from '@/base/values'
import { graphemes } from '@/host/drawing'

const codes = (names: string) =>
  names
    .trim()
    .split(/\s+/)
    .map(name => `[${name}]`)

/** By the number of their pictures. The numbers are those of the content host: never reorder. */
const numbered = codes(`
  NO OK 下雨 么么哒 乒乓 便便 信封 偷笑 傲慢 再见 冷汗 凋谢 刀 删除 勾引 发呆 发抖 可怜 可爱 右哼哼
  右太极 右车头 吐 吓 咒骂 咖啡 啤酒 嘘 回头 困 坏笑 多云 大兵 大哭 太阳 奋斗 奶瓶 委屈 害羞 尴尬
  左哼哼 左太极 左车头 差劲 弱 强 彩带 彩球 得意 微笑 心碎了 快哭了 怄火 怒 惊恐 惊讶 憨笑 手枪 打哈欠 抓狂
  折磨 抠鼻 抱抱 抱拳 拳头 挥手 握手 撇嘴 擦汗 敲打 晕 月亮 棒棒糖 汽车 沙发 流汗 流泪 激动 灯泡 炸弹
  熊猫 爆筋 爱你 爱心 爱情 猪头 猫咪 献吻 玫瑰 瓢虫 疑问 白眼 皮球 睡觉 磕头 示爱 礼品袋 礼物 篮球 米饭
  糗大了 红双喜 红灯笼 纸巾 胜利 色 药 菜刀 蛋糕 蜡烛 街舞 衰 西瓜 调皮 象棋 跳绳 跳跳 车厢 转圈 鄙视
  酷 钞票 钻戒 闪电 闭嘴 闹钟 阴险 难过 雨伞 青蛙 面条 鞭炮 风车 飞吻 飞机 饥饿 香蕉 骷髅 麦克风 麻将
  鼓掌 龇牙
`)

/** Code to picture file. */
export const emojiImageMap: Readonly<Record<string, string>> = Object.fromEntries(
  numbered.map((code, number) => [code, `emoji_${number}@2x.png`]),
)

/** What pickers offer, in their order. The other codes are only drawn. */
export const emojiPickerOrder = codes(`
  龇牙 调皮 流汗 偷笑 再见 敲打 擦汗 猪头 玫瑰 流泪 大哭 嘘 酷 抓狂 委屈 便便 炸弹 菜刀 可爱 色
  害羞 得意 吐 微笑 怒 尴尬 惊恐 冷汗 爱心 示爱 白眼 傲慢 难过 惊讶 疑问 困 么么哒 憨笑 爱情 衰
  撇嘴 阴险 奋斗 发呆 右哼哼 抱抱 坏笑 飞吻 鄙视 晕 大兵 可怜 强 弱 握手 胜利 抱拳 凋谢 米饭 蛋糕
  西瓜 啤酒 瓢虫 勾引 OK 爱你 咖啡 月亮 刀 发抖 差劲 拳头 心碎了 太阳 礼物 皮球 骷髅 挥手 闪电 饥饿
  咒骂 折磨 抠鼻 鼓掌 糗大了 左哼哼 打哈欠 快哭了 吓 篮球 乒乓 NO 跳跳 怄火 转圈 磕头 回头 跳绳 激动 街舞
  献吻 左太极 右太极 闭嘴 猫咪 红双喜 鞭炮 红灯笼 麻将 麦克风 礼品袋 信封 象棋 彩带 蜡烛 爆筋 棒棒糖 奶瓶 面条 香蕉
  飞机 左车头 车厢 右车头 多云 下雨 钞票 熊猫 灯泡 风车 闹钟 雨伞 彩球 钻戒 沙发 纸巾 手枪 青蛙
`)

export const emojiImageBase = $const.emojiUrl

/** The picture of a code such as "[微笑]"; undefined for other texts. */
export const emojiPicture = (code: string) =>
  Object.hasOwn(emojiImageMap, code) ? emojiImageBase + emojiImageMap[code] : undefined

/** An official emoji stands in a text as "[name/]"; `useEmoji` knows its picture. */
const isOfficialCode = (code: string) => code.endsWith('/]')

export interface TextSegment {
  type: 'text' | 'emoji' | 'mention'
  /** As it stands in the text, brackets and all. */
  text: string
}

/** Unseen characters, as they end the names of mentions in posts and comments. */
const MARK = '[\\u200B-\\u200D\\u2060]'

/**
 * "@", a name and the role's number in brackets or a mark, or everyone; the blank behind belongs to it. A name may itself
 * end in a number in brackets. What joins the parts of an emoji is no mark: no blank follows it.
 */
const MENTION = new RegExp(`@(?:所有人|[^@\\n]{1,40}?(?:(?:\\(\\d+\\))*${MARK}+(?=\\s|$)|(?:\\(\\d+\\))+))\\s?`)
const TOKENS = new RegExp(`\\[[^\\[\\]\\n]+\\]|${MENTION.source}`, 'g')

const ENDS_MARKED = new RegExp(`${MARK}\\s?$`)
export const isMarkedMention = ({ type, text }: TextSegment) => type === 'mention' && ENDS_MARKED.test(text)

/** The pieces of a message text, in order; joined they are the text again. Line feeds stay in the pieces of text. */
export function splitText(text: string): TextSegment[] {
  const segments: TextSegment[] = []
  let end = 0
  const addText = (until: number) => {
    if (until > end) segments.push({ type: 'text', text: text.slice(end, until) })
  }
  for (const { 0: token, index } of text.matchAll(TOKENS)) {
    const isMention = token.startsWith('@')
    if (!isMention && !emojiPicture(token) && !isOfficialCode(token)) continue
    addText(index)
    segments.push({ type: isMention ? 'mention' : 'emoji', text: token })
    end = index + token.length
  }
  addText(text.length)
  return segments
}

/** A text's characters as readers count them: an emoji is one, whether a code or of several code points. */
export const charactersOf = (text: string) =>
  splitText(text).flatMap(part => (part.type === 'emoji' ? [part.text] : graphemes(part.text)))

export const shorten = (text: string, max: number) => shortened(charactersOf(text), max)
