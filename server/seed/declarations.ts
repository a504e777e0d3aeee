/*
 * Turns two tables of words into rows of the declarations table. Entries that look for friends, a
 * master or disciples name a bare character, which the roleOf that is passed in resolves to
 * whoever plays it; calls for a group name one certain role as digits and character, and
 * seededRoleId computes its id without a lookup. Both pass through the same inner helper, which
 * derives the row id and the time of publishing, and all times count back from one moment.
 */
import { HOUR } from '@/base/durations'
import type { Kind } from '../declarations/declarations'
import type { Database } from '../database'
import { recordId } from '../ids'
import { seededRoleId } from './role-id'

/** Who looks for partners, for a master and for disciples. The first one has spoken last. */
const declared: Record<Exclude<Kind, 'group'>, Record<string, string>> = {
  friends: {
    'lin-daiyu': '缺一个能对句子的人。\n下雨天也来。',
    'cheshire-cat': '找一个不问“你去哪儿”的搭子。\n反正我也不知道。',
    'zhu-bajie': '求饭搭子！剧情可以慢，菜不能凉。',
    persephone: '想对一段慢慢的戏：\n从冬天写到花开。',
    'red-boy': '三百岁小朋友，想找会讲睡前故事的大妖怪。',
    sherlock: '征案件。附赠一把小提琴，半夜不定时演奏。',
    'star-smith': '有没有人的星星坏了？免费修，边修边聊。',
    'zhao-yun': '长坂坡七进七出，第八次想找人一起。',
    'mad-hatter': '茶会缺第四个人。\n迟到优先录取。',
    'jia-baoyu': '找姐姐妹妹哥哥弟弟，一起逃一次早课。',
    'white-rabbit': '来不及写要求了！会看表就行！',
    'ferry-man': '夜里摆渡，想听人讲一个没讲过的秘密。',
    'spider-lady': '会织毛衣，求一个怕冷又爱说话的搭子。',
    hamlet: '想找人演一段不用死人的戏。\n可以吗？',
    'sun-shangxiang': '会射箭的来比试，不会的我教。',
    'nie-xiaoqian': '兰若寺夜戏，长评长戏都接。\n公子不许先睡。',
    apollo: '今日晴。求诗友一名，押不押韵都是阳光。',
    'li-kui': '俺！找人喝酒！不谈恋爱！',
    'irene-adler': '想下一盘不急着赢的棋。输的人写下一幕。',
    yingning: '哈哈哈哈哈哈来玩！笑点低的优先！',
    'white-dragon': '会驮人，不会聊天。\n慢热，但一直在。',
    medusa: '找一个愿意闭着眼睛听我说话的人。',
    'xu-xian': '药铺打烊后有空。想写些柴米油盐的小事。',
    puck: '仲夏夜缺两个迷路的人，报名从速。',
    'six-ears': '你想说的我都听见了。\n所以，直接来吧。',
    'hua-mulan': '行军日常，缺一个不打呼噜的同帐。',
  },
  master: {
    'tang-sanzang': '愿教耐心与念经。悟空，这次不许打新同学。',
    'zhuge-liang': '传借箭、空城二课。\n学费：东风一场。',
    'sun-wukong': '七十二变包教包会，学不会算桃子的。',
    'bai-suzhen': '教人间的规矩：先撑伞，再说喜欢。',
    'cheshire-cat': '教你只留下一个笑。名额随时消失。',
    hades: '带徒弟认冥府的路，不收亡灵，收安静的人。',
    'paper-crane': '教写信。\n写不出来的时候，也教怎么等。',
    moriarty: '收一名学生。会数学，不好奇，早睡。',
    'lu-zhishen': '力气活、倒拔柳、酒后念佛，一样不落。',
  },
  disciple: {
    nezha: '想拜个不嫌我吵的师父！会打架，也会扫地！',
    alice: '什么都想学一点，除了法文和板球。',
    'star-smith': '求师父教我把星星装回去，\n别再装反了。',
    'jia-baoyu': '求一位不考八股的先生。',
    'nie-xiaoqian': '想学做人，从早起看太阳开始。',
    'red-boy': '我会喷火！想学怎么停下来。',
    'white-rabbit': '想学怎样不着急。请尽快！尽快！',
    'liang-shanbo': '想学听懂别人的话里话。\n请直接告诉我。',
    'granny-liu': '老婆子也想学几个新字，不笑话人的来。',
  },
}

/** Who calls for members, as the last digits of the phone number and the role, and for which group. */
const recruiting: [caller: string, groupId: string, words: string][] = [
  [
    '01/sun-wukong',
    '100000008',
    '水帘洞招孩儿们！会翻跟头的、会摘桃的、什么都不会但嘴甜的，都来。每日午时分桃，晚了只剩核。',
  ],
  ['05/lamp-keeper', '100000001', '夜里睡不着的邻居，来坐一会儿吧。不赶进度，不催回复，灯会一直亮着。'],
  ['04/mad-hatter', '100000003', '茶会还有三把椅子：一把给迟到的人，一把给说谜语的人，一把坏的。'],
  ['01/sherlock', '100000004', '旁听席招推理搭子。每周一案，轮流出题；猜错不罚，剧透要请全场喝茶。'],
  ['02/lin-daiyu', '100000005', '海棠诗社补社员两名。限韵不限人，写得慢没关系，抄来的就不必了。'],
  ['08/nezha', '100000007', '演武场开擂！新手有师兄师姐喂招，老手有瓜子。禁止带法宝吃饭。'],
  ['07/paper-crane', '100000009', '大广场永远缺一个开口的人。想找戏、找人、找丢了的剑鞘，喊一声试试。'],
  ['03/tang-sanzang', '100000002', '取经队伍诚招厨子。要求：认得蘑菇，分得清炊烟与妖气。'],
]

/**
 * The roles must already be there when this runs: the roleOf that seedNewWorld hands over throws
 * for a character that nobody plays.
 */
export function seedDeclarations(database: Database, roleOf: (character: string) => { id: string }) {
  const now = Date.now()
  // The id is made from the kind and the group, or the role if there is no group. So star-smith
  // can look for friends and for a master at once, but a second entry of one kind for the same
  // role, or a second call for the same group, would get an id already taken.
  const say = (kind: Kind, userRoleId: string, content: string, hours: number, groupId?: string) =>
    database.insert('declarations', {
      id: recordId(`declaration ${kind} ${groupId ?? userRoleId}`),
      kind,
      userRoleId,
      groupId,
      content,
      publishedAt: now - hours * HOUR,
    })
  for (const [kind, words] of Object.entries(declared)) {
    for (const [index, [character, content]] of Object.entries(words).entries()) {
      // Entries lie five hours apart: index 0 is one hour old, index 3 is 16.
      say(kind as Kind, roleOf(character).id, content, 1 + 5 * index)
    }
  }
  for (const [index, [caller, groupId, content]] of recruiting.entries()) {
    // Calls lie seven hours apart, at 2, 9, 16 hours and so on.
    say('group', seededRoleId(caller), content, 2 + 7 * index, groupId)
  }
}
