import type { Chat } from '@/messaging/conversations/chat-list'
import { deleteConversation } from '@/messaging/conversations/chat-state'
import { usePageShell } from '@/components/page-shell/use-page-shell'

/** Asks first: the messages go too. Answers whether they have. */
export function useDeleteChat() {
  const { askConfirm } = usePageShell()

  return async (chat: Chat) => {
    const what = chat.isgroup ? `清空群 [${chat.name}]` : `清空与 [${chat.peerUserRoleName}, ${chat.peerPid}]`
    const isSure = await askConfirm({
      title: '清空聊天记录',
      content: `${what} 的聊天记录，同时不在消息列表中显示`,
      isMarkClose: false,
      confirmText: '确定删除',
    })
    return isSure && deleteConversation(chat)
  }
}
