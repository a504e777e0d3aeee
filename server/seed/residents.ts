/*
 * Creates the accounts and roles of the characters who populate the planets. `seedResidents` deals
 * the names in `words` out to accounts in rounds, like cards, and gives each role its number,
 * experience and perhaps a frame by arithmetic on its place in the list. Ids depend on the
 * character's name alone, so other seeds can find a role by it. The catalogue's roles must be in
 * the database first, since picture and user count are read from there.
 */
import { DAY } from '@/base/durations'
import type { Database } from '../database'
import { accountId } from '../ids'
import { experienceFor } from '../roles/levels'
import { catalogueRoleId } from './catalogue'
import { frames } from './outfits'
import { publicId, seededRoleId } from './role-id'
import { dress } from './wardrobes'

/** Characters of which nobody can sign in: they live on the planets. Their signature and tags. */
const words: Record<string, [string, string]> = {
  'sha-wujing': ['水烧好了。', '慢热,温柔,日常'],
  'white-dragon': ['我是马。别问。', '慢热,长戏,嘴硬心软'],
  'red-boy': ['三百岁，零一个月。后面那个月很重要。', '热血,嘴硬心软,接戏快'],
  'princess-iron-fan': ['扇子不借。风可以送你一点。', '嘴硬心软,长戏,古风'],
  'bull-king': ['欠我酒的不用还，我欠的也别催。', '搞笑,接戏快,日常'],
  'white-bone': ['第四次做人，请多指教。', '古风,慢热,长戏'],
  'six-ears': ['你刚才在心里骂我了，对吧？', '脑洞,长戏,嘴欠'],
  'queen-of-women': ['奏折批完了，茶还是两杯。', '古风,文笔细,长戏'],
  'spider-lady': ['毛衣可定做，八只袖子不加价。', '日常,温柔,搞笑'],

  'xue-baochai': ['药要按时吃，话要想好说。', '古风,温柔,文笔细'],
  'wang-xifeng': ['账我都记着呢，笑着记的。', '权谋,嘴欠,接戏快'],
  'shi-xiangyun': ['爱哥哥！快来喝酒！', '热血,搞笑,接戏快'],
  'jia-tanchun': ['先把这笔算完，再谈志向。', '权谋,古风,慢热'],
  miaoyu: ['雪水还剩半瓮。俗客免进，带梅花的除外。', '古风,嘴硬心软,慢热'],
  qingwen: ['撕扇子的声音，真好听。', '嘴欠,古风,接戏快'],
  'granny-liu': ['自家种的枣，甜，吃饱了再走。', '日常,搞笑,治愈'],

  'guan-yu': ['夜读《春秋》，勿扰。酒温了叫我。', '古风,长戏,慢热'],
  'zhang-fei': ['喝！！！（已经小声了）', '热血,搞笑,接戏快'],
  'zhao-yun': ['幸不辱命。', '温柔,热血,长戏'],
  'zhou-yu': ['第三弦，低了半分。', '文笔细,权谋,长戏'],
  diaochan: ['马场在哪边？', '古风,长戏,慢热'],
  'lu-bu': ['谁再提“义父”，出门单挑。', '热血,嘴硬心软,接戏快'],
  'sun-shangxiang': ['会射箭，不绣花。', '热血,接戏快,嘴硬心软'],
  'sima-yi': ['老了，耳背，你再说一遍？', '权谋,慢热,长戏'],

  'lu-zhishen': ['洒家不吃素，洒家心里有佛。', '热血,搞笑,接戏快'],
  'lin-chong': ['雪大，进来坐。', '慢热,温柔,长戏'],
  'yan-qing': ['碗我来洗，你们先走。', '温柔,日常,接戏快'],
  'hu-sanniang': ['刀不外借，故事可以。', '长戏,慢热,热血'],
  'li-kui': ['俺嘴严！你问俺啥俺都说！', '搞笑,热血,接戏快'],
  'sun-erniang': ['今日有包子。馅儿？你吃就是了。', '嘴欠,搞笑,日常'],
  'wu-yong': ['名字是家父起的，他后来很后悔。', '权谋,搞笑,长戏'],

  'ning-caichen': ['账没收齐，人先收了一个。', '古风,温柔,长戏'],
  yingning: ['哈哈哈哈哈哈哈哈（笑倒一棵树）', '搞笑,日常,接戏快'],
  'painted-skin': ['今日妆容已限量发售。', '古风,长戏,脑洞'],
  xiaocui: ['谁把我的球踢进书房了？哦，是我。', '搞笑,日常,接戏快'],
  'xin-shisiniang': ['修仙可以缓一缓，面坨了不行。', '古风,嘴欠,日常'],
  'xi-fangping': ['必告。', '热血,慢热,长戏'],

  'yang-jian': ['狗比我会说话。', '慢热,嘴硬心软,长戏'],
  'jiang-ziya': ['愿者上钩。不愿者也行，来聊聊天。', '搞笑,慢热,日常'],
  daji: ['亡国这么大的事，我一个人哪忙得过来。', '古风,嘴欠,长戏'],
  leizhenzi: ['今晚有雷，害怕的小朋友把窗关好，我尽量轻点。', '治愈,热血,接戏快'],
  'shen-gongbao': ['道友，请留步。', '嘴欠,权谋,长戏'],
  tuxingsun: ['我在你脚下。字面意思。', '搞笑,接戏快,嘴硬心软'],
  bigan: ['心不在这里，请长话短说。', '慢热,文笔细,长戏'],

  'xu-xian': ['娘子，你冷不冷？', '温柔,日常,古风'],
  fahai: ['扫地中。地扫得完，心扫不完。', '慢热,长戏,文笔细'],
  'hua-mulan': ['天黑前到家。', '热血,温柔,长戏'],
  'zhu-yingtai': ['再听不懂，我就直说了！', '接戏快,搞笑,古风'],
  'liang-shanbo': ['等等，你当年说的那对鹅，是什么意思？', '温柔,慢热,搞笑'],
  zhinu: ['攒了三百六十四天的话，从哪句开始呢。', '古风,治愈,文笔细'],

  'queen-of-hearts': ['砍掉——算了，先喝茶。', '嘴硬心软,搞笑,接戏快'],
  'white-rabbit': ['来不及了来不及了来不及写签名了', '搞笑,接戏快,日常'],
  'march-hare': ['再来点茶？你还没喝过？那怎么能叫“再”。', '脑洞,嘴欠,接戏快'],
  dormouse: ['从前有三姐妹，住在糖浆井底……Zzz', '治愈,慢热,日常'],

  'irene-adler': ['晚安，福尔摩斯先生。', '推理,长戏,文笔细'],
  mycroft: ['。', '推理,权谋,慢热'],
  lestrade: ['案子破了。是的，我破的。……好吧，不是。', '推理,日常,嘴硬心软'],
  'mrs-hudson': ['我是房东，不是管家。早餐在桌上。', '日常,治愈,嘴硬心软'],

  athena: ['先想清楚，再拿盾牌。', '权谋,慢热,长戏'],
  apollo: ['今日日出由我倾情呈现，配诗一首。', '搞笑,文笔细,接戏快'],
  artemis: ['擅入者，请跑快一点。', '热血,慢热,嘴硬心软'],
  hermes: ['您的信已送达，内容不错。我是说，信封不错。', '嘴欠,搞笑,接戏快'],
  prometheus: ['你家的灯，亮着吗？', '治愈,长戏,文笔细'],
  medusa: ['有茶。请闭眼来。', '慢热,温柔,长戏'],
  odysseus: ['快到家了。真的。这次是真的。', '脑洞,长戏,嘴欠'],

  hamlet: ['发，还是不发，这是个问题。', '文笔细,长戏,慢热'],
  juliet: ['名字不重要。你几点来？', '热血,长戏,文笔细'],
  romeo: ['墙不高。', '热血,搞笑,接戏快'],
  'lady-macbeth': ['还有一点没洗干净。', '权谋,长戏,文笔细'],
  puck: ['花汁滴错了？不是我。好吧，是我。', '搞笑,脑洞,接戏快'],
  portia: ['可以割肉。请先读完第十二条。', '推理,权谋,文笔细'],
}

/**
 * The most an account gets, not what each one has: 71 names make 18 accounts, and the last of
 * these gets only three.
 */
const ROLES_AN_ACCOUNT = 4

/** An order that gives nobody two characters of one world. */
export function seedResidents(database: Database) {
  // The place in `words` decides account, user number, experience and frame. A name put in the
  // middle shifts all of these for everybody after it, while their ids stay as they are.
  const names = Object.keys(words)
  const accounts = Math.ceil(names.length / ROLES_AN_ACCOUNT)
  const frameKeys = Object.keys(frames)
  const createdAt = Date.now() - 20 * DAY
  for (const [index, character] of names.entries()) {
    const [signature, tags] = words[character]!
    // With 18 accounts, places 0, 18, 36 and 54 share one: `sha-wujing`, `zhao-yun`, `xi-fangping`
    // and `irene-adler`. Characters of one world stand together in `words`, and the longest such
    // group has nine, so no account meets the same world twice. A group longer than the number of
    // accounts would break that.
    const userId = accountId(`resident ${index % accounts}`)
    const id = seededRoleId(`resident/${character}`)
    const isFirst = index < accounts
    // The first round meets each account exactly once, so it is created there, before any role of
    // it is inserted. Its current role is the one that follows a few statements below; the later
    // rounds only add roles.
    if (isFirst) database.insert('accounts', { id: userId, currentRoleId: id, newbieRewardAt: createdAt, createdAt })
    const role = database.one<{ headIcon: string; userCount: number }>(
      'select headIcon, userCount from roles where id = ?',
      catalogueRoleId(character),
    )!
    // `userNum` lies between 1 and the role's `userCount`, which must not be 0: at place 10 with
    // 200 users it is 1 + 370 % 200 = 171. The level handed to `experienceFor` runs from 3 to 18;
    // place 5 gives 3 + 35 % 16 = 6. As 7 and 16 share no factor, sixteen neighbours in the list
    // get sixteen different levels.
    database.insert('userRoles', {
      id,
      userId,
      roleId: catalogueRoleId(character),
      pid: publicId(id),
      // One of those that have come before the accounts of today.
      userNum: 1 + ((index * 37) % role.userCount),
      roleHeadIcon: role.headIcon,
      signature,
      tags,
      experience: experienceFor(3 + ((index * 7) % 16)) + 10,
      playedAt: createdAt,
      createdAt,
    })
    // Only places divisible by three get a frame. The role's row is already there when `dress` is
    // given its id.
    if (index % 3) continue
    dress(database, id, frameKeys[(index * 5) % frameKeys.length]!)
  }
}
