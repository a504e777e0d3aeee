import { postRows } from '@/api/operations/posts'
import { cursorPageOf, text } from '../arguments'
import { answer, Refusal } from '../handler'
import { posts as postsOf } from './posts'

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

  thumbupPost({ postId }, { database, roleId }) {
    const post = database.one('select 1 from posts where id = ?', text(postId))
    if (!post) throw new Refusal('帖子不存在')
    database.run('insert or ignore into postLikes values (?, ?, ?)', text(postId), roleId, Date.now())
  },

  unthumbPost: ({ postId }, { database, roleId }) =>
    void database.run('delete from postLikes where postId = ? and userRoleId = ?', text(postId), roleId),
})
