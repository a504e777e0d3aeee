import { nextTick, onUnmounted, watch } from 'vue'
import { session } from '@/api/session'
import { FromRoleType } from '@/base/enums'
import { ownKey } from '@/base/storage-keys'
import { useDraft } from '@/components/controls/use-draft'
import { onHide, onShow, page } from '@/host/pages'
import { storage } from '@/host/storage'
import { chatDraftKey, keptDraft } from '@/messaging/store/drafts'
import { useChatStore } from '@/stores/chat'
import { useUserStore } from '@/stores/user'

/** What an older app has left in the storage. */
function takeOlderDraft(conversation: string): string {
  const { [conversation]: text = '', ...others } = storage.record<string>('chatInputDraft')
  if (text) storage.set('chatInputDraft', others)
  return text
}

/** What was written in a group and not sent. */
export const groupDraft = (groupId: string): string =>
  JSON.parse(keptDraft(session.userId(), chatDraftKey(groupId))?.content ?? '""')

const roleTypesKey = (userId: string) => ownKey`chat_role_type_${userId}`
const roleTypeKey = (conversation: string, isGroup: boolean) => (isGroup ? `R2GROUP-${conversation}` : conversation)

/** Whether a user speaks in or out of character in a conversation or group; at first out of character. */
export const loadChatRoleType = (userId: string, conversation: string, isGroup = false): number =>
  storage.record<number>(roleTypesKey(userId))[roleTypeKey(conversation, isGroup)] || FromRoleType.SKIN_OFF

export const saveChatRoleType = (userId: string, conversation: string, roleType?: number, isGroup = false) =>
  storage.set(roleTypesKey(userId), {
    ...storage.record(roleTypesKey(userId)),
    [roleTypeKey(conversation, isGroup)]: roleType,
  })

/** What the composer was filled with for who has just met: as long as it stands there unchanged, nobody has written it. */
const isPrepared = (text: string) => useUserStore().dict.greetList.includes(text)

/**
 * The composer of all chats edits one record: this fills it with what belongs to a conversation whenever its page comes
 * to the front. What was written waits there until it is sent or taken out. The next visit begins with the role type that
 * `chosen` tells.
 */
export function useSpeakingState(conversation: string, chosen: () => number | undefined, isGroup = false) {
  const { chatReplyData, setChatReplyData } = useChatStore()
  const { isInFront } = page()
  const { user } = useUserStore()
  const userId = user.id
  onUnmounted(give) // before the draft is left
  const draft = useDraft(chatDraftKey(conversation), '', text => !isPrepared(text))
  if (isGroup && !draft.content) draft.content = takeOlderDraft(`R2GROUP-${userId}-${conversation}`)
  let isMine = false
  let roleType: number | undefined = loadChatRoleType(userId, conversation, isGroup)

  function take() {
    if (isMine) return
    isMine = true
    if (draft.isRestored && isPrepared(draft.content)) draft.content = '' // an older app has kept it
    setChatReplyData({ text: draft.content, roleType, showEmojis: false, showExtensions: false })
  }

  watch(
    () => chatReplyData.text,
    text => {
      if (!isMine) return
      draft.content = text
      if (!text) void draft.discard() // it was sent: nobody is to find it here again
    },
    { flush: 'sync' },
  )

  function give() {
    if (!isMine) return
    isMine = false
    roleType = chatReplyData.roleType
    saveChatRoleType(userId, conversation, chosen(), isGroup)
    setChatReplyData({ text: '' })
  }

  // Before the sign-out empties the record.
  watch(() => user.id, give, { flush: 'sync' })
  onShow(take)
  onHide(async () => {
    await nextTick()
    // In the background the page stays in front.
    if (!isInFront()) give()
  })
}
