import { messageTypes } from '@/base/enums'
import { readExtra } from '@/base/read-extra'
import { MessagingError, messagingCodes, type TextPayload } from '@/messaging/client/types'
import type { OutgoingMessage } from '@/messaging/client/wire'
import type { BackEnd } from './back-end'
import type { Groups } from './groups'
import { isSendable } from './kinds'
import type { MessagingSettings } from './settings'

const { FAILED, NOT_ALLOWED, REFUSED_CONTENT, MUTED, TOO_MANY_SENDS, ACCOUNT_GONE, TOO_LONG } = messagingCodes
const refuse = (code: number, reason: string): never => {
  throw new MessagingError(code, reason)
}

const clientTypes: string[] = [
  messageTypes.MSG_TEXT,
  messageTypes.MSG_IMAGE,
  messageTypes.MSG_SOUND,
  messageTypes.MSG_VIDEO,
  messageTypes.MSG_CUSTOM,
]

const isWellFormed = ({ ID, random, to, type, payload, cloudCustomData }: OutgoingMessage) =>
  /^[\w.-]{1,128}$/.test(ID) &&
  Number.isInteger(random) &&
  /^\w+$/.test(to) &&
  clientTypes.includes(type) &&
  payload !== null &&
  typeof payload === 'object' &&
  typeof cloudCustomData === 'string'

/** Rejects what a client may not send. */
export function createSendRules(backEnd: BackEnd, groups: Groups, settings: MessagingSettings) {
  const recentSends = new Map<string, number[]>()

  const count = (userID: string) => {
    const { count: limit, within } = settings.sendLimit
    const now = Date.now()
    const recent = (recentSends.get(userID) ?? []).filter(time => time > now - within)
    if (recent.length >= limit) refuse(TOO_MANY_SENDS, `More than ${limit} messages in ${within} ms`)
    recentSends.set(userID, [...recent, now])
  }

  return (userID: string, message: OutgoingMessage) => {
    if (!isWellFormed(message)) refuse(FAILED, 'The message is incomplete')
    const { to, conversationType, type, payload, cloudCustomData, messageControlInfo } = message
    if (Buffer.byteLength(JSON.stringify(payload) + cloudCustomData) > settings.maximumSize) {
      refuse(TOO_LONG, 'The message is too long')
    }

    const data = readExtra(cloudCustomData)
    const role = String(data.fromUserRoleId ?? '')
    if (!isSendable(data)) refuse(NOT_ALLOWED, `Clients do not send kind ${data.imMsgZovType}`)
    if (!backEnd.roleBelongsTo(role, userID)) refuse(NOT_ALLOWED, `Role ${role} is not one of ${userID}`)

    if (conversationType === 'GROUP') {
      groups.member(to, userID)
      if (backEnd.isMuted(role, to)) refuse(MUTED, `Role ${role} is muted in group ${to}`)
    } else {
      if (!backEnd.accountExists(to)) refuse(ACCOUNT_GONE, `No account ${to}`)
      if (backEnd.isMuted(role)) refuse(MUTED, `Role ${role} is muted`)
      const receiver = String(data.toUserRoleId ?? '')
      if (receiver && !backEnd.roleBelongsTo(receiver, to)) refuse(NOT_ALLOWED, `Role ${receiver} is not one of ${to}`)
      if (backEnd.isBlocked(role, receiver)) refuse(NOT_ALLOWED, 'One role has blocked the other')
    }

    count(userID)
    const isModerated = type === messageTypes.MSG_TEXT && !messageControlInfo?.excludedFromContentModeration
    if (isModerated && backEnd.refusesText((payload as TextPayload).text))
      refuse(REFUSED_CONTENT, 'Refused by moderation')
  }
}
