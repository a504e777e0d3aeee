import type { Database, SqlValue } from '../database'
import { dateText } from '../date-text'
import { followState } from '../friends/follows'
import { planet, postTypes } from '../planets/planets'
import { selectUserRoles, userRoleRecords } from '../roles/user-roles'

interface PostRow {
  id: string
  userRoleId: string
  planetId: string
  type: number
  content: string
  imgs: string
  createdAt: number
  likeCount: number
  isLike: 0 | 1
}

/** Posts as a role sees them. */
export function posts(database: Database, viewer: string, rest: string, ...values: SqlValue[]) {
  const rows = database.all<PostRow>(
    `select posts.*,
       (select count(*) from postLikes where postId = posts.id) as likeCount,
       exists (select 1 from postLikes where postId = posts.id and postLikes.userRoleId = ?) as isLike
     from posts ${rest}`,
    viewer,
    ...values,
  )
  const authorIds = JSON.stringify(rows.map(({ userRoleId }) => userRoleId))
  const authors = new Map(
    userRoleRecords(
      database,
      selectUserRoles(database, 'where userRoles.id in (select value from json_each(?))', authorIds),
    ).map(role => [role.id, role]),
  )
  return rows.map(({ userRoleId, imgs, createdAt, ...post }) => {
    const userRole = authors.get(userRoleId)!
    return {
      ...post,
      ...followState(database, viewer, userRoleId),
      createdAt: dateText(createdAt),
      imgs: JSON.parse(imgs) as string[],
      typeName: postTypes.find(({ code }) => code === post.type)?.name ?? '',
      planet: planet(database, post.planetId),
      userRole,
      itemMap: userRole.itemMap,
      atUserRoleIdList: [],
      topics: [],
      activityTopics: [],
      video: '',
      videoImg: '',
      replyCount: 0,
      sendGiftUserNum: 0,
      canCopy: 1 as const,
      godReplyList: [],
    }
  })
}
