/*
 * Clears one conversation after the user has agreed in a dialog that names the group or the
 * person; with any other answer nothing is deleted.
 */
import type { usePageShell } from '@/components/page-shell/use-page-shell'
import type { Chat } from '@/messaging/conversations/chat-list'
import { deleteConversation } from '@/messaging/conversations/chat-state'

const CONFIRMED = 1

/** Asks first: the messages go too. */
export async function deleteChat(chat: Chat, confirm: ReturnType<typeof usePageShell>['myConfirm']) {
  const what = chat.isgroup ? `清空群 [${chat.name}]` : `清空与 [${chat.peerUserRoleName}, ${chat.peerPid}]`
  const answer = await confirm({
    title: '清空聊天记录',
    content: `${what} 的聊天记录，同时不在消息列表中显示`,
    showCancel: true,
    isMarkClose: false,
    confirmText: '确定删除',
  })
  // Awaited, so a failed deletion reaches the caller.
  if (answer === CONFIRMED) await deleteConversation(chat)
}
