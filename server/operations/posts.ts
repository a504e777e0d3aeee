/*
 * Pages through the posts of the unhidden played roles of one `roleId`, newest first or by likes;
 * the final `id` breaks ties, so that the order stays fixed.
 */
import { postRows } from '@/api/operations/posts'
import { cursorPageOf, text } from '../arguments'
import { answer } from '../handler'
import { posts as postsOf } from '../posts'

export const posts = answer(postRows, {
  querySmallRoleList: ({ roleId, myUserRoleId, lastSortKey, sortType }, { database }) =>
    cursorPageOf(
      postsOf(
        database,
        text(myUserRoleId),
        `where userRoleId in (select id from userRoles where roleId = ? and not isHide)
         order by ${sortType === 'new' ? '' : 'likeCount desc,'} createdAt desc, id`,
        text(roleId),
      ),
      lastSortKey,
    ),
})
