/*
 * Serves posts to the app: feeds by planet, by role and by circle of friends, single posts with
 * their likes and gifts, and the giving and taking back of likes. A feed request is turned into
 * SQL conditions and an order, which go to the shared feed function together with the rule of what
 * everybody may see. Single posts are first fetched through checks that throw, so nothing is noted
 * or counted for a post that was refused.
 */
import { postRows } from '@/api/operations/posts'
import { text, whole } from '../arguments'
import { answer, type Call } from '../handler'
import { topicsOf } from '../planets/pairings'
import { DRAMA } from '../planets/planets'
import { likers, noteViews, postToAnswer, postToRead, viewerOf } from './detail'
import { feed, type FeedOrder } from './feeds'
import { postGivers } from './post-gifts'
import { forEverybody, type Condition } from './visible'
import { count, countBetween } from '../tasks/progress'

/** The planet id that stands for all planets, and the area that holds the best posts of a planet. */
const UNIVERSE = 'wlyz'
const BEST = -1

/** A map: what it answers stands in the query, and an object would answer to "constructor" too. */
const orders = new Map<string, FeedOrder>([
  ['reply', 'repliedAt'],
  ['heat', 'heat'],
])
/**
 * The order is written into the SQL text of the feed, so only the values of this map or the
 * default may get there, never what was asked.
 */
const orderOf = (sortType: unknown) => orders.get(text(sortType)) ?? 'createdAt'
/** The recommended posts of a topic, by `cpTopicListType`. */
const RECOMMENDED = 2

const followed = 'select toUserRoleId from follows where fromUserRoleId = ?'
/**
 * A friendship that ended keeps its row, hence the test of endedAt.
 */
const friends = 'select friendRoleId from friends where userRoleId = ? and endedAt is null'
const FRIENDS = 3
const SPECIAL_FRIENDS = 4
/** Whose posts a role follows, by `relationType`. */
const relations: Record<number, string[]> = {
  1: [followed, friends],
  2: [followed],
  [FRIENDS]: [friends],
  [SPECIAL_FRIENDS]: [`${friends} and isFollow`],
}

/**
 * Each select in a relation has exactly one placeholder, and the viewer is bound once for each:
 * relation 1 joins two selects and binds it twice, relation 2 once. A select added to the table
 * must keep to that. Numbers without an entry count as 1.
 */
function byKnown(viewer: string, relationType: unknown): Condition {
  const authors = relations[whole(relationType)] ?? relations[1]!
  return [`posts.userRoleId in (${authors.join(' union ')})`, ...authors.map(() => viewer)]
}

/** The tabs of the feed of all planets, by `universeType`: recommended (0), new (5), scenes, the best, whom one follows. */
function universeTab(viewer: string, { universeType, relationType }: FeedArguments): [Condition, FeedOrder] {
  const tab = whole(universeType)
  if (tab === 1) return [['isGood'], 'createdAt']
  if (tab === 3) return [['type = ?', DRAMA], 'heat']
  if (tab === 4) return [byKnown(viewer, relationType), 'createdAt']
  // Tabs without a case of their own show all posts, by heat unless it is the tab of new ones. The
  // condition '1' is simply true.
  return [['1'], tab === 5 ? 'createdAt' : 'heat']
}

/** `topicType` of posts about a pairing, whose name is the topic then. */
const PAIRING = 2

function planetTab({ planetId, type, topic, topicType }: FeedArguments): Condition[] {
  const area = whole(type)
  const topics = whole(topicType) === PAIRING ? topicsOf(text(topic)) : [text(topic)]
  // The three conditions hold together, and '1' stands where nothing was asked. Area 0 becomes "0
  // in (0, type)", true for every post, while area 2 becomes "2 in (0, type)", true for posts of
  // type 2 alone.
  return [
    text(planetId) ? ['planetId = ?', text(planetId)] : ['1'],
    area === BEST ? ['isGood'] : ['? in (0, type)', area],
    text(topic)
      ? [
          'id in (select postId from postTopics where topic in (select value from json_each(?)))',
          JSON.stringify(topics),
        ]
      : ['1'],
  ]
}

/**
 * Values arrive unchecked, so each is read through text or whole before use.
 */
type FeedArguments = {
  [
    Key in
      | 'cpTopicListType'
      | 'planetId'
      | 'type'
      | 'topic'
      | 'topicType'
      | 'sortType'
      | 'lastSortKey'
      | 'universeType'
      | 'relationType'
  ]?: unknown
}

function planetHome(args: FeedArguments, call: Call) {
  const viewer = viewerOf(call)
  const place = { viewer, lastSortKey: args.lastSortKey }
  const order = whole(args.cpTopicListType) === RECOMMENDED ? 'heat' : orderOf(args.sortType)
  if (text(args.planetId) === UNIVERSE) {
    // An order of createdAt also means that none was asked for, and the tab then decides: tab 0
    // goes by heat, but with a sortType of "reply" by repliedAt.
    const [condition, usual] = universeTab(viewer, args)
    return feed(
      call.database,
      { ...place, order: order === 'createdAt' ? usual : order },
      forEverybody(viewer),
      condition,
    )
  }
  // Notices are put on top only where neither an area nor a topic narrows the planet. Otherwise
  // they stay among the other posts, in their usual place.
  const first = whole(args.type) || text(args.topic) ? undefined : 'isNotice'
  return feed(call.database, { ...place, order, first }, forEverybody(viewer), ...planetTab(args))
}

export const posts = answer(postRows, {
  queryPostList: planetHome,
  queryShadowUniverseList: planetHome,

  querySmallRoleList({ roleId, lastSortKey, sortType }, call) {
    const viewer = viewerOf(call)
    if (viewer) count(call, viewer, 'viewNamesakes', '')
    return feed(call.database, { viewer, order: orderOf(sortType), lastSortKey }, forEverybody(viewer), [
      'posts.userRoleId in (select id from userRoles where roleId = ?)',
      text(roleId),
    ])
  },

  // Leaves out those whom the viewer merely follows. A nonzero isFollow narrows the friends
  // further, to those marked as special.
  queryPostListFriendCircle({ isFollow, lastSortKey }, call) {
    const viewer = viewerOf(call)
    return feed(
      call.database,
      { viewer, order: 'createdAt', lastSortKey },
      forEverybody(viewer),
      byKnown(viewer, whole(isFollow) ? SPECIAL_FRIENDS : FRIENDS),
    )
  },

  // Reading by this older call leaves no trace in the history and counts for no task, unlike V2.
  queryPostDetail: ({ id }, call) => postToRead(call, id),
  queryPostDetailV2({ postId }, call) {
    const postDetail = postToRead(call, postId)
    const viewer = viewerOf(call)
    if (viewer) {
      noteViews(call.database, viewer, [postDetail.id])
      count(call, viewer, 'viewPost', postDetail.id)
      // Such a post counts twice, as any post and as a scene.
      if (postDetail.type === DRAMA) count(call, viewer, 'viewDrama', postDetail.id)
    }
    return {
      postDetail,
      likeList: likers(call.database, postDetail.id, { pageSize: 5 }),
      postGiftRank: postGivers(call.database, postDetail.id, viewer, 1),
    }
  },
  // The post is read only for its checks: who may not see it gets a refusal instead of its likes.
  queryLikeList: ({ postId, pageNum, pageSize }, call) =>
    likers(call.database, postToRead(call, postId).id, { pageNum, pageSize }),
  queryGiftList: ({ postId, pageNum }, call) =>
    postGivers(call.database, postToRead(call, postId).id, viewerOf(call), pageNum),

  thumbupPost({ postId }, call) {
    const post = postToAnswer(call, postId, '点赞')
    call.database.run('insert or ignore into postLikes values (?, ?, ?)', post.id, call.roleId, Date.now())
    countBetween(call, call.roleId, post.userRoleId, 'like', post.id)
    // The liker is part of the key, because one post can be liked by many: likes of p1 by a and b
    // are told apart as "p1 a" and "p1 b". For the liker above, the post alone is enough.
    countBetween(call, post.userRoleId, call.roleId, 'liked', `${post.id} ${call.roleId}`)
  },
  // No check of the post here, so a like can be taken back even after its author has hidden the
  // post. The role in the condition limits it to the caller's own like.
  unthumbPost: ({ postId }, { database, roleId }) =>
    void database.run('delete from postLikes where postId = ? and userRoleId = ?', text(postId), roleId),
})
