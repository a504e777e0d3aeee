import { DeletionStatus } from '@/base/enums'
import { displayTime } from '@/base/readable-time'
import type { Chat, Conversation, GroupConversation } from '@/messaging/conversations/chat-list'

export const GAME_INVITE = '[游戏邀请 你说我猜]'

const groupTags: Record<string, string> = {
  exclusive_red_packet: '[专属红包]',
  notice: '[群公告]',
  aite: '[有人@我]',
  gift: '[有新礼物]',
  red_packet: '[有新红包]',
}

/** More than a line can hold, so that long messages cost a list nothing. */
const LONGEST = 200

/** What the line of a conversation says. */
interface ChatTexts {
  name: string
  /** The peer's public number. */
  pid: string
  /** Stands out before the preview. */
  label: string
  preview: string
  time: string
}

function groupPreview({ isRevoke, isAdminRecall, isMyRevoke, messageForShow, showTagType }: GroupConversation) {
  if (isRevoke) {
    if (Number(isAdminRecall) === 1) return '管理员撤回了一条消息'
    return isMyRevoke === 1 ? '你撤回了一条消息' : '群成员撤回了一条消息'
  }
  const text = messageForShow ?? ''
  return showTagType === 'notice' ? text.replace(/^\[群公告\]/, '') : text
}

/** Of a one-to-one conversation `isMyRevoke` tells that the message was addressed to the user. */
function peerPreview({ isRevoke, isMyRevoke, lastText, label }: Conversation) {
  if (isRevoke) return isMyRevoke === 1 ? '对方撤回了一条消息' : '你撤回了一条消息'
  const text = lastText ?? ''
  return label === '[羁绊解除申请]' ? text.replace(/^\[解除羁绊申请\] /, '') : text
}

/** What the user has written and nobody has got stands before what others have said. */
export function chatTexts(chat: Chat, { deletionStatus = 0, draft = '' } = {}): ChatTexts {
  const texts = textsOf(chat, { deletionStatus, draft })
  return chat.failed && !draft ? { ...texts, label: '[发送失败]', preview: chat.failed.slice(0, LONGEST) } : texts
}

function textsOf(chat: Chat, { deletionStatus, draft }: { deletionStatus: number; draft: string }): ChatTexts {
  const time = displayTime(Number(chat.lastTime))
  if (chat.isgroup) {
    const label = (groupTags[chat.showTagType ?? ''] ?? '') + (draft && '[草稿]')
    return { name: chat.name, pid: '', label, preview: (draft || groupPreview(chat)).slice(0, LONGEST), time }
  }
  const isDeleted = deletionStatus === DeletionStatus.DELETING_DONE
  const name = isDeleted ? '该用户已经注销' : chat.peerUserRoleName + (chat.remark && `(${chat.remark})`)
  const preview = peerPreview(chat).slice(0, LONGEST)
  return { name, pid: isDeleted ? '' : chat.peerPid, label: chat.label, preview, time }
}
