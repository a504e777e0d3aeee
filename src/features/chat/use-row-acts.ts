import { isOutOfReach } from '@/api/failures'
import { FromRoleType } from '@/base/enums'
import { createThrottle } from '@/base/timing'
import { events } from '@/host/events'
import { toast, waitWith } from '@/host/notices'
import type { SentRow } from '@/messaging/send/context'
import { forgetUnsent } from '@/messaging/send/unsent'
import { signedInAccount } from '@/messaging/sync/account'
import { refreshLastMessages } from '@/messaging/sync/last-messages'
import type { ShownRow } from './shown-row'
import type { ChatLog } from './use-chat-log'

interface Options {
  sid: string
  isGroup: boolean
  log: ChatLog
  /** Asks the back end; nothing, after a word to the user, where that can't be. */
  switchCharacter(row: ShownRow, fromRoleType: number): Promise<unknown> | undefined
  deleteMessage(row: ShownRow): Promise<unknown>
}

const WITHDRAWN = 2

/** The server client tells of it now and then only, of other failures always. */
const tellOfLostNetwork = (failure: unknown) => isOutOfReach(failure) && toast('网络异常，请重试')

/** What the menu of a message asks the back end for: each kind of chat has operations of its own. */
export function useRowActs({ sid, isGroup, log, switchCharacter, deleteMessage }: Options) {
  const switchOnce = createThrottle()

  return {
    /** Moves a message in or out of character: it is taken back and comes again. */
    transfer(row: ShownRow) {
      const { SKIN_ON, SKIN_OFF } = FromRoleType
      const withdraw = () => void (row.isRevoke = WITHDRAWN)
      switchOnce(() => {
        const request = switchCharacter(row, Number(row.fromRoleType) === SKIN_ON ? SKIN_OFF : SKIN_ON)
        return request && waitWith(request).then(withdraw, tellOfLostNetwork)
      })
    },

    /** For the user alone, who gets the message back when that fails. */
    async delete(row: ShownRow) {
      log.remove(row)
      if (row._tempId) return forgetUnsent(row as SentRow)
      const account = signedInAccount()
      try {
        await deleteMessage(row)
        await account.database.deleteDataById({ tableName: isGroup ? 'groupmessage' : 'message', id: row.id })
        await refreshLastMessages(account, [sid], isGroup ? 'group' : 'conversation')
        events.emit('TIM_CONVERSATION_LIST_UPDATED', isGroup ? { groupIds: [sid] } : { c2cSids: [sid] })
      } catch {
        log.restore(row)
        toast('删除失败，请重试')
      }
    },
  }
}
