import { get, post, whole } from '../operation'

export const emojiRows = {
  queryEmojiList: get('/v1/emoji/queryEmojiList'),
  addCollectEmoji: post('/v1/emoji/addCollectEmoji', whole('emojis')),
  queryCollectEmojiList: get('/v1/emoji/queryCollectEmojiList'),
  batchSortCollectEmoji: post('/v1/emoji/batchSortCollectEmoji', whole('emojiIds')),
  batchDelCollectEmoji: post('/v1/emoji/batchDelCollectEmoji', whole('emojiIds')),
  batchAddOrUpdateUsedEmoji: post('/v1/emoji/batchAddOrUpdateUsedEmoji', ['emojiIdList', 'userId']),
  queryLikeQuickReply: get('/v1/sys/likeQuickReply'),
  queryCommentQuickReply: get('/v1/sys/quickReply'),
  queryGiftQuickReply: get('/v1/sys/giftQuickReply'),
  customSensitiveWordCheck: post(
    '/v1/customSensitiveWord/check',
    whole('content', 'messageType', 'type', 'groupId', 'fromUserRoleId', 'toUserRoleId'),
  ),
  getShuyuDic: get('/v1/termDict/list'),
}
