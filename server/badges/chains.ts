/*
 * Lays out the badges as chains of three steps, then flattens them into the single list that the
 * rest of the badge code searches and filters. A chain holds what its steps share; a step adds a
 * name and a number of times. The finished list keeps the order of the chains, and within each
 * that of its steps.
 */
import { BadgeCategory } from '@/base/enums'
import { recordId } from '../ids'
import { picture } from '../seed/catalogue'
import type { Merit } from '../tasks/merits'

const { SOCIAL, INTERACTION, CREATION, EASTER_EGG } = BadgeCategory

interface Chain {
  /** Its pictures are named after it. */
  key: string
  category: number
  /**
   * Doing this is what counts towards the steps; earnBadges picks the badges by it.
   */
  merit: Merit
  /** What is to be done; the number follows in brackets. */
  task: string
  unit: string
  /** Said below the chain. */
  description: string
  /** Stands for the task until the badge is won. */
  riddle?: string
  /**
   * The numbers are totals since the beginning, not added to the step before: after a step of 10,
   * one of 100 means ninety more.
   */
  steps: [name: string, times: number][]
}

/**
 * The riddle may be left out; badgeRecord then shows the task to everybody.
 */
const chain = (
  key: string,
  category: number,
  [merit, task, unit]: [Merit, string, string],
  description: string,
  steps: Chain['steps'],
  riddle?: string,
): Chain => ({ key, category, merit, task, unit, description, steps, riddle })

/** Each is won by one merit, earned more and more often. Their three steps fill a row of the badge page. */
const chains = [
  chain('friend', SOCIAL, ['befriend', '结交好友', '位'], '戏搭子越多，戏台越热闹。', [
    ['初次见面', 1],
    ['谈笑风生', 5],
    ['高朋满座', 20],
  ]),
  chain('beloved', SOCIAL, ['liked', '动态收到喜欢', '次'], '每一颗心，都是有人为你停下来的一秒。', [
    ['有人喜欢', 5],
    ['人见人爱', 50],
    ['万人迷', 500],
  ]),
  chain('bonded', SOCIAL, ['match', '完成匹配', '次'], '茫茫人海里，红线会自己打结。', [
    ['一面之缘', 1],
    ['有缘千里', 15],
    ['命中注定', 100],
  ]),
  chain('performer', INTERACTION, ['talk', '与其他角色对戏', '句'], '一句接一句，就成了一出戏。', [
    ['初次登台', 20],
    ['入戏三分', 300],
    ['戏精本精', 3000],
  ]),
  chain('giver', INTERACTION, ['gift', '送出礼物', '次'], '礼物会拆开，心意会留下。', [
    ['一点心意', 1],
    ['慷慨之心', 10],
    ['有求必应', 100],
  ]),
  chain('gardener', INTERACTION, ['like', '为动态点赞', '次'], '路过的花都浇一浇，明天就是花园。', [
    ['路边小花', 10],
    ['惜花人', 100],
    ['百花园主', 1000],
  ]),
  chain('sage', INTERACTION, ['comment', '评论动态', '次'], '有人抛出问题，有人点亮灯泡。', [
    ['灵光一现', 5],
    ['妙语连珠', 50],
    ['百问百答', 300],
  ]),
  chain('guardian', INTERACTION, ['signIn', '签到', '天'], '每天都来，本身就是一种守护。', [
    ['常来坐坐', 3],
    ['风雨无阻', 21],
    ['守护者', 100],
  ]),
  chain('writer', CREATION, ['post', '发布动态', '条'], '故事总要有人写下第一行。', [
    ['小试笔墨', 1],
    ['落笔成章', 10],
    ['妙笔生花', 100],
  ]),
  chain('storyteller', CREATION, ['immersion', '开启沉浸对戏', '场'], '折扇一开，满座都静了。', [
    ['且听下回', 1],
    ['说书人', 10],
    ['一代名角', 50],
  ]),
  chain('collector', CREATION, ['createCollection', '创建合集', '个'], '散落的故事，被你一颗颗串了起来。', [
    ['拾贝人', 1],
    ['藏书阁', 3],
    ['藏宝人', 10],
  ]),
  chain(
    'nightowl',
    EASTER_EGG,
    ['nightTalk', '零点到五点之间还在对戏', '晚'],
    '月亮下班了，你还没有。',
    [
      ['夜半来客', 1],
      ['月亮不睡', 7],
      ['守夜人', 30],
    ],
    '猫头鹰只和晚睡的人说话。',
  ),
  chain(
    'traveller',
    EASTER_EGG,
    ['viewHome', '拜访别人的主页', '次'],
    '每一扇门后面，都是一颗星球。',
    [
      ['敲门的人', 10],
      ['云游四方', 100],
      ['星际旅人', 500],
    ],
    '去敲敲别人家的门吧。',
  ),
  chain(
    'master',
    EASTER_EGG,
    ['groupTalk', '在群聊里发言', '句'],
    '葫芦里装的不是酒，是江湖。',
    [
      ['初入江湖', 20],
      ['江湖中人', 200],
      ['江湖百晓', 2000],
    ],
    '人多的地方，就有江湖。',
  ),
]

/**
 * The second giver step, for example, becomes giver-2 with the task “累计送出礼物（10次）”. The number in
 * the id comes from the step's position, and ownedBadges stores that id, so moving a step or
 * renaming a key cuts earlier winners off from their badge or hands them another.
 */
export const badges = chains.flatMap(({ key, steps, task, unit, riddle, ...rest }) =>
  steps.map(([name, times], index) => ({
    id: recordId(`badge ${key}-${index + 1}`),
    groupId: key,
    name,
    icon: picture('badges', `${key}-${index + 1}`),
    times,
    task: `累计${task}（${times}${unit}）`,
    riddle,
    ...rest,
  })),
)

/**
 * Taken from the list itself, so a field added above is part of the type at once.
 */
export type BadgeEntry = (typeof badges)[number]
