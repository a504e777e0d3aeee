/*
 * Lists a role's notices page by page, and offers fixed phrases for answering likes, comments and
 * gifts.
 */
import { emojiRows } from '@/api/operations/emoji'
import { planetRows } from '@/api/operations/planets'
import { pageRange, whole } from '../arguments'
import { answer } from '../handler'
import { markNoticesRead } from '../notices/readings'
import { interactions, readingOf } from './interactions'

export const interactionNotices = answer(planetRows, {
  queryStarMsgPageList(args, { database, account, roleId }) {
    const { pageSize, offset } = pageRange(args)
    const found = interactions(database, roleId, { msgType: whole(args.msgType), limit: pageSize + 1, offset })
    // Only the first page marks them as read, after it was fetched. That covers all kinds of
    // notices of this role, even when a single tab was asked for.
    if (!offset) markNoticesRead(database, account.id, readingOf(roleId))
    return { dataList: found.slice(0, pageSize), hasMore: found.length > pageSize }
  },
})

/** Words to thank with. */
export const quickReplies = answer(emojiRows, {
  queryLikeQuickReply: () => ['谢谢你的喜欢~', '你的赞我收到啦，开心一整天！', '有眼光，握个手~'],
  queryCommentQuickReply: () => ['说得真好', '哈哈哈哈', '一起来对戏呀~'],
  queryGiftQuickReply: () => ['谢谢你的礼物，太破费啦！', '收到啦，我会好好珍惜的~', '礼物好漂亮，抱一个！'],
})
