import { nextTick, onUnmounted } from 'vue'
import { FromRoleType } from '@/base/enums'
import { onHide, onShow, page, pages } from '@/host/pages'
import { storage } from '@/host/storage'
import { useChatStore } from '@/stores/chat'
import { useUserStore } from '@/stores/user'

const DRAFTS = 'chatInputDraft'

function takeDraft(conversation: string): string {
  const { [conversation]: text = '', ...others } = storage.get(DRAFTS) || {}
  if (text) storage.set(DRAFTS, others)
  return text
}

const roleTypesKey = () => `chat_role_type_${useUserStore().user.id}`

/** Whether the user speaks in or out of character in a conversation; at first out of character. */
export const loadChatRoleType = (conversation: string): number =>
  (storage.get(roleTypesKey()) || {})[conversation] || FromRoleType.SKIN_OFF

export const saveChatRoleType = (conversation: string, roleType?: number) =>
  storage.set(roleTypesKey(), { ...storage.get(roleTypesKey()), [conversation]: roleType })

/**
 * The composer of all chats edits one record: this fills it with what belongs to a conversation whenever its page comes
 * to the front. What was written and not sent is gone once another page covers this one.
 */
export function useSpeakingState(conversation: string) {
  const { chatReplyData, setChatReplyData } = useChatStore()
  const { id } = page()
  let isMine = false

  function take() {
    if (isMine) return
    isMine = true
    const state = { text: takeDraft(conversation), roleType: loadChatRoleType(conversation) }
    setChatReplyData({ ...state, showEmojis: false, showExtensions: false })
  }

  function give() {
    if (!isMine) return
    isMine = false
    saveChatRoleType(conversation, chatReplyData.roleType)
    setChatReplyData({ text: '' })
  }

  take()
  onShow(take)
  onHide(async () => {
    await nextTick()
    // In the background the page stays in front.
    if (pages.stack().at(-1)?.id !== id) give()
  })
  onUnmounted(give)
}
