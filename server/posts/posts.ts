/*
 * Turns stored posts into the records that a viewing role receives. `posts` runs one select, in
 * which the caller's `rest` picks and orders the rows and subqueries add what depends on the
 * viewer. It then gathers authors, relations, planets, collections and best comments for the whole
 * list at once, and puts each record together from those maps. The result keeps the order of the
 * rows.
 */
import type { Post } from '@/api/records/post'
import { flag } from '../arguments'
import { collectionFaces } from '../collections/collections'
import type { Database, SqlValue } from '../database'
import { dateText } from '../date-text'
import { planetFaces, postTypes } from '../planets/planets'
import { userRoleRecordsById } from '../roles/user-roles'
import { bestReplies, keptReplies } from './replies'

/**
 * A post as stored. `imgs` and `atUserRoleIdList` hold JSON arrays as text, and the times are
 * numbers that become text only in `posts`.
 */
export interface PostRow {
  id: string
  userRoleId: string
  planetId: string
  type: number
  content: string
  imgs: string
  video: string
  videoImg: string
  duration: number
  atUserRoleIdList: string
  canCopy: 0 | 1
  isPrivate: 0 | 1
  isApplyGood: 0 | 1
  isSyncMy: 0 | 1
  isGood: 0 | 1
  pinnedAt: number | null
  isNotice: 0 | 1
  postListId: string | null
  listPlace: number
  createdAt: number
  editedAt: number | null
  repliedAt: number
  heat: number
  likeCount: number
  replyCount: number
}

/**
 * What the select adds to the stored columns. Both topic columns are JSON text too, and are parsed
 * when the record is built.
 */
interface ShownRow extends PostRow {
  topics: string
  activityTopics: string
  sendGiftUserNum: number
  isLike: 0 | 1
  userRecommendGood: 0 | 1
}

/** How a role and its account stand to authors. */
function relations(database: Database, viewer: string, authorIds: string[]) {
  // `json_each` gives a row for each author asked about, so one without any tie to the viewer
  // still gets zeros and empty texts. An ended friendship counts as none. `followStatus` concerns
  // the viewing role, `followers` the whole account: if roles A and B share an account and only B
  // follows the author, A sees status 0 and B's name in the list.
  const rows = database.all<{
    id: string
    followStatus: 0 | 1
    fansStatus: 0 | 1
    specialFollowStatus: 0 | 1
    remark: string
    followers: string
  }>(
    `select value as id,
       exists (select 1 from follows where fromUserRoleId = ?1 and toUserRoleId = value) as followStatus,
       exists (select 1 from follows where fromUserRoleId = value and toUserRoleId = ?1) as fansStatus,
       ifnull(friends.isFollow, 0) as specialFollowStatus, ifnull(remark, '') as remark,
       (select json_group_array(json_object('roleName', name)) from follows
          join userRoles on userRoles.id = fromUserRoleId join roles on roles.id = roleId
          where toUserRoleId = value and userId = (select userId from userRoles where id = ?1)) as followers
     from json_each(?2)
     left join friends on friends.userRoleId = ?1 and friendRoleId = value and endedAt is null`,
    viewer,
    JSON.stringify(authorIds),
  )
  // `states` is kept apart because it is spread whole into the post; `followers` is still JSON
  // text here.
  return new Map(rows.map(({ id, followers, remark, ...states }) => [id, { states, followers, remark }]))
}

/** Posts as a role sees them. `rest` never comes from outside. */
export function posts(database: Database, viewer: string, rest: string, ...values: SqlValue[]) {
  // The viewer is bound as `?1`, so the values for `rest` begin at `?2`. Topics are sorted by
  // position in an inner select before they are grouped, which keeps the author's order. Givers
  // are counted, not gifts: three gifts from one role make `sendGiftUserNum` 1.
  const rows = database.all<ShownRow>(
    `select posts.*,
       (select json_group_array(topic) from (select topic from postTopics where postId = posts.id order by position))
         as topics,
       (select json_group_array(topic) from postTopics
        where postId = posts.id and topic in (select topic from activities)) as activityTopics,
       (select count(distinct userRoleIdFrom) from giftLogs where postId = posts.id and postId != '') as sendGiftUserNum,
       exists (select 1 from postLikes where postId = posts.id and postLikes.userRoleId = ?1) as isLike,
       exists (select 1 from recommendedPosts where postId = posts.id
         and userId = (select userId from userRoles where id = ?1)) as userRecommendGood,
       ${keptReplies('postId = posts.id', 'replyCount')} as replyCount
     from posts ${rest}`,
    viewer,
    ...values,
  )
  // One role may have written several of the posts, and `relations` would return a row for each
  // repeated id.
  const authorIds = [...new Set(rows.map(({ userRoleId }) => userRoleId))]
  const authors = userRoleRecordsById(database, authorIds)
  const related = relations(database, viewer, authorIds)
  const planets = planetFaces(
    database,
    rows.map(({ planetId }) => planetId),
  )
  const gathered = collectionFaces(
    database,
    viewer,
    rows.map(({ postListId }) => postListId),
  )
  const best = bestReplies(
    database,
    viewer,
    rows.map(({ id }) => id),
  )
  // The names taken out here don't reach the record as they are; `pinnedAt` and `editedAt` only
  // live on as `isTop3` and `edit2Time`. The order of the spreads matters: `post` comes first so
  // that parsed lists and formatted dates below replace its raw columns.
  return rows.map(({ userRoleId, pinnedAt, isNotice, heat, repliedAt, editedAt, listPlace, ...post }) => {
    const userRole = authors.get(userRoleId)!
    // Found for every post, since `relations` answers for each id in `authorIds`.
    const { states, followers, remark } = related.get(userRoleId)!
    const topics: string[] = JSON.parse(post.topics)
    // A subset of `topics`, used only to flag them: topics a and b with b in an activity give
    // flags 0 and 1.
    const ofActivities: string[] = JSON.parse(post.activityTopics)
    return {
      ...post,
      ...states,
      postListId: post.postListId ?? '',
      ...gathered.get(post.postListId ?? ''),
      mutualFollowStatus: states.followStatus && states.fansStatus,
      followedByMeUserRoleList: JSON.parse(followers) as { roleName: string }[],
      createdAt: dateText(post.createdAt),
      edit2Time: editedAt ? dateText(editedAt) : '',
      imgs: JSON.parse(post.imgs) as string[],
      atUserRoleIdList: JSON.parse(post.atUserRoleIdList) as string[],
      topics,
      activityTopics: topics.map(topic => ({ topic, isInActivity: flag(ofActivities.includes(topic)) })),
      typeName: postTypes.find(({ code }) => code === post.type)?.name ?? '',
      planet: planets.get(post.planetId)!,
      userRole: { ...userRole, roleNameBRemark: remark },
      itemMap: userRole.itemMap,
      isTop3: flag(Boolean(pinnedAt)),
      currentIsTop: 0 as Post['currentIsTop'],
      godReplyList: best.get(post.id) ?? [],
    }
  })
}
