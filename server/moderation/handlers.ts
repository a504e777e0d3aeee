/*
 * Judges a text that one role is about to send to another and returns the verdict as it is. A text
 * that only calls for care also leaves a reminder between the two roles, unless they have had one
 * within a day.
 */
import { emojiRows } from '@/api/operations/emoji'
import { DAY, SECOND } from '@/base/durations'
import { CustomMessageType } from '@/base/enums'
import { genR2RSid } from '@/base/ids'
import { readExtra } from '@/base/read-extra'
import { text } from '../arguments'
import { answer } from '../handler'
import type { Call } from '../handler'
import { mayReach } from '../friends/teens'
import { userRoleRow } from '../roles/user-roles'
import { FraudLevel, moderate } from './moderation'
import { notifyRoles } from '../messages/notices-between-roles'

export const moderation = answer(emojiRows, {
  customSensitiveWordCheck({ content, toUserRoleId }, call) {
    const result = moderate(text(content, Infinity))
    const [from, to] = [call.roleId, text(toUserRoleId)]
    if (result.fraudLevel === FraudLevel.CAREFUL && mayHear(call, from, to)) remindOfSafety(call, from, to)
    return result
  },
})

/** A teen that doesn't hear the words isn't warned of them. */
const mayHear = ({ database }: Call, from: string, to: string) =>
  from !== to && Boolean(userRoleRow(database, to)) && mayReach(database, to, from)

/** Once a day in a conversation. */
function remindOfSafety(call: Call, from: string, to: string) {
  // Counted in seconds, so both the clock and the day are divided down from milliseconds.
  const since = Math.floor(Date.now() / 1000) - DAY / SECOND
  const kind = CustomMessageType.SYSTEM_SAFE_REMIND
  const lately = call.messaging.history.ofSession(call.account.id, genR2RSid([from, to]), { since, limit: 200 })
  // The reminder found in the history is itself the record that one was given; nothing else is
  // stored. So the kind looked for must be the kind sent below.
  if (lately.some(({ customData }) => readExtra(customData).imMsgZovType === kind)) return
  notifyRoles(call, { from, to, kind, text: '请勿向他人转账或透露验证码、证件等信息，谨防受骗' })
}
