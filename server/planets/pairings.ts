/*
 * Holds the list of pairings and ranks them by heat, which is summed from the posts that carry
 * their topics. Nothing is stored: each ranking queries the database once per pairing, so a new
 * like or reply shows in the next one.
 */
import type { HotPairing } from '@/api/records/explore'
import type { Database } from '../database'

/**
 * `topicsOf` accepts the id and the name alike, so neither may occur in another pairing.
 */
interface Pairing {
  id: string
  cpName: string
  /** One of the moments. */
  picture: string
  /**
   * Goes out unchanged both as plain text and as HTML, so it has to read the same in either.
   */
  words: string
  /** What posts about the two carry. */
  topics: string[]
}

/** The operators name them; how much is written about each counts by itself. */
const pairings: Pairing[] = [
  {
    id: 'bai-xu',
    cpName: '许仙白素贞',
    picture: 'umbrella-pair',
    words: '借伞的人还没还伞，一借就是一千年。写下断桥上那场雨，或者雨停之后的晚饭。',
    topics: ['断桥雨', '借伞登记处', '保和堂夜诊', '千年', '伞', '保和堂'],
  },
  {
    id: 'liang-zhu',
    cpName: '梁山伯祝英台',
    picture: 'geese',
    words: '她说了十八里，他听懂了一里半。',
    topics: ['他是真听不懂', '听不懂', '十八里相送挑战', '化蝶以后', '上学日记'],
  },
  {
    id: 'baker-street',
    cpName: '福尔摩斯华生',
    picture: 'foggy-window',
    words: '一个负责推理，一个负责把推理写得像个故事。',
    topics: ['今日无案', '没有发表的案子', '请坐，委托人', '军医的箱子', '论无聊'],
  },
  {
    id: 'bao-dai',
    cpName: '宝玉黛玉',
    picture: 'read-flower',
    words: '这个妹妹，大家都曾见过的。',
    topics: ['葬花之后', '今日不读书', '荷叶听雨', '诗社签到', '药罐子'],
  },
  {
    id: 'romeo-juliet',
    cpName: '罗密欧朱丽叶',
    picture: 'balcony',
    words: '墙不高，阳台也不远，就是两家的长辈有点吵。',
    topics: ['阳台', '墙不高', '又是墙', '回信', '名字', '学会了走门'],
  },
  {
    id: 'monkey-pig',
    cpName: '悟空八戒',
    picture: 'peach-thief',
    words: '嘴上喊呆子，馒头分一半。',
    topics: ['检讨书', '真假', '全家福', '高老庄', '筋斗云教学'],
  },
]

/**
 * The points told here are those that `heatOf` counts with; change both together.
 */
export const RULES =
  '<p>热度按带有CP话题的帖子计算：每个赞记1点，每条评论记2点，每篇帖子记5点。</p><p>私密帖子不计入热度。</p>'

/** The topics of a pairing, by its id or name. */
export const topicsOf = (named: string) =>
  pairings.find(({ id, cpName }) => named && [id, cpName].includes(named))?.topics ?? []

/**
 * A public post with 3 likes and 2 replies gives 5 + 3 + 2 * 2 = 12. The `in` test counts a post
 * once even if it carries several of the topics, where a join would add it for each. Without posts
 * the sum is null, which becomes 0.
 */
const heatOf = (database: Database, topics: string[]) =>
  database.one<{ heat: number }>(
    `select ifnull(sum(5 + likeCount + 2 * replyCount), 0) as heat from posts
     where not isPrivate and id in (select postId from postTopics where topic in (select value from json_each(?)))`,
    JSON.stringify(topics),
  )!.heat

/** The most written about first. */
export const hotPairings = (database: Database): HotPairing[] =>
  pairings
    .map(({ id, cpName, picture, words, topics }) => ({
      id,
      cpName,
      cpImage: `/content/moments/${picture}.webp`,
      totalHeat: heatOf(database, topics),
      guideDescription: words,
      guideDescriptionHtml: words,
      topicList: topics.map(topicName => ({ topicName })),
    }))
    .sort((one, other) => other.totalHeat - one.totalHeat)
