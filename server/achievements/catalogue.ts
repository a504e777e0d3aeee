import { recordId } from '../ids'
import type { Merit } from '../tasks/merits'

/** Its coins grow with it. */
type Difficulty = 1 | 2 | 3 | 4 | 5
export const coinsOf = (difficulty: Difficulty) => [10, 20, 50, 100, 200][difficulty - 1]!

interface Achievement {
  id: string
  category: string
  title: string
  description: string
  merit: Merit
  target: number
  difficulty: Difficulty
  /** Nobody reads what it is about before it is claimed. */
  isHidden: boolean
  /** The title that comes with it, as it was seeded. */
  wins?: string
}

export const categories: Record<string, string> = {
  all: '全部',
  growth: '成长',
  social: '社交',
  play: '对戏',
  creation: '创作',
}

type Row = [
  title: string,
  description: string,
  merit: Merit,
  target: number,
  difficulty: Difficulty,
  more?: { isHidden?: true; wins?: string },
]

const rows: Record<string, Row[]> = {
  growth: [
    ['初来乍到', '完成第一次签到', 'signIn', 1, 1],
    ['改头换面', '换上一件装扮', 'wear', 1, 1],
    ['七日之约', '累计签到7天', 'signIn', 7, 2],
    ['月月有你', '累计签到30天', 'signIn', 30, 4, { wins: 'new-star' }],
    ['装修队长', '给聊天换上自己的背景', 'chatBackground', 1, 1, { isHidden: true }],
  ],
  social: [
    ['你好，邻居', '关注5个角色', 'follow', 5, 1],
    ['一见如故', '完成10次匹配', 'match', 10, 2],
    ['呼朋引伴', '加入3个群聊', 'joinGroup', 3, 2],
    ['出手大方', '送出5个红包', 'redPacket', 5, 2],
    ['见面有礼', '送出20次礼物', 'gift', 20, 3],
    ['戏友满天下', '结交30位好友', 'befriend', 30, 4, { wins: 'soulmate' }],
    ['常来常往', '在7天里拜访好友的主页', 'visitFriend', 7, 3, { isHidden: true }],
  ],
  play: [
    ['第一句台词', '和其他角色说第一句话', 'talk', 1, 1],
    ['渐入佳境', '开启5场沉浸对戏', 'immersion', 5, 2],
    ['千言万语', '累计对戏1000句', 'talk', 1000, 3],
    ['梦里不知', '开启30场沉浸对戏', 'immersion', 30, 4, { wins: 'dreamer' }],
    ['戏比天大', '累计对戏10000句', 'talk', 10_000, 5, { wins: 'legend' }],
    ['失眠俱乐部', '在3个深夜里对戏', 'nightTalk', 3, 3, { isHidden: true, wins: 'night-watch' }],
  ],
  creation: [
    ['落下第一笔', '发布第一条动态', 'post', 1, 1],
    ['金句频出', '评论20次动态', 'comment', 20, 2],
    ['编书的人', '创建2个合集', 'createCollection', 2, 2],
    ['笔耕不辍', '发布50条动态', 'post', 50, 3, { wins: 'storyteller' }],
    ['一呼百应', '动态收到300次喜欢', 'liked', 300, 4],
    ['有图为证', '把聊天里的名场面发成动态', 'poster', 1, 2, { isHidden: true }],
  ],
}

export const catalogue: Achievement[] = Object.entries(rows).flatMap(([category, achievements]) =>
  achievements.map(([title, description, merit, target, difficulty, { isHidden = false, wins } = {}]) => ({
    id: recordId(`achievement ${title}`),
    category,
    title,
    description,
    merit,
    target,
    difficulty,
    isHidden,
    wins,
  })),
)
