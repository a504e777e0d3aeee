import { collectionRows } from '@/api/operations/collections'
import { rolePostRows } from '@/api/operations/role-posts'
import { text, texts } from '../arguments'
import { answer, Refusal } from '../handler'
import { own } from '../own'
import { viewerOf } from '../posts/detail'
import { addPosts, collectionFor, collections } from './collections'

export const postsInCollections = answer(rolePostRows, {
  /** Whoever writes for a collection puts own posts there that stand in none, and takes them out; its owner takes out any. */
  postListHandle({ postListId, postAddIds, postDelIds }, { database, roleId, checked }) {
    checked([postListId, postAddIds, postDelIds])
    const added = texts(postAddIds)
    const { id, userRoleId: owner } = collectionFor(database, roleId, postListId, added.length > 0)
    addPosts(database, id, roleId, added)
    database.run(
      `update posts set postListId = null where postListId = ?1 and id in (select value from json_each(?2))
         and ?3 in (userRoleId, ?4)`,
      id,
      JSON.stringify(texts(postDelIds)),
      roleId,
      owner,
    )
  },
})

export const collectionPosts = answer(collectionRows, {
  /** Puts a post behind another, or first. The places stay: each post moves to the next one. */
  sortCollectionPosts({ postListId, dragPostId, targetPostId }, call) {
    const { database } = call
    const { id } = own<{ id: string }>(call, 'postLists', postListId, { missing: '该合集不存在' })
    const before = database.all<{ id: string; listPlace: number }>(
      'select id, listPlace from posts where postListId = ? order by listPlace desc, id desc',
      id,
    )
    call.checked([dragPostId, targetPostId]) // they stand in it, or change nothing
    const order = before.map(post => post.id).filter(postId => postId !== text(dragPostId))
    if (order.length === before.length) throw new Refusal('帖子已不在合集中')
    order.splice(order.indexOf(text(targetPostId)) + 1, 0, text(dragPostId))
    let lowest = Infinity
    for (const [index, postId] of order.entries()) {
      lowest = Math.min(lowest - 1, before[index]!.listPlace)
      if (before[index]!.id === postId && before[index]!.listPlace === lowest) continue
      database.run('update posts set listPlace = ? where id = ?', lowest, postId)
    }
  },

  queryCollectionStats({ postListId }, call) {
    const [found] = collections(call.database, viewerOf(call), 'where postLists.id = ?', text(postListId))
    if (!found) throw new Refusal('该合集不存在')
    const { likeCount, starlightValue } = found
    return { likeCount, starlightValue }
  },
})
