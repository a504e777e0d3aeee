/*
 * Seeds what the app itself announces: activities that lead to a topic, and official accounts with
 * their messages. Ages are given in hours and subtracted from one moment, so the news looks fresh
 * whenever the world is seeded. Ids come from keys and titles.
 */
import { HOUR } from '@/base/durations'
import type { Database } from '../database'
import { recordId } from '../ids'
import { picture } from './catalogue'

/** Hours ago, topic of what is written for it, title, text. */
const activities: [number, string, string, string][] = [
  [
    6,
    '一句话接戏',
    '一句话，让TA接不上戏',
    '发一条对戏帖，用一句话把对方逼到墙角。点赞最高的十位，送“星月夜”头像框一个。',
  ],
  [50, '云栖灯会', '云栖灯会开始了', '给一位从没说过话的角色发一句“你的灯亮着吗”。今晚的镇子，想为每个人留一盏灯。'],
]

interface SeededAccount {
  key: string
  name: string
  avatar: string
  /**
   * The content is HTML, while the texts of activities are plain.
   */
  messages: [hoursAgo: number, title: string, content: string][]
}

const accounts: SeededAccount[] = [
  {
    key: 'mascot',
    name: '小萤宝',
    avatar: '/static/xiaoyingbao/pic_headicon.jpg',
    messages: [
      [
        3,
        '接戏接不住？三个小办法',
        '<p><b>一、先接动作，再接话。</b>对方推门，你就让风吹进来。</p>' +
          '<p><b>二、留一个钩子。</b>别把话说完，把最想问的那句留给TA。</p>' +
          '<p><b>三、卡住就点“随机剧情”。</b>让一场雨替你开口。</p>',
      ],
      [72, '初来乍到，先认认路', '<p>你好呀，我是小萤宝。挑好角色之后，去“探索”看看谁也在等一个对手戏的人。</p>'],
    ],
  },
  {
    key: 'gazette',
    name: '云栖小报',
    avatar: picture('planets', 'cloud-town'),
    messages: [
      [
        20,
        '本周头条：取经队伍又吃了一顿干粮',
        '<p>据知情猪士透露，原定的烙饼计划因“那是妖怪洞口的烟”而取消。唐长老表示情绪稳定，肚子不太稳定。</p>',
      ],
    ],
  },
]

export function seedNotices(database: Database) {
  const now = Date.now()
  // The topic also goes into the link, encoded, so that its characters can't break the query.
  for (const [hoursAgo, topic, title, content] of activities) {
    database.insert('activities', {
      id: recordId(`activity ${title}`),
      topic,
      title,
      content,
      openType: 0, // in the app
      linkUrl: `pages/star/star-topic-post-list?topic=${encodeURIComponent(topic)}`,
      startTime: now - hoursAgo * HOUR,
    })
  }
  // The order of the table becomes the position of the account.
  for (const [position, { key, name, avatar, messages }] of accounts.entries()) {
    const accountId = recordId(`official ${key}`)
    database.insert('officialAccounts', { id: accountId, name, avatar, position })
    for (const [hoursAgo, title, content] of messages) {
      // Made from the title alone, without the account, so two accounts can't send messages with
      // the same title.
      const id = recordId(`official message ${title}`)
      const publishedAt = now - hoursAgo * HOUR
      database.insert('officialMessages', { id, accountId, msgType: 1, title, content, publishedAt })
    }
  }
}
