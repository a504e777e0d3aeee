import { nextTick, onUnmounted } from 'vue'
import { FromRoleType } from '@/base/enums'
import { listen } from '@/host/events'
import { onHide, onShow, page, pages } from '@/host/pages'
import { storage } from '@/host/storage'
import { useChatStore } from '@/stores/chat'
import { useUserStore } from '@/stores/user'

const DRAFTS = 'chatInputDraft'

function takeDraft(conversation: string): string {
  const { [conversation]: text = '', ...others } = storage.record<string>(DRAFTS)
  if (text) storage.set(DRAFTS, others)
  return text
}

const roleTypesKey = (userId: string) => `chat_role_type_${userId}`
const roleTypeKey = (conversation: string, isGroup: boolean) => (isGroup ? `R2GROUP-${conversation}` : conversation)

/** Whether a user speaks in or out of character in a conversation or group; at first out of character. */
export const loadChatRoleType = (userId: string, conversation: string, isGroup = false): number =>
  storage.record<number>(roleTypesKey(userId))[roleTypeKey(conversation, isGroup)] || FromRoleType.SKIN_OFF

export const saveChatRoleType = (userId: string, conversation: string, roleType?: number, isGroup = false) =>
  storage.set(roleTypesKey(userId), {
    ...storage.record(roleTypesKey(userId)),
    [roleTypeKey(conversation, isGroup)]: roleType,
  })

/**
 * The composer of all chats edits one record: this fills it with what belongs to a conversation whenever its page comes
 * to the front. What was written and not sent waits in a group for the next visit; between two roles it is gone once
 * another page covers this one. The next visit begins with the role type that `chosen` tells.
 */
export function useSpeakingState(conversation: string, chosen: () => number | undefined, isGroup = false) {
  const { chatReplyData, setChatReplyData } = useChatStore()
  const { id } = page()
  const { id: userId } = useUserStore().user
  const draft = isGroup ? `R2GROUP-${userId}-${conversation}` : conversation
  let isMine = false
  let roleType: number | undefined = loadChatRoleType(userId, conversation, isGroup)

  function take() {
    if (isMine) return
    isMine = true
    setChatReplyData({ text: takeDraft(draft), roleType, showEmojis: false, showExtensions: false })
  }

  function keepDraft() {
    const { text } = chatReplyData
    if (isMine && text) storage.set(DRAFTS, { ...storage.record(DRAFTS), [draft]: text })
  }

  function give() {
    if (!isMine) return
    if (isGroup) keepDraft()
    isMine = false
    roleType = chatReplyData.roleType
    saveChatRoleType(userId, conversation, chosen(), isGroup)
    setChatReplyData({ text: '' })
  }

  listen('APP_LEAVES_BUILD', keepDraft)
  onShow(take)
  onHide(async () => {
    await nextTick()
    // In the background the page stays in front.
    if (pages.stack().at(-1)?.id !== id) give()
  })
  onUnmounted(give)
}
