import { messageTypes } from '@/base/enums'
import { pages } from '@/host/pages'
import { useChatStore, type MessageSelectData } from '@/stores/chat'
import type { ShownRow } from './shown-row'
import type { ChatLog } from './use-chat-log'

type Session = Omit<MessageSelectData['sessionInfo'], 'showMsgType'> & { hasStages: boolean }

/** Leads to a picture of what the page shows; a message from whose menu it was asked is chosen already. */
export function makePicture(log: ChatLog, { hasStages, ...session }: Session, row?: ShownRow) {
  useChatStore().setMessageSelectData({
    chatList: log.rows.value.toReversed(),
    triggeredMsgId: row?.id ?? '',
    types: messageTypes,
    sessionInfo: { ...session, showMsgType: hasStages ? log.filter.stage.value : '' },
  })
  void pages.open('pages/chat/chat-message-select')
}
