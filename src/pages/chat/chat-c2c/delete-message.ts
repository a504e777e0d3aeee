import { chatApi } from '@/api'
import type { ChatLog } from '@/components/chat/use-chat-log'
import type { ShownRow } from '@/components/chat/shown-row'
import { events } from '@/host/events'
import { toast } from '@/host/notices'
import { signedInAccount } from '@/messaging/sync/account'
import { refreshLastMessages } from '@/messaging/sync/last-messages'

/** Deletes a message for the user alone, who gets it back when that fails. */
export async function deleteMessage(
  row: ShownRow,
  log: ChatLog,
  { sid, myRoleId }: { sid: string; myRoleId?: string },
) {
  log.remove(row)
  if (row._tempId) return
  const account = signedInAccount()
  try {
    const { id, sequence, random, time } = row
    await chatApi.delmessage({ txImMsgId: `${sequence}_${random}_${time}`, userRoleId: myRoleId })
    await account.database.deleteDataById({ tableName: 'message', id })
    await refreshLastMessages(account, [sid])
    events.emit('TIM_CONVERSATION_LIST_UPDATED', { c2cSids: [sid] })
  } catch {
    log.restore(row)
    toast('删除失败，请重试')
  }
}
