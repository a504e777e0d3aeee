import { LOCAL_GROUP_NOTICE, messageTypes } from '@/base/enums'
import { ageOf } from '@/base/service-clock'
import type { LinePart } from './kind'
import { messageKind, messageRights } from './kinds'
import { line, withPid } from './kinds/wording'
import type { ChatMessage } from './message'
import { previewText, systemSenders } from './preview'

export interface SystemLine {
  parts: LinePart[]
  look: 'quiet' | 'accent' | 'packet' | 'scene'
  /** The user may bring the text back into the composer. */
  canReEdit?: boolean
}

/** In seconds. */
const RE_EDIT_WINDOW = 600

function revokedLine(message: ChatMessage, own: boolean, isPlotLine: boolean): SystemLine {
  const { adminRecall, meta } = message
  const what = isPlotLine ? '一条剧情' : '一条消息'
  const who = own ? '你' : withPid(meta.fromUserRoleName, meta.fromPid)
  const isRecent = ageOf(message) < RE_EDIT_WINDOW
  return {
    parts: line(adminRecall ? '管理员' : who, '撤回了', what),
    look: 'quiet',
    canReEdit: own && !isPlotLine && messageRights(message).copy && (adminRecall || isRecent),
  }
}

const FIRST_OF_GROUP = 1

/** How a chat page lays a message out. */
export const DisplayType = { PEER: 1, OWN: 2, PLOT: 3 } as const

/**
 * The centred line that a message is drawn as: a notice, or what a revoked message leaves behind. Undefined for messages
 * with a bubble or card of their own; a line without parts is not drawn.
 */
export function systemLine(message: ChatMessage, displayType: number): SystemLine | undefined {
  const { kind, revoked, from, inGroup, sequence, type } = message
  const isPlotLine = displayType === DisplayType.PLOT
  const own = isPlotLine ? message.mine : displayType === DisplayType.OWN
  if (isPlotLine) return revoked ? revokedLine(message, own, true) : undefined
  const notice = messageKind(kind).line
  if (notice) return { parts: notice.parts(message, own), look: notice.look }
  if (systemSenders.includes(from)) {
    if (kind === LOCAL_GROUP_NOTICE) return undefined
    return { parts: line(previewText(message)), look: own ? 'quiet' : 'accent' }
  }
  if (own && inGroup && sequence === FIRST_OF_GROUP) return { parts: line('创建群组'), look: 'accent' }
  // A group's new name and the like: what is to be said of it comes as a notice.
  if (type === messageTypes.MSG_GROUP_TIP) return { parts: [], look: 'quiet' }
  if (revoked === 1) return revokedLine(message, own, false)
  return revoked ? { parts: [], look: 'quiet' } : undefined
}
