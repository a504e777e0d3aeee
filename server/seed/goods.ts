import { CurrencyType } from '@/base/enums'

const { QIB, STAR } = CurrencyType

/**
 * Picture, name and words of each gift, its price, which is the starlight that it brings, too, the animation that plays,
 * and how it is announced to everybody.
 */
const giftRows: [string, string, string, number, number, string, number?][] = [
  ['rose', '玫瑰', '不知道说什么的时候，就送它。', QIB, 10, ''],
  ['lollipop', '棒棒糖', '甜的东西不必解释。', QIB, 10, ''],
  ['coffee', '热咖啡', '今晚的戏，还长着呢。', QIB, 12, ''],
  ['umbrella', '一把伞', '不用还，人来就行。', QIB, 18, ''],
  ['osmanthus-cake', '桂花月饼', '掰一半，给你大的那半。', QIB, 20, ''],
  ['tanghulu', '糖葫芦', '酸的那颗我先吃了。', QIB, 20, ''],
  ['melon', '冰镇西瓜', '最中间的一勺，归你。', QIB, 20, ''],
  ['dumplings', '热饺子', '有一只里头包了铜钱。', QIB, 22, ''],
  ['milk-tea', '奶茶', '三分糖，七分想你。', QIB, 26, ''],
  ['lucky-cat', '招财猫', '它举着爪子，只招你一个人。', QIB, 28, ''],
  ['folding-fan', '折扇', '扇面空着，等你题字。', QIB, 30, ''],
  ['wind-up-watch', '怀表', '走得慢一点，就能多待一会儿。', QIB, 36, ''],
  ['four-leaf-clover', '四叶草', '翻了一整片草地才找到的。', QIB, 38, ''],
  ['letter', '一封信', '写了三遍，寄了最短的那版。', QIB, 40, 'loveletter'],
  ['candle', '小蜡烛', '停电也照样对戏。', QIB, 45, 'redCandle'],
  ['drumstick', '大鸡腿', '先吃饱，再生气。', QIB, 48, ''],
  ['teddy-bear', '抱抱熊', '替你抱一抱TA。', QIB, 66, 'littleBear', 5],
  ['bouquet', '花束', '每一朵都有名字，最大那朵叫你。', QIB, 88, 'bouquet', 5],
  ['love-letter', '情书', '拆的时候轻一点，里面有心跳。', QIB, 99, 'loveletter', 5],
  ['wine-jar', '桃花酿', '埋了三年，等的就是今天。', QIB, 128, '', 5],
  ['red-candle', '花烛', '风吹不灭，话说不完。', QIB, 138, 'redCandle', 5],
  ['wind-chime', '风铃', '风说的话，它都替你记着。', QIB, 158, 'windChime', 5],
  ['paper-plane', '爱心飞机', '航线只有一条：飞向你。', QIB, 168, 'heartAirplane', 5],
  ['mahjong', '清一色', '三缺一，缺的就是你。', QIB, 188, '', 5],
  ['magic-hat', '魔术礼帽', '伸手进去，拉出一只兔子和一句晚安。', QIB, 198, '', 5],
  ['sword', '双剑', '一把给你，一把护你。', STAR, 18, '', 5],
  ['violin', '小提琴', '这一曲没有名字，听完你来取。', STAR, 28, '', 5],
  ['telescope', '望远镜', '看完星星，再看看我。', STAR, 38, '', 5],
  ['birthday-cake', '生日蛋糕', '许愿可以贪心一点。', STAR, 52, '', 5],
  ['snowman', '雪人', '它不怕冷，只怕你走远。', STAR, 66, 'snowfallsforyou', 5],
  ['crystal-ball', '水晶球', '里面下着只有你们两个人知道的雪。', STAR, 188, 'starCrystalBall', 3],
  ['firefly-crystal', '萤宝水晶球', '小萤宝住在里面，灯一直亮着。', STAR, 288, 'smallYing_b', 3],
  ['fireworks', '满城烟花', '整座城抬头的时候，我在看你。', STAR, 388, 'fireworks', 3],
  ['star-and-moon', '星月通行证', '持此证者，可在任何人的梦里停留。', STAR, 488, 'starandmoonpass', 3],
  ['deer-brooch', '林鹿胸针', '它从森林里走出来，只为别在你的衣襟上。', STAR, 520, 'deerbrooch', 3],
  ['royal-carriage', '旋转木马', '转到第三圈的时候，请你回头。', STAR, 666, 'heartAirplane', 3],
  ['dragon', '青龙', '借你一条龙，天亮前还我。', STAR, 888, 'starandmoonpass', 3],
  ['phoenix', '凤凰', '它只落在它认得的人肩上。', STAR, 999, 'fireworks', 3],
  ['castle', '云上城堡', '钥匙有两把，一把在你那里。', STAR, 1314, 'fireworks', 3],
  ['galaxy', '一整条银河', '太大了，只好写你的名字寄存。', STAR, 1888, 'starCrystalBall', 3],
]

export const gifts = giftRows.map(
  ([key, giftName, descr, currencyType, currencyValue, animationName, marqueeStyleType = null]) => ({
    key,
    giftName,
    descr,
    currencyType,
    currencyValue,
    friendship: currencyValue,
    animationName,
    marqueeStyleType,
  }),
)

/**
 * Picture and name of each card that seals a bond, its quality and words, what it calls those who are bound, its price,
 * and the points that the bond begins with.
 */
const bondCardRows: [string, string, string, string, string, number, number, number][] = [
  ['acquaintance', '点头之交', 'N', '见过几面，记住了你的伞。', '撑伞人 躲雨人', QIB, 66, 10],
  ['neighbours', '隔壁邻居', 'N', '墙很薄，笑声听得见。', '左邻 右舍', QIB, 99, 15],
  ['classmates', '同窗', 'R', '你替我答到，我替你抄书。', '答到的 抄书的', QIB, 188, 25],
  ['travel-mates', '同路人', 'R', '路还远，行李分我一半。', '带路的 背包的', QIB, 188, 25],
  ['tea-circle', '茶话会', 'SR', '四把椅子，谁也不许先走。', '东家 常客 说书人 贪嘴的', QIB, 288, 35],
  ['rivals', '宿敌', 'SR', '除了我，谁也不许赢你。', '对手 克星', QIB, 388, 45],
  ['partners', '最佳拍档', 'SR', '你开口，我掩护。', '开口的 掩护的', QIB, 388, 45],
  ['childhood', '青梅竹马', 'SSR', '你小时候的糗事，我都有存档。', '青梅 竹马', STAR, 66, 60],
  ['confidants', '高山流水', 'SSR', '不用说完，我听懂了。', '抚琴人 知音', STAR, 66, 60],
  ['sworn', '桃园结义', 'SSR', '不求同日生，只求同桌吃饭。', '老大 老二 老三 老幺', STAR, 99, 80],
  ['lovers', '月老红线', 'SP', '系上了，就别问松不松。', '心上人 意中人', STAR, 131, 100],
  ['reunion', '鹊桥', 'SP', '一年见一次也行，别迟到。', '织云人 渡河人', STAR, 188, 120],
  ['destined', '天作之合', 'UR', '签文是上上签，我抽了三十回。', '上上签 解签人', STAR, 520, 200],
  ['stars-apart', '星河万里', 'UR', '隔得再远，也是同一片天。', '望星人 摘星人', STAR, 520, 200],
]

export const bondCards = bondCardRows.map(
  ([key, name, bondQuality, descr, bondTitles, currencyType, currencyValue, bondValue]) => ({
    key,
    name,
    bondQuality,
    descr,
    bondTitles,
    currencyType,
    currencyValue,
    bondValue,
  }),
)

/** Picture and name of each gift that an apprentice brings, its words, its price, and what the master is worth with it. */
const apprenticeCardRows: [string, string, string, number, number, number][] = [
  ['study', '书斋', '束脩十条，另带一壶好茶。', QIB, 99, 10],
  ['sword-hall', '剑庐', '先劈三年柴，再谈剑法。', QIB, 288, 30],
  ['stage', '梨园', '台上一声师父，台下一辈子。', STAR, 66, 60],
  ['star-tower', '观星台', '今夜有星，弟子愿学。', STAR, 188, 150],
]

export const apprenticeCards = apprenticeCardRows.map(
  ([key, name, descr, currencyType, currencyValue, masterValue]) => ({
    key,
    name,
    descr,
    currencyType,
    currencyValue,
    masterValue,
  }),
)

/** What everybody has in the bag to begin with. */
export const firstBag: Record<string, number> = { rose: 6, 'milk-tea': 2, 'teddy-bear': 1 }

/** What everybody has won in tasks: how many, and for how many hours. */
export const firstWon: Record<string, [count: number, hours: number]> = { 'lucky-cat': [1, 20], umbrella: [2, 150] }
