import type { MatchQuestion } from '@/api/records/match'

/** What two matched roles ask each other: there is no right answer, only the same one. */
const questions: [title: string, ...options: string[]][] = [
  ['如果今晚就出发，你想和TA去哪里？', '没有名字的小镇', '海上的灯塔', '昨天', '哪里都行，别问路'],
  ['桌上有四杯茶，只能喝一杯。', '还在冒热气的', '杯口有缺口的', '别人喝过一口的', '空的那杯'],
  ['你们被困在同一个雪夜里，第一件事做什么？', '生火', '讲故事', '假装睡着', '推门出去看雪'],
  ['捡到一封写给别人的情书，怎么办？', '送到收信人手里', '偷偷改一个字', '收进抽屉', '照着回一封'],
  ['你愿意用什么换一句真话？', '一个秘密', '一顿好酒', '十年记性', '什么也不换，我会猜'],
  ['对戏时，你最怕对方说什么？', '“嗯。”', '“然后呢？”', '“我先下了。”', '“其实我才是凶手。”'],
  ['两个人走散了，你会在哪里等？', '原地', '最亮的地方', '下一站', '不等，我去找'],
  ['如果可以借走TA的一样东西一天？', '名字', '影子', '笑声', '坏脾气'],
  ['故事写到一半，你更想要哪种结局？', '团圆', '重逢前一刻', '只有我们知道', '永远写不完'],
  ['深夜收到一句“在吗”，你的反应是？', '秒回“在”', '先看看是谁', '第二天回“刚看到”', '反问“你猜”'],
  ['第一次见面，你希望TA先注意到什么？', '眼神', '说话的方式', '手里拿的东西', '最好别注意到我'],
  ['有人递来一张没有字的船票。', '上船', '写上TA的名字', '转手送人', '问问船往哪里沉'],
]

const keys = ['A', 'B', 'C', 'D']

export const matchQuestions: MatchQuestion[] = questions.map(([title, ...options], index) => ({
  id: String(index + 1),
  title,
  optionList: options.map((value, place) => ({ key: keys[place]!, value })),
}))

export const randomQuestion = (except = '') => {
  const others = matchQuestions.filter(({ id }) => id !== except)
  return others[Math.floor(Math.random() * others.length)]!
}
