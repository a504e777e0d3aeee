import type { OfficialEmoji } from '@/api/records/emoji'

const pictures = {
  你好呀: 'ai_hello',
  加油: 'pic_fighting',
  真棒: 'pic_thumb_up',
  偷偷眨眼: 'pic_wink',
  难过: 'pic_sad',
  看那边: 'pic_point_top_right',
}

/** The operator's own emoji, which a text names as "[name/]". */
export const officialEmoji: OfficialEmoji[] = Object.entries(pictures).map(([name, picture], index) => ({
  id: String(index + 1),
  emojiId: String(index + 1),
  shortName: `[${name}/]`,
  emoji: `/static/xiaoyingbao/${picture}.png`,
  isDelete: 0,
}))
