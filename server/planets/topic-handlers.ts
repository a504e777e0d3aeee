/*
 * Answers what the app asks about topics: those of one planet, a search by keyword, the ranking of
 * hot ones with their badges, and what the activities say. Topics in use are counted by one query
 * helper over the posts that are not private, and its callers add their own filter, grouping,
 * order and limit. Proposed topics live in a table of their own and are merged only into the list
 * of their planet. Proposing one is the only thing here that writes.
 */
import { exploreRows } from '@/api/operations/explore'
import { planetRows } from '@/api/operations/planets'
import { postRows } from '@/api/operations/posts'
import type { ActivityLink, HotTopicCategory } from '@/api/records/explore'
import type { Topic } from '@/api/records/planet'
import { WEEK } from '@/base/durations'
import { flag, pageOf, pageRange, text, topicsIn } from '../arguments'
import type { Database, SqlValue } from '../database'
import { answer, Refusal } from '../handler'
import { OF_CATEGORY, planet } from './planets'

const LONGEST = 30
/** Of the categories of hot topics: all of them. */
const ALL = { id: '0', categoryName: '全部' }
/**
 * Measured from the oldest post that is counted for a topic, not from its latest.
 */
const NEW_FOR = WEEK
/** Where many have just begun, only the newest are news. */
const MOST_NEW = 3
/** As they are drawn, with the codes that the app knows them by. */
const BADGES = [
  ['top', 6],
  ['hot', 1],
  ['activity', 3],
  ['new', 5],
] as const
const TOPICS = 1
/**
 * Bounds the ranking of hot topics as well, so paging through it ends after 100 entries.
 */
const MOST = 100

interface UsedTopic extends Topic {
  /** The roles that have written about it. */
  writers: number
  /**
   * When the oldest of the counted posts was written. Private posts are not counted, so hiding the
   * first one can make a topic look younger.
   */
  since: number
}

/** Topics of the posts that everybody may see, the most used first. `rest` never comes from outside. */
const topics = (database: Database, rest: string, ...values: SqlValue[]) =>
  database.all<UsedTopic>(
    `select topic as id, topic, count(*) as postCount, count(distinct userRoleId) as writers, min(createdAt) as since from postTopics join posts on posts.id = postId
     where not isPrivate and ${rest}`,
    ...values,
  )

/**
 * An empty keyword answers nothing without a query, since instr finds an empty string in every
 * topic. The keyword is bound twice, to filter and to put the exact match first: for "ab", a topic
 * "ab" with 1 post stands before "abc" with 50. The topic itself as last sort key gives ties a
 * fixed order, which paging by offset needs.
 */
const matching = (database: Database, keyword: string, limit: number, offset = 0) =>
  keyword
    ? topics(
        database,
        `instr(topic, ?) group by topic order by topic = ? desc, postCount desc, topic limit ? offset ?`,
        keyword,
        keyword,
        limit,
        offset,
      )
    : []

export const planetTopics = answer(planetRows, {
  queryPlantTopicList({ planetId }, { database }) {
    const used = topics(
      database,
      `planetId = ? group by topic order by postCount desc, max(createdAt) desc limit ${MOST}`,
      text(planetId),
    )
    const proposed = database.all<{ topic: string }>(
      'select topic from planetTopics where planetId = ? order by createdAt desc',
      text(planetId),
    )
    // A proposal that has been taken up is already among the used ones, with its real count, and
    // must not appear twice.
    const unused = proposed.filter(({ topic }) => !used.some(other => other.topic === topic))
    // Proposals only fill what room is left: after 98 used topics the 2 newest unused ones fit,
    // after 100 none does.
    return { dataList: [...used, ...unused.map(({ topic }) => ({ id: topic, topic, postCount: 0 }))].slice(0, MOST) }
  },

  queryAllPlantTopicList: ({ keyword }, { database }) => ({
    dataList: matching(database, text(keyword, LONGEST), MOST),
  }),

  addPlantTopic({ planetId, topic }, { database, account }) {
    const [name] = topicsIn([topic])
    if (!name || account.isVisit) throw new Refusal('请输入话题')
    if (!planet(database, text(planetId))) throw new Refusal('该星球不存在')
    database.run('insert or ignore into planetTopics values (?, ?, ?)', text(planetId), name, Date.now())
    // Counts the posts of all planets, unlike the list of one planet above. A topic without
    // visible posts yields no row and is answered with a count of 0.
    const known = topics(database, 'topic = ? group by topic', name)[0]
    return known ?? { id: name, topic: name, postCount: 0 }
  },

  queryActivityHeadBg: ({ topic }, { database }) =>
    database.one<{ imgUrl: string }>("select imgUrl from activities where topic = ? and imgUrl != ''", text(topic)) ??
    null,
})

export const hotTopics = answer(exploreRows, {
  getHotTopicCategoryList: (_, { database }) => [
    ALL,
    ...database.all<HotTopicCategory>(
      'select id, name as categoryName from categories where level = 1 order by position',
    ),
  ],

  getHotTopicList({ categoryId, ...args }, { database }) {
    const category = text(categoryId) || ALL.id
    // The category is bound twice, once for the comparison with the id of ALL and once for the
    // placeholder within OF_CATEGORY.
    const hot = topics(
      database,
      `(? = '${ALL.id}' or planetId in (select id from planets where ${OF_CATEGORY}))
       group by topic order by postCount desc, max(createdAt) desc limit ${MOST}`,
      category,
      category,
    )
    // The filter makes a new array, so sorting it leaves the ranking in place. Its entries are
    // still the same objects, by which they are recognised below.
    const newest = hot
      .filter(({ since }) => since > Date.now() - NEW_FOR)
      .sort((one, other) => other.since - one.since)
      .slice(0, MOST_NEW)
    const inActivities = new Set(database.all<Topic>('select topic from activities').map(({ topic }) => topic))
    return pageOf(
      hot.map((entry, index) => {
        // Badges go by the place in the whole ranking, before the page is cut out, so the first
        // entry of a second page is not marked as top.
        const { topic, postCount } = entry
        const deserved = {
          top: index === 0,
          hot: index === 1 || index === 2,
          activity: inActivities.has(topic),
          new: newest.includes(entry),
        }
        // The most used topic, if it belongs to an activity and is not new, gets [6, 3].
        const types = BADGES.filter(([badge]) => deserved[badge]).map(([, type]) => type)
        return { topicName: topic, afterTopicName: topic, types, postCount }
      }),
      args,
    )
  },

  getActivityLinks: (args, { database }) =>
    pageOf(
      database.all<ActivityLink>(
        `select title, linkUrl as link, content from activities where linkUrl != '' and startTime <= ? order by startTime desc`,
        Date.now(),
      ),
      args,
    ),

  /** What the activity asks for that the topic belongs to. */
  getHotTopicDetail({ topicName }, { database }) {
    const { content = '' } =
      database.one<{ content: string }>(
        "select content from activities where topic = ? and topic != ''",
        text(topicName),
      ) ?? {}
    return { guideEnabled: flag(Boolean(content)), guideDescription: content, guideDescriptionHtml: content }
  },
})

export const topicSearch = answer(postRows, {
  suggestTopic(args, { database }) {
    const { pageSize, offset } = pageRange(args)
    return matching(database, text(args.keyword, LONGEST), pageSize, offset).map(({ topic }) => ({ topic }))
  },

  searchPost(args, { database }) {
    const { pageSize, offset } = pageRange(args)
    // One more than the page holds is asked for, only to learn whether another page follows. The
    // extra one is cut off below.
    const found = matching(database, text(args.keyword, LONGEST), pageSize + 1, offset)
    const dataList = found.slice(0, pageSize).map(({ topic, writers }) => ({ name: topic, count: writers }))
    return [{ type: TOPICS, items: { dataList, hasMore: found.length > pageSize } }]
  },
})
