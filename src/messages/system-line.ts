import { CustomMessageType as Kind, LOCAL_GROUP_NOTICE } from '@/base/enums'
import { ageOf } from '@/base/service-clock'
import { messageRights } from './kinds'
import type { ChatMessage } from './message'
import { previewText, systemSenders } from './preview'

/** A piece of a line. Names of other people stand in lines, so that a line is never markup. */
export interface LinePart {
  text: string
  emphasis?: boolean
}

export interface SystemLine {
  parts: LinePart[]
  /** What the line is about decides how loud it is. */
  look: 'quiet' | 'accent' | 'packet' | 'scene'
  /** The user may bring the text back into the composer. */
  canReEdit?: boolean
}

const strong = (text: string): LinePart => ({ text, emphasis: true })
const line = (...parts: (string | LinePart)[]) =>
  parts.map(part => (typeof part === 'string' ? { text: part } : part)).filter(({ text }) => text)

/** The two sides of a notice, as its reader names them. */
interface Sides {
  own: boolean
  actor: string
  other: string
  agreed: string
}

const nameOf = (name?: string) => name || '对方'

function sidesOf({ meta }: ChatMessage, own: boolean): Sides {
  return {
    own,
    actor: own ? '你' : nameOf(meta.fromUserRoleName),
    other: own ? nameOf(meta.toUserRoleName) : '你',
    agreed: own ? '同意了' : '同意',
  }
}

type State<Context> = (context: Context) => LinePart[]

const bondStates: Record<string, State<Sides>> = {
  2: ({ actor, agreed, other }) => line(actor, strong(agreed), other, '的羁绊申请，绑定成功'),
  3: ({ actor, other }) => line(actor, strong('拒绝了'), other, '的羁绊申请，绑定失败'),
  4: ({ other }) => line(other, '的羁绊绑定申请', strong('已超时'), '绑定失败'),
  6: ({ actor, agreed, other }) => line(actor, strong(agreed), other, '的解除羁绊申请，已解除'),
  7: ({ actor, other }) => line(actor, strong('拒绝了'), other, '的解除羁绊申请，解除失败'),
  8: ({ actor }) => line(actor, '的解除羁绊申请', strong('已超时'), '解除失败'),
  9: ({ own, actor, other }) =>
    own
      ? line('你与 ', other, ' 的羁绊已', strong('强制解除'))
      : line(actor, ' 已', strong('强制解除'), '了你们的羁绊'),
}

interface Apprenticeship extends Sides {
  isDisciple: boolean
  /** "你" for the reader. */
  disciple: string
  master: string
  level: unknown
  reason: number
}

function apprenticeshipOf(message: ChatMessage, own: boolean): Apprenticeship {
  const { meta, extra, me } = message
  const isDisciple = String(extra.discipleUserId) === me
  const nameOfRole = (roleId: unknown) =>
    nameOf(String(roleId) === String(meta.fromUserRoleId) ? meta.fromUserRoleName : meta.toUserRoleName)
  return {
    ...sidesOf(message, own),
    isDisciple,
    disciple: isDisciple ? '你' : nameOfRole(extra.discipleUserRoleId),
    master: isDisciple ? nameOfRole(extra.masterUserRoleId) : '你',
    level: extra.level,
    reason: Number(extra.subSituationType),
  }
}

/** Why a request for an apprenticeship came to nothing. */
const voidReasons: Record<number, State<Apprenticeship>> = {
  1: ({ master }) => line(master, ' 的收徒名额已满 '),
  2: ({ disciple }) => line(disciple, ' 已拜其他人为师 '),
  3: ({ disciple, isDisciple }) => line(disciple, isDisciple ? ' 已拜其为师 ' : ' 已拜你为师 '),
  4: ({ master, disciple, level }) => line(master, '的角色等级未高于', disciple, `${level ?? ''}级，`),
}

const EXPELLED = 2

const apprenticeStates: Record<string, State<Apprenticeship>> = {
  1: ({ actor, other }) => line(actor, ' 向', other, '发送了', strong('拜师申请')),
  2: ({ actor, agreed, other }) => line(actor, strong(agreed), other, '的拜师申请，绑定成功'),
  3: ({ actor, other }) => line(actor, strong('拒绝了'), other, '的拜师申请，绑定失败'),
  4: ({ disciple }) => line(disciple, '的拜师申请', strong('已超时'), '绑定失败'),
  5: ({ actor, other, reason }) =>
    reason === EXPELLED
      ? line(strong(actor), ' 已将 ', other, strong(' 逐出师门'), '，60天内可恢复')
      : line(strong(actor), ' 已', strong(' 退出师门'), '，60天内可恢复'),
  6: request => [...(voidReasons[request.reason]?.(request) ?? []), ...line('绑定失败')],
}

const isReadable = ({ extra }: ChatMessage) => Object.keys(extra).length > 0

/** Notices that stand in a conversation as a line, by kind. */
const notices: Record<number, (message: ChatMessage, own: boolean) => LinePart[]> = {
  /** Tells of an accepted friend request, or of nothing that is to be seen. */
  [Kind.C2C_NOTICE]: message =>
    line(String(message.payload.text).includes('好友请求') ? '我们已经是好友, 可以开启对话了' : ''),
  [Kind.RED_PACKET_RECEIVED]: message =>
    line(message.inGroup && !isReadable(message) ? '[红包通知消息]' : previewText(message)),
  [Kind.EXCLUSIVE_RED_PACKET_RECEIVE]: message => line(isReadable(message) ? previewText(message) : ''),
  [Kind.RELATIONSHIP_CARD_STATE_CHANGE]: (message, own) =>
    isReadable(message)
      ? (bondStates[message.extra.situationType]?.(sidesOf(message, own)) ?? [])
      : line('[羁绊通知消息]'),
  [Kind.APPRENTICE_CARD_STATE_CHANGE]: (message, own) =>
    isReadable(message)
      ? (apprenticeStates[message.extra.situationType]?.(apprenticeshipOf(message, own)) ?? [])
      : line('[拜师通知消息]'),
  [Kind.SYSTEM_SAFE_REMIND]: message => line(previewText(message)),
  [Kind.IMMERSION_MODE_NOTIFICATION]: message =>
    line(typeof message.extra.situationType === 'number' ? previewText(message) : '[沉浸模式通知消息]'),
}

const looks: Record<number, SystemLine['look']> = {
  [Kind.RED_PACKET_RECEIVED]: 'packet',
  [Kind.EXCLUSIVE_RED_PACKET_RECEIVE]: 'packet',
  [Kind.IMMERSION_MODE_NOTIFICATION]: 'scene',
}

/** In seconds. */
const RE_EDIT_WINDOW = 600

function revokedLine(message: ChatMessage, own: boolean, isPlotLine: boolean): SystemLine {
  const { adminRecall, meta } = message
  const what = isPlotLine ? '一条剧情' : '一条消息'
  const who = own ? '你' : `${nameOf(meta.fromUserRoleName)}${meta.fromPid ? `(${meta.fromPid})` : ''}`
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
  const { kind, revoked, from, inGroup, sequence } = message
  const isPlotLine = displayType === DisplayType.PLOT
  const own = isPlotLine ? message.mine : displayType === DisplayType.OWN
  if (isPlotLine) return revoked ? revokedLine(message, own, true) : undefined
  const notice = notices[kind]
  if (notice) return { parts: notice(message, own), look: looks[kind] ?? 'quiet' }
  if (systemSenders.includes(from)) {
    if (kind === LOCAL_GROUP_NOTICE) return undefined
    return { parts: line(previewText(message)), look: own ? 'quiet' : 'accent' }
  }
  if (own && inGroup && sequence === FIRST_OF_GROUP) return { parts: line('创建群组'), look: 'accent' }
  if (revoked === 1) return revokedLine(message, own, false)
  return revoked ? { parts: [], look: 'quiet' } : undefined
}
