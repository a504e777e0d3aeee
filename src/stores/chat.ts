import { defineStore } from 'pinia'
import { reactive, ref, shallowRef } from 'vue'
import type { Row } from '@/messaging/store/tables'
import { sameId } from '@/base/ids'
import './pinia'

type ChatRow = Row<'message'> | Row<'groupmessage'>

/** What the composer of the open chat holds. */
export interface ChatReplyData {
  text: string
  /** 1 in character, 2 out of character. */
  roleType?: number
  showEmojis: boolean
  showExtensions: boolean
}

/** The chat that a poster is made of. */
export interface MessageSelectData {
  /** Newest first, with the display fields of the chat page. */
  chatList: (ChatRow & Record<string, any>)[]
  /** The message whose menu opened the selection; empty when none did. */
  triggeredMsgId: string
  types?: Record<string, string>
  sessionInfo: {
    sid: string
    meRoleId: string
    isGroup: boolean
    /** Which half of the conversation shows; empty where it has none. */
    showMsgType: 'all' | 'skinon' | 'skinoff' | ''
    peerRoleId?: string
    groupName?: string
    /** Group announcements before it have expired. */
    noticetime?: number
  }
}

/** Chat state that several pages and the dispatch of incoming messages share. */
export const useChatStore = defineStore('chat', () => {
  const currentGameGroupId = ref('')
  const chatReplyData = reactive<ChatReplyData>({
    text: '',
    showEmojis: false,
    showExtensions: false,
  })
  const messageSelectData = shallowRef<MessageSelectData | null>(null)
  const shuyuDics = shallowRef<{ key: string; value: string }[]>([])
  const matchDefaultWords = reactive({
    sameTestResultText: '心有灵犀，你们选了同一个答案！',
    diffTestResultText: '答案不同，也许正好互补~',
    sameApplyFriendText: '我们选了同一个答案，做个朋友吧！',
    diffApplyFriendText: '虽然答案不同，但我想多了解你一点~',
  })

  /** Answers true the first time an id is given. */
  const createMemory = () => {
    const known = new Set<string>()
    return (id: unknown) => !known.has(String(id)) && Boolean(known.add(String(id)))
  }

  return {
    /** The game group that is open: its messages go to the game and are not stored. */
    currentGameGroupId,
    setCurrentGameGroupId: (id: string) => void (currentGameGroupId.value = id),
    clearCurrentGameGroupId: () => void (currentGameGroupId.value = ''),
    isCurrentGameGroupMessage: (groupId: string) =>
      Boolean(currentGameGroupId.value) && sameId(groupId, currentGameGroupId.value),

    pushOneReceivedBondApplyId: createMemory(),
    pushOneReceivedApprenticeApplyId: createMemory(),

    chatReplyData,
    setChatReplyData: (fields: Partial<ChatReplyData>) => void Object.assign(chatReplyData, fields),

    messageSelectData,
    setMessageSelectData: (data: MessageSelectData) => void (messageSelectData.value = data),
    clearMessageSelectData: () => void (messageSelectData.value = null),

    /** Another account takes over. */
    forgetChats() {
      currentGameGroupId.value = ''
      Object.assign(chatReplyData, { text: '', roleType: undefined, showEmojis: false, showExtensions: false })
      messageSelectData.value = null
    },

    /** The community's terms and their explanations. */
    shuyuDics,
    setShuyuDics: (terms: { key: string; value: string }[]) => void (shuyuDics.value = terms),

    /** The result line of a fate match and the wording of the friend request that follows it. */
    matchDefaultWords,
  }
})
