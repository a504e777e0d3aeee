import type { PlanetMessage } from '@/api/records/planet'
import { sameId } from '@/base/ids'

/** What has happened, by `PlanetMessage.type`. */
export const NoticeKind = { LIKE: 1, COMMENT: 2, COMMENT_LIKE: 3, GIFT: 4, MENTION: 5, FOLLOW: 6 } as const

const GONE = '原评论已删除'
const PICTURE = '[图片]'
const pictureFirst = (text = '') => (text.includes(PICTURE) ? PICTURE + text.replace(PICTURE, '') : text)

export function lineOf(notice: PlanetMessage) {
  const { type, userRoleTo } = notice
  const what = notice.storyId ? '话本' : '动态'
  if (type === NoticeKind.LIKE) return `赞了你的${what}`
  if (type === NoticeKind.COMMENT_LIKE) return '赞了你的评论'
  if (type === NoticeKind.MENTION) return notice.replyId ? '在评论中@了你' : '在帖子中@了你'
  if (type === NoticeKind.FOLLOW)
    return `关注了你的角色${userRoleTo ? ` ${userRoleTo.roleName}（${userRoleTo.pid}）` : ''}`
  if (type === NoticeKind.GIFT) {
    return notice.bondRelationId || notice.subType === 2 ? notice.content : '向你的动态赠送了礼物'
  }
  if (notice.delFlag) return GONE
  return notice.quoteContent && sameId(notice.replyUserRoleIdTo, userRoleTo?.id)
    ? '回复了你的评论'
    : `回复了你的${what}`
}

/** The comment or post that speaks to the user, and the comment that it answers. */
export function wordsOf({ type, replyContent, quoteContent, ...notice }: PlanetMessage) {
  const own = notice.currentReplyIsDeleted ? GONE : pictureFirst(replyContent)
  const quote = notice.quoteReplyIsDeleted ? GONE : pictureFirst(quoteContent)
  if (notice.delFlag) return { own: '', quote: '' }
  if (type === NoticeKind.MENTION && !notice.replyId) return { own: notice.content ?? '', quote: '' }
  if (type === NoticeKind.COMMENT_LIKE) return { own: '', quote: own }
  if (type !== NoticeKind.COMMENT && type !== NoticeKind.MENTION) return { own: '', quote: '' }
  return own === GONE && quote === GONE ? { own, quote: '' } : { own, quote }
}

/** There is a comment, or a post that mentions the user. */
export const canAnswer = ({ type, replyId, replyContent, storyId, ...notice }: PlanetMessage) =>
  !storyId &&
  (replyId
    ? (type === NoticeKind.COMMENT || type === NoticeKind.MENTION) &&
      Boolean(replyContent) &&
      !notice.delFlag &&
      !notice.currentReplyIsDeleted
    : type === NoticeKind.MENTION && Boolean(notice.postId) && !notice.postIsDeleted)

/** Its sender can be thanked by a message. */
export const canThank = ({ type, isRobot, userRoleFrom, userId }: PlanetMessage) =>
  !isRobot &&
  (type === NoticeKind.LIKE ||
    type === NoticeKind.FOLLOW ||
    (type === NoticeKind.GIFT && !sameId(userRoleFrom.userId, userId)))
