import { chatApi } from '@/api'
import { FromRoleType } from '@/base/enums'
import { createThrottle } from '@/base/timing'
import type { ShownRow } from '@/features/chat/shown-row'
import type { ChatLog } from '@/features/chat/use-chat-log'
import { events } from '@/host/events'
import { toast, waitWith } from '@/host/notices'
import type { SentRow } from '@/messaging/send/context'
import { forgetUnsent } from '@/messaging/send/unsent'
import { signedInAccount } from '@/messaging/sync/account'
import { refreshLastMessages } from '@/messaging/sync/last-messages'
import type { usePartners } from './use-partners'

const WITHDRAWN = 2
const LOST_NETWORK = 444

/** The server client tells of it now and then only, of other failures always. */
const tellOfLostNetwork = ({ code }: { code?: number }) => code === LOST_NETWORK && toast('网络异常，请重试')

/** What a menu offers for messages between two roles alone. */
export function useOwnActs(sid: string, { partners, isRefused }: ReturnType<typeof usePartners>, log: ChatLog) {
  const switchOnce = createThrottle()

  return {
    /** Moves a message in or out of character: it is taken back and comes again. */
    transfer(row: ShownRow) {
      const { SKIN_ON, SKIN_OFF } = FromRoleType
      const fromRoleType = Number(row.fromRoleType) === SKIN_ON ? SKIN_OFF : SKIN_ON
      if (isRefused(fromRoleType === SKIN_OFF ? '转皮下' : '转皮上')) return
      const { fromUserRoleId: userRoleIdFrom, messagekey: msgKey } = row
      const userRoleIdTo = 'toUserRoleId' in row ? row.toUserRoleId : ''
      const change = { userRoleIdFrom, userRoleIdTo, msgKey, fromRoleType }
      switchOnce(() => {
        const withdraw = () => void (row.isRevoke = WITHDRAWN)
        return waitWith(chatApi.msgLogSwitchRoletype(change)).then(withdraw, tellOfLostNetwork)
      })
    },

    /** For the user alone, who gets the message back when that fails. */
    async delete(row: ShownRow) {
      log.remove(row)
      if (row._tempId) return forgetUnsent(row as SentRow)
      const account = signedInAccount()
      const { id, sequence, random, time } = row
      try {
        await chatApi.delmessage({ txImMsgId: `${sequence}_${random}_${time}`, userRoleId: partners.me.userRoleId })
        await account.database.deleteDataById({ tableName: 'message', id })
        await refreshLastMessages(account, [sid])
        events.emit('TIM_CONVERSATION_LIST_UPDATED', { c2cSids: [sid] })
      } catch {
        log.restore(row)
        toast('删除失败，请重试')
      }
    },
  }
}
