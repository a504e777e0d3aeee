/*
 * Serves the home of a role, as a list of posts, as one collection or as a calendar of months, and
 * the history of posts that a role has looked at. List and calendar are built on the same
 * conditions, so the calendar names only months for which the list has posts. The history is
 * filled from the ids that the app reports, read page by page, and cleared by post or as a whole.
 */
import { SECOND } from '@/base/durations'
import { postRows } from '@/api/operations/posts'
import { rolePostRows } from '@/api/operations/role-posts'
import { pageRange, text, texts } from '../arguments'
import { dateText, timeOf } from '../date-text'
import { collections } from '../collections/collections'
import { answer } from '../handler'
import { noteViews, viewerOf } from './detail'
import { allOf, feed } from './feeds'
import { posts } from './posts'
import { forEverybody, visibleTo, type Condition } from './visible'

/** What stands on the home of a role, for whoever looks. */
const onHome = (viewer: string, userRoleId: unknown): Condition[] => [
  ['posts.userRoleId = ?', text(userRoleId)],
  visibleTo(viewer),
  // Where else would its author find a private one?
  ['isSyncMy or isPrivate'],
]

export const homePosts = answer(rolePostRows, {
  /** What a role has posted, pinned ones first, or all of a collection in its order. Their player sees private ones too. */
  queryUserRolePostList({ userRoleId, postListId, lastSortKey, pageSize, startTime, endTime }, call) {
    const { database } = call
    const viewer = viewerOf(call)
    // A collection takes precedence: role and time range are then ignored, and posts kept off the
    // home are included. The feed sorts downwards, so the highest listPlace comes first.
    if (text(postListId)) {
      const asked = { viewer, order: 'listPlace', lastSortKey, pageSize } as const
      const page = feed(database, asked, ['postListId = ?', text(postListId)], visibleTo(viewer))
      const [collection] = collections(database, viewer, 'where postLists.id = ?', text(postListId))
      const { likeCount = 0, starlightValue = 0 } = collection ?? {}
      return { ...page, extData: { ...page.extData, likeCount, starlightValue } }
    }
    const from = timeOf(startTime)
    const until = timeOf(endTime)
    // The second given as the end belongs to the range, so the bound moves on by one SECOND and is
    // itself excluded.
    const conditions: Condition[] = [
      ...onHome(viewer, userRoleId),
      from ? ['createdAt >= ?', from] : ['1'],
      until ? ['createdAt < ?', until + SECOND] : ['1'],
    ]
    // Pinned posts lead only the undivided home. Within a time range they stay at their own date,
    // since the feed takes them out of the list only when they are named as first.
    const first = from || until ? undefined : 'pinnedAt is not null'
    const page = feed(database, { viewer, order: 'createdAt', lastSortKey, pageSize, first }, ...conditions)
    // The totals cover everything the role has received, whatever the viewer, the range or the
    // page. A sum over no rows is null in SQL, hence ifnull.
    const totals = database.one<{ likeCount: number; starlightValue: number }>(
      `select (select ifnull(sum(likeCount), 0) from posts where userRoleId = ?1) as likeCount,
         (select ifnull(sum(giftCount * friendship), 0) from giftLogs join gifts on gifts.id = giftId
          where userRoleIdTo = ?1 and postId != '') as starlightValue`,
      text(userRoleId),
    )!
    return { ...page, extData: { ...page.extData, ...totals } }
  },

  getmyTimeList({ userRoleId }, call) {
    const [sql, ...values] = allOf(onHome(viewerOf(call), userRoleId))
    const times = call.database.all<{ createdAt: number }>(
      `select createdAt from posts where ${sql} order by createdAt desc`,
      ...values,
    )
    // The times come newest first and a Set keeps the order of insertion, so months and years run
    // backwards too. Posts from May and March of one year and December of the year before give two
    // years, the first with two months and the second with one.
    const months = [...new Set(times.map(({ createdAt }) => dateText(createdAt).slice(0, 7)))]
    const years = [...new Set(months.map(month => Number(month.slice(0, 4))))]
    return {
      dataList: years.map(year => ({
        year,
        postTimeVoList: months.filter(month => month.startsWith(`${year}-`)).map(month => ({ month })),
      })),
    }
  },
})

export const footprints = answer(postRows, {
  pvRecords: ({ planetPostIds }, { database, account }) =>
    void (account.currentRoleId && noteViews(database, account.currentRoleId, texts(planetPostIds, 100))),

  queryScanPostPage(args, call) {
    const { pageNum, pageSize, offset } = pageRange(args)
    const viewer = viewerOf(call)
    const [sql, ...values] = forEverybody(viewer)
    // All ids are read and the page is cut out in memory, because the total must count only posts
    // that may still be shown.
    const seen = call.database.all<{ id: string }>(
      `select postId as id from postViews join posts on posts.id = postId
       where postViews.userRoleId = ? and ${sql} order by viewedAt desc`,
      viewer,
      ...values,
    )
    const ids = seen.slice(offset, offset + pageSize).map(({ id }) => id)
    // These come back in no promised order, so the answer is put together along the ids, latest
    // view first.
    const found = posts(call.database, viewer, 'where id in (select value from json_each(?))', JSON.stringify(ids))
    return {
      dataList: ids.map(id => found.find(post => post.id === id)!),
      pageNum,
      totalNum: seen.length,
      hasMore: seen.length > offset + pageSize,
    }
  },

  clearScanPost({ postId }, { database, roleId }) {
    // An empty post id matches each row of the role and so clears its whole history.
    database.run("delete from postViews where userRoleId = ?1 and ?2 in ('', postId)", roleId, text(postId))
  },
})
