import { FromRoleType } from '@/base/enums'
import { readExtra } from '@/base/read-extra'
import { messageRights } from '@/messages/kinds'
import { Refusal, type Call } from '../handler'
import { payloadOf } from '../messaging/contents'
import { conversationIDFor, typeOf, type LogEntry } from '../messaging/log'
import { defaultSettings } from '../messaging/settings'
import { keepPace } from '../moderation/pace'
import { retell } from './told-cards'

/** The app knows by it that the message comes again. */
const REASON = '切皮'

/** As long as its sender may take it back. */
const CHANGE_WITHIN = defaultSettings.revokeWithin

/** Withdraws a message and sends it again, in or out of character. */
export function switchCharacter({ database, messaging, account }: Call, entry: LogEntry, fromRoleType: number) {
  const { sender, receiver, type } = entry
  const data = readExtra(entry.customData)
  const types: number[] = [FromRoleType.SKIN_ON, FromRoleType.SKIN_OFF]
  const isMovable = messageRights({ kind: Number(data.imMsgZovType), type }).switchCharacter
  if (entry.revokedBy !== null) throw new Refusal('该消息已撤回')
  if (!isMovable || !types.includes(fromRoleType)) throw new Refusal('该消息不能切换')

  if (Date.now() - entry.time * 1000 > CHANGE_WITHIN) throw new Refusal('该消息发送太久，不能切换了')
  keepPace({ messaging }, account.id)

  const conversationID = conversationIDFor(sender, entry.conversation)
  database.transaction(() => {
    messaging.revokeAsAdministrator(sender, { ...entry, conversationID }, REASON)
    const again = messaging.sendAs(sender, {
      ...(typeOf(entry.conversation) === 'GROUP' ? { groupID: receiver } : { userID: receiver }),
      type,
      payload: payloadOf(entry),
      customData: { ...data, fromRoleType },
    })
    messaging.answersFollow(entry, again)
    retell(database, sender, entry.id, again.id)
  })
}
