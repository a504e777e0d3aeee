/*
 * Holds the goods a role can wear or put up at home as plain tables and turns them into store
 * items. Each offer table maps a key to a tuple of name, description, quality and an optional
 * offer. `outfits` takes an item type with one such table and works out price, currency and time
 * on sale from quality and offer, so no entry carries its own price. stock.ts calls it for each
 * table and builds record ids from the keys, so a renamed key becomes a second item beside the old
 * one.
 */
import { DAY } from '@/base/durations'
import { CurrencyType, ItemQuality, ItemType } from '@/base/enums'

/**
 * Taken apart once so that the qualities can stand as bare words in the tuples and as computed
 * keys in the price tables.
 */
const { COMMON, UNCOMMON, RARE, EPIC, LEGENDARY } = ItemQuality

/**
 * An entry without an offer gets an empty one in `outfits`. `formerly` is only passed on as
 * `formerValue` and leaves the price alone: the `demon` frame, which is RARE, says 228 and sells
 * for 188.
 */
interface Offer {
  /** What it has cost before. */
  formerly?: number
  /** How long it lasts once it is bound to a role. */
  days?: number
  /** The store has only just taken it in. */
  isNew?: true
}
/**
 * The tables are checked against this with `satisfies`, which keeps their exact keys known to the
 * compiler. Name and description are both strings, so swapping them raises no type error.
 */
type Outfit = [name: string, descr: string, rarity: number, offer?: Offer]

/** Frames around an avatar, by the names of their pictures. */
export const frames = {
  'peach-blossom': ['桃花流水', '春天先到你这儿，再去别处。', UNCOMMON],
  'auspicious-cloud': ['祥云瑞气', '出门踩着云，回家也踩着。', COMMON],
  'night-sky': ['星月夜', '失眠的人，头顶总有一片好天。', UNCOMMON],
  'bamboo-shade': ['竹影清风', '风过时，先响的是竹子。', COMMON],
  'cat-ears': ['喵喵耳朵', '装作没听见，其实都听见了。', UNCOMMON, { isNew: true }],
  bunny: ['月兔', '药捣到一半，溜出来见你。', UNCOMMON],
  royal: ['王座', '坐上去的人，话都变少了。', RARE],
  angel: ['天使之翼', '掉下的羽毛，请还给主人。', RARE],
  demon: ['小恶魔', '坏事只做一点点。', RARE, { formerly: 228 }],
  antler: ['林中鹿', '别出声，它正看着你。', COMMON],
  snowfall: ['初雪', '下雪那天说的话，都算数。', RARE],
  blaze: ['三昧真火', '水浇不灭，激将法可以。', EPIC],
  ocean: ['海上明月', '潮水替你把话带到。', UNCOMMON],
  starlight: ['星轨', '曝光四小时，等一个你。', EPIC],
  'rose-thorn': ['荆棘玫瑰', '好看，且不好惹。', RARE],
  gears: ['蒸汽时代', '上好发条，准点出发。', UNCOMMON],
  cyber: ['霓虹夜行', '雨夜，霓虹，别回头。', RARE],
  scholar: ['书香门第', '墨还没干，先别翻页。', COMMON],
  melody: ['弦上月光', '最后一个音，留给你来落。', UNCOMMON],
  'lantern-fair': ['灯会', '猜中灯谜的人，可以牵手。', RARE, { isNew: true }],
  'tea-party': ['疯狂茶会', '永远是六点，永远在喝茶。', UNCOMMON],
  detective: ['雾都谜案', '凶手就在群聊里。', UNCOMMON],
  laurel: ['桂冠', '赢的时候，记得笑一笑。', EPIC],
  theatre: ['面具之夜', '摘下面具以前，先摘手套。', RARE],
  candy: ['糖果梦', '蛀牙也值得。', COMMON, { days: 30 }],
  halloween: ['万圣夜', '不给糖，就给戏。', COMMON, { days: 30 }],
  yuletide: ['圣诞树下', '拆之前，先许愿。', COMMON, { days: 30 }],
  panda: ['竹林滚滚', '今天的计划：再滚一圈。', UNCOMMON],
  butterfly: ['化蝶', '飞出来的那天，没有人哭。', EPIC],
  guardian: ['守护者', '你往前走，我看着后面。', LEGENDARY],
} satisfies Record<string, Outfit>

/** Chat bubbles, by the names of their skins. */
export const bubbles = {
  AquaBow: ['水色蝴蝶结', '把每句话都系好再送出去。', UNCOMMON],
  Official: ['云栖之星', '岛上的星星，借你说晚安。', COMMON],
  ONEYEAR_ANNIVERSARY1: ['周年庆典', '第一年的蜡烛，还亮着。', EPIC],
  PeachLetter: ['桃花笺', '字写小一点，能多写几句。', COMMON],
  CloudRest: ['云栖', '说完就躺下，像云一样。', COMMON],
  NightFirefly: ['夜里的萤火', '话很轻，灯很亮。', UNCOMMON],
  InkBamboo: ['墨竹', '留白处，是没说出口的。', COMMON],
  RedMansion: ['红楼', '满纸荒唐言，一把辛酸泪。', RARE],
  CatPaw: ['猫爪', '已读，并踩了一脚。', UNCOMMON, { isNew: true }],
  MoonRabbit: ['月兔捣药', '咚，咚，咚，在想你。', UNCOMMON],
  SesameTeddy: ['抱抱熊', '每句话都自带一个抱抱。', UNCOMMON],
  PandaNap: ['熊猫打盹', '回得慢，是因为刚睡醒。', COMMON],
  FrogRain: ['蛙声一片', '下雨了，话也多了。', COMMON],
  ChickYolk: ['小鸡蛋黄', '叽叽喳喳，说个没完。', COMMON],
  SeaBreeze: ['海风', '带一点咸，带一点远方。', COMMON],
  FirstSnow: ['初雪', '趁雪没化，把话说完。', UNCOMMON],
  SamadhiFire: ['三昧真火', '说话带火，小心烫手。', RARE],
  RoseThorn: ['荆棘玫瑰', '夸你的时候也带刺。', RARE, { formerly: 188 }],
  Gearwork: ['蒸汽齿轮', '每个字都严丝合缝。', UNCOMMON],
  NeonLine: ['霓虹线', '深夜频道，正在播出。', UNCOMMON],
  Starlane: ['星轨', '这句话，绕了银河一圈才到。', RARE],
  ScholarPaper: ['宣纸', '慢慢说，墨会洇开。', COMMON],
  TeaParty: ['疯狂茶会', '没道理的话，配没道理的茶。', UNCOMMON],
  CardSuit: ['红心王牌', '最后一张牌，我只给你看。', UNCOMMON],
  FoggyStreet: ['雾都', '话里有话，雾里有人。', UNCOMMON],
  LaurelGold: ['金月桂', '说一句，赢一句。', RARE],
  MaskNight: ['面具之夜', '今晚的话，明早不认。', RARE],
  CandyShop: ['糖果铺', '甜言蜜语，按斤称。', COMMON, { days: 30 }],
  PumpkinNight: ['南瓜夜', '灯一亮，鬼话就多。', COMMON, { days: 30 }],
  PineBell: ['松与铃', '叮当一声，祝你平安。', COMMON, { days: 30 }],
  ButterflyLove: ['化蝶', '说不出口的，让它飞过去。', RARE],
  Swordsman: ['剑客行', '话不多，句句出鞘。', UNCOMMON],
  ShieldWall: ['守护者', '有我在，你慢慢说。', RARE],
  PeachBanquet: ['蟠桃会', '吃人家桃子，嘴软。', UNCOMMON],
  Melody: ['琴声', '念出来，是有调子的。', UNCOMMON],
  LoveLetter: ['情书', '每一句都贴好了邮票。', UNCOMMON, { isNew: true }],
  LampFair: ['灯会', '灯火阑珊处，有人打字。', UNCOMMON],
  MountainPass: ['取经路', '第八十一难，是等你回复。', UNCOMMON],
  GhostTale: ['兰若夜话', '熄灯以后，再往下讲。', RARE],
  WolfCurtain: ['幕间', '下一幕开始前，先说句悄悄话。', UNCOMMON],
  GreenField: ['麦田', '风一吹，话就熟了。', COMMON],
  LotusPond: ['荷塘', '荷叶下面，凉快地说。', COMMON],
  DaisyMilk: ['雏菊牛奶', '早安，先喝一口。', COMMON],
  GiftBox: ['小礼盒', '拆开看，是一句话。', COMMON],
  PaperBoat: ['纸船', '顺水漂到你那边。', COMMON],
  LuckyKnot: ['中国结', '祝福打了个死结，跑不掉。', COMMON],
  CrownJewel: ['王冠', '朕知道了。', EPIC],
  AngelWing: ['天使', '每句话都往上飘。', RARE],
  LittleDevil: ['小恶魔', '话说一半，急死你。', RARE],
  Whale: ['深海鲸歌', '五十二赫兹，你收到了。', EPIC, { isNew: true }],
  ForestDeer: ['林深见鹿', '走到深处，才遇见这一句。', UNCOMMON],
  HoneyHeart: ['蜂蜜', '黏，而且甜。', COMMON],
} satisfies Record<string, Outfit>

/** Themes of a role's home, by their codes. */
export const homeThemes = {
  'daylight-ice': ['冰雪', '推门进来，先抖一抖雪。', COMMON],
  daylight: ['月下星尘', '月光够亮，不用开灯。', COMMON, { days: 30 }],
  overlay: ['银河微光', '银河从客厅流过去。', UNCOMMON],
  banner: ['星云漫游', '地址：第三旋臂，左转。', UNCOMMON],
  'daylight-cyber': ['赛博科技', '欢迎回家，权限已确认。', RARE],
  'daylight-flower': ['梦幻花海', '花开着，门也开着。', RARE, { isNew: true }],
  'daylight-rose': ['哥特风玫瑰', '访客请在日落之后敲门。', RARE, { formerly: 328 }],
  glass: ['星海回响', '喊一声，星星会答应。', EPIC],
  spotlight: ['紫夜流光', '灯光就位，主角是你。', EPIC],
} satisfies Record<string, Outfit>

/** What plays when somebody comes to a home, by its animation. */
export const homeWelcomes = {
  bubble: ['泡泡雨', '有人来，就下一场泡泡。', COMMON, { days: 30 }],
  plants: ['草木生', '脚步到哪儿，花开到哪儿。', UNCOMMON],
  cat: ['猫来了', '它只是路过，顺便喜欢你。', RARE, { isNew: true }],
  magpie: ['喜鹊报喜', '今日有客，来的是你。', EPIC],
} satisfies Record<string, Outfit>

/** In 云栖币, by quality; the best cost 星钻. What lasts for some days costs a third less. */
const prices: Record<number, Record<number, number>> = {
  [ItemType.AVATAR_FRAME]: { [COMMON]: 88, [UNCOMMON]: 128, [RARE]: 188 },
  [ItemType.CHAT_BUBBLE]: { [COMMON]: 68, [UNCOMMON]: 98, [RARE]: 158 },
  [ItemType.HOME_THEME]: { [COMMON]: 88, [UNCOMMON]: 188, [RARE]: 288 },
  [ItemType.HOME_WELCOME]: { [COMMON]: 68, [UNCOMMON]: 128, [RARE]: 188 },
}
/**
 * The same for whichever type: an EPIC frame and an EPIC theme both cost 66. A quality in use has
 * to stand either here or in the row of its type in `prices`, or the item ends up without a value.
 */
const starPrices: Record<number, number> = { [EPIC]: 66, [LEGENDARY]: 131 }

/** What the store sells of a type, by the names above. */
export const outfits = (type: number, offered: Record<string, Outfit>) =>
  Object.entries(offered).map(([key, [name, descr, rarity, { formerly, days, isNew } = {}]]) => {
    // Undefined for EPIC and LEGENDARY, which `prices` leaves out; the lines below take that as
    // the sign for the other currency. The type itself must have a row, since indexing into a
    // missing one throws.
    const lasting = prices[type]![rarity]
    // Rounded down to whole coins: a COMMON frame for 30 days costs 88 * 2 / 3 = 58.67, so 58, and
    // a COMMON bubble 45 instead of 68. A missing price stays missing, so `days` would not make an
    // EPIC entry cheaper.
    const price = lasting && (days ? Math.floor((lasting * 2) / 3) : lasting)
    // `price` decides currency and value together: without one, an EPIC entry gets STAR and 66.
    // `soldSince` is counted back from the moment of the call, so it differs at each start;
    // stock.ts uses it only when it first inserts the item.
    return {
      key,
      item: {
        type,
        name,
        descr,
        rarity,
        days: days ?? null,
        formerValue: formerly ?? null,
        currencyType: price ? CurrencyType.QIB : CurrencyType.STAR,
        currencyValue: price ?? starPrices[rarity]!,
        soldSince: isNew ? Date.now() - DAY : 0,
      },
    }
  })
