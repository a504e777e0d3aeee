import { chatApi } from '@/api'
import { FromRoleType } from '@/base/enums'
import type { ChatLog } from '@/features/chat/use-chat-log'
import { useRowActs } from '@/features/chat/use-row-acts'
import { isPretended, switchPretended } from '@/messaging/send/pretended'
import type { usePartners } from './use-partners'

/** What a menu offers for messages between two roles alone. */
export const useOwnActs = (sid: string, { partners, isRefused }: ReturnType<typeof usePartners>, log: ChatLog) =>
  useRowActs({
    sid,
    isGroup: false,
    log,

    switchCharacter(row, fromRoleType) {
      if (isRefused(fromRoleType === FromRoleType.SKIN_OFF ? '转皮下' : '转皮上')) return undefined
      if (isPretended(row)) return switchPretended(row, fromRoleType).then(log.list.add)
      const { fromUserRoleId: userRoleIdFrom, messagekey: msgKey } = row
      const userRoleIdTo = 'toUserRoleId' in row ? row.toUserRoleId : ''
      return chatApi.msgLogSwitchRoletype({ userRoleIdFrom, userRoleIdTo, msgKey, fromRoleType })
    },

    deleteMessage: ({ sequence, random, time }) =>
      chatApi.delmessage({ txImMsgId: `${sequence}_${random}_${time}`, userRoleId: partners.me.userRoleId }),
  })
