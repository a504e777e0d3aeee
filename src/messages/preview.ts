import { HelloSource, LOCAL_GROUP_NOTICE, messageTypes } from '@/base/enums'
import type { HistoryMessage } from '@/api/records/message'
import { tableOf } from '@/base/table-of'
import type { Message } from '@/messaging/client/types'
import type { KindMessage, MessageKind } from './kind'
import { messageKind } from './kinds'
import { fromClient, fromServer, type ChatMessage } from './message'

export const UNKNOWN = '[无法查看该类型消息，请前往应用商店更新最新版本]'

const elementPreviews: Record<string, string | ((message: KindMessage) => string)> = tableOf({
  [messageTypes.MSG_IMAGE]: '[图片]',
  [messageTypes.MSG_VIDEO]: '[视频]',
  [messageTypes.MSG_SOUND]: ({ extra }) => `[语音] ${extra.duration || 0}"`,
})

/** What the reader's side is told. */
function read(preview: MessageKind['preview'] | undefined, message: KindMessage): string | undefined {
  if (typeof preview === 'function') return preview(message)
  if (typeof preview === 'string' || !preview) return preview ?? undefined
  const own = message.mine ? preview.sent : preview.received
  return read(message.inGroup ? (preview.inGroup ?? own) : own, message)
}

/** A greeting that began in explore. */
export const isGreeting = ({ extra }: KindMessage) => Number(extra.helloSource) === HelloSource.KUOLIE

const greeting = (message: KindMessage) =>
  isGreeting(message) && (message.extra.kuolieMatchCardMessage || message.extra.kuolieMatchPlaceholder)
    ? '这是来自扩列的招呼'
    : undefined

/** The text that stands for a message, whatever it came from. */
export const previewText = (message: KindMessage): string =>
  greeting(message) ??
  read(elementPreviews[message.type], message) ??
  read(messageKind(message.kind).preview, message) ??
  (message.payload.text || UNKNOWN)

export const SYSTEM_ACCOUNT = 'administrator'

/** The text of a conversation's last message: system notices show their title. */
export const lastText = (message: ChatMessage): string =>
  (message.from === SYSTEM_ACCOUNT && message.extra.title) || previewText(message)

export const systemSenders = [SYSTEM_ACCOUNT, `${SYSTEM_ACCOUNT}1`]

/** The same for a group, with who said it. */
export function groupLastText(message: ChatMessage): string {
  if (message.type === messageTypes.MSG_GROUP_TIP) return ''
  const text = (message.kind === LOCAL_GROUP_NOTICE ? '[群公告]' : '') + lastText(message)
  const isSaid = !systemSenders.includes(message.from) && !messageKind(message.kind).line
  return message.mine || !isSaid ? text : `${message.meta.fromUserRoleName ?? ''}:${text}`
}

export const messagePreviewText = (message: Message, asLastText = false) =>
  (asLastText ? lastText : previewText)(fromClient(message))

export const serverMessagePreviewText = (message: HistoryMessage, asLastText = false) =>
  (asLastText ? lastText : previewText)(fromServer(message))
