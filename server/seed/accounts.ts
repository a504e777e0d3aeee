/*
 * Holds the seeded accounts, their roles and the friendships between them as plain data. An
 * account is keyed by its phone number, and a role by its character inside that account.
 * Friendships shorten this to the last two digits and the character, the notation that other seeds
 * hand to `seededRoleId`. The digits are needed because a character can be played twice:
 * 01/sun-wukong and 12/sun-wukong are different roles. A role renamed here must be renamed
 * wherever that short form is used, since those are plain strings that the compiler doesn't check.
 */
import type { bubbles, frames } from './outfits'

/**
 * What one account adds to a character it plays; name and portrait come from the catalogue of
 * characters. The key under which it stands matters too. JavaScript keeps word-like keys in the
 * order written, which is what makes the first role of an account the current one, so moving
 * entries about inside an account changes which role that is.
 */
interface SeededRole {
  signature: string
  /**
   * Separated by plain commas without spaces: when the role cards are seeded, the stored tags are
   * split at the commas and not trimmed. Each is then looked up as a card label, some under
   * another name, so 脑洞 finds 脑洞大 while 慢热 finds itself. A tag without a label is simply left off
   * the card.
   */
  tags: string
  /**
   * A level, not the experience that `userRoles` stores; the crowd's guests go from one to the
   * other through `experienceFor`.
   */
  level: number
  /**
   * Must be a key of `frames`, so a misspelt name fails at compile time. The import is of types
   * only and loads nothing when the program runs.
   */
  frame?: keyof typeof frames
  /**
   * Checked against the keys of `bubbles` in the same way; a role may have one of the two, both or
   * neither.
   */
  bubble?: keyof typeof bubbles
}

/** Who lives here already, by phone number, and the roles they play; the first one is the current one. */
export const accounts: Record<string, Record<string, SeededRole>> = {
  '13800000001': {
    'sun-wukong': {
      signature: '俺老孙来也！有架打架，没架吃桃。',
      tags: '嘴硬心软,热血,接戏快',
      level: 18,
      frame: 'auspicious-cloud',
      bubble: 'MountainPass',
    },
    sherlock: {
      signature: '无聊。给我一个案子。',
      tags: '推理,慢热,长戏',
      level: 9,
      frame: 'detective',
      bubble: 'FoggyStreet',
    },
    'lamp-keeper': { signature: '灯还亮着，不急，慢慢走。', tags: '治愈,日常,慢热', level: 6 },
  },
  '13800000002': {
    'lin-daiyu': {
      signature: '花谢花飞，也要有人写下来。',
      tags: '文笔细,长戏,嘴硬心软',
      level: 16,
      frame: 'peach-blossom',
      bubble: 'PeachLetter',
    },
    alice: { signature: '如果猫可以没有身子，那作业为什么不能没有字？', tags: '脑洞,日常,接戏快', level: 8 },
    watson: { signature: '今日无案，宜写字、喝茶、藏枪。', tags: '推理,温柔,长戏', level: 7 },
  },
  '13800000003': {
    'tang-sanzang': {
      signature: '悟空，休得胡言。……你手上那桃子，给为师一个。',
      tags: '日常,温柔,接戏快',
      level: 14,
      frame: 'lantern-fair',
    },
    'zhuge-liang': {
      signature: '今日东南风，宜借箭。',
      tags: '权谋,长戏,文笔细',
      level: 12,
      frame: 'scholar',
      bubble: 'ScholarPaper',
    },
  },
  '13800000004': {
    'zhu-bajie': {
      signature: '散伙可以，吃完这顿再说。',
      tags: '搞笑,日常,接戏快',
      level: 11,
      bubble: 'HoneyHeart',
    },
    'mad-hatter': {
      signature: '你迟到了三年，正好，茶刚凉。',
      tags: '脑洞,搞笑,接戏快',
      level: 9,
      frame: 'tea-party',
      bubble: 'TeaParty',
    },
  },
  '13800000005': {
    'lamp-keeper': {
      signature: '一百零九盏灯，最后一盏给你留着。',
      tags: '治愈,慢热,文笔细',
      level: 13,
      frame: 'starlight',
      bubble: 'NightFirefly',
    },
    'nie-xiaoqian': {
      signature: '公子，天快亮了，你怎么还不怕我？',
      tags: '古风,长戏,慢热',
      level: 10,
      bubble: 'GhostTale',
    },
  },
  '13800000006': {
    'ferry-man': {
      signature: '上船吗？今天的秘密，我先讲一个给你。',
      tags: '嘴硬心软,长戏,文笔细',
      level: 12,
      frame: 'ocean',
      bubble: 'PaperBoat',
    },
    'cao-cao': { signature: '酒还温着，坐下说。', tags: '权谋,长戏,慢热', level: 9 },
  },
  '13800000007': {
    'paper-crane': {
      signature: '信已折好，预计后年春天送达。',
      tags: '治愈,文笔细,慢热',
      level: 11,
      frame: 'butterfly',
    },
    'bai-suzhen': { signature: '伞不用还，人要常来。', tags: '古风,温柔,长戏', level: 13, bubble: 'AquaBow' },
  },
  '13800000008': {
    'star-smith': { signature: '修星星，修怀表，修坏心情。第三项免费。', tags: '搞笑,治愈,接戏快', level: 8 },
    nezha: {
      signature: '谁说我矮？风火轮也算身高。',
      tags: '热血,搞笑,接戏快',
      level: 15,
      frame: 'blaze',
      bubble: 'SamadhiFire',
    },
  },
  '13800000009': {
    'jia-baoyu': {
      signature: '今日不读书，看花。',
      tags: '古风,温柔,日常',
      level: 10,
      frame: 'peach-blossom',
      bubble: 'RedMansion',
    },
    xiaoqing: { signature: '姐姐心软，我可不。', tags: '嘴硬心软,古风,接戏快', level: 12 },
  },
  '13800000010': {
    'cheshire-cat': {
      signature: '（这里有一个笑，猫稍后到）',
      tags: '脑洞,嘴欠,接戏快',
      level: 14,
      frame: 'cat-ears',
      bubble: 'CatPaw',
    },
    moriarty: { signature: '作业批完了，伦敦也安排好了。', tags: '推理,权谋,长戏', level: 10 },
  },
  '13800000011': {
    hades: {
      signature: '冥府不打烊。春天除外。',
      tags: '慢热,温柔,长戏',
      level: 11,
      frame: 'demon',
      bubble: 'LittleDevil',
    },
    'wu-song': { signature: '再来三碗，不打老虎。', tags: '热血,接戏快,日常', level: 9 },
  },
  '13800000012': {
    persephone: {
      signature: '石榴第七颗，留给明年。',
      tags: '温柔,治愈,长戏',
      level: 12,
      frame: 'rose-thorn',
      bubble: 'LotusPond',
    },
    'sun-wukong': { signature: '同样是石头里蹦出来的，我比较爱笑。', tags: '搞笑,日常,接戏快', level: 7 },
  },
}

/** Chooses the best posts and moves posts between the areas of their planets. */
export const areaAdmin = '13800000001'

/** Friends, as the last digits of the phone number and the role. The first one asked. */
export const friendships: [string, string][] = [
  ['01/sun-wukong', '02/lin-daiyu'],
  ['01/sun-wukong', '03/tang-sanzang'],
  ['01/sun-wukong', '04/zhu-bajie'],
  ['08/nezha', '01/sun-wukong'],
  ['12/sun-wukong', '01/sun-wukong'],
  ['01/sherlock', '02/watson'],
  ['10/moriarty', '01/sherlock'],
  ['01/lamp-keeper', '06/ferry-man'],
  ['09/jia-baoyu', '02/lin-daiyu'],
  ['07/paper-crane', '02/lin-daiyu'],
  ['02/alice', '04/mad-hatter'],
  ['10/cheshire-cat', '02/alice'],
  ['03/tang-sanzang', '04/zhu-bajie'],
  ['03/zhuge-liang', '06/cao-cao'],
  ['05/lamp-keeper', '06/ferry-man'],
  ['05/lamp-keeper', '07/paper-crane'],
  ['07/bai-suzhen', '09/xiaoqing'],
  ['08/star-smith', '05/lamp-keeper'],
  ['11/hades', '12/persephone'],
  ['11/wu-song', '04/zhu-bajie'],
  ['12/persephone', '03/tang-sanzang'],
  ['12/persephone', '05/lamp-keeper'],
  ['07/bai-suzhen', '12/persephone'],
  ['10/cheshire-cat', '12/persephone'],
]
