import { HelloSource } from '@/base/enums'
import { throttle } from '@/base/timing'
import { ps } from '@/core/navigation'
import { conversationRoles } from '@/messages/roles'
import type { Chat } from '@/messaging/conversations/chat-list'
import { whenReadAhead } from '@/messaging/newest-messages'

/** Opens the page of a conversation or a group; the app's throttle drops a second tap. */
export function openChat(chat: Chat) {
  throttle(async () => {
    await whenReadAhead(chat.id)
    if (chat.isgroup) {
      const { id: sid, unread, name: groupName, memberCount } = chat
      const { noticeMsgs = '', atMsgs = '', giftMsgs = '', redPacketMsgs = '', exclusiveRedPacketMsgs = '' } = chat
      const concerning = { noticeMsgs, atMsgs, giftMsgs, redPacketMsgs, exclusiveRedPacketMsgs }
      ps.gotoChatDetail('pages/chat/chat-c2cgroup', { sid, unread, groupName, memberCount, ...concerning })
    } else {
      const { me: meRole, peer: peerRole } = conversationRoles(chat)
      ps.gotoChatDetail('pages/chat/chat-c2c', {
        sid: chat.id,
        // The page comes in with the name and the picture that were tapped.
        chatObj: { meRole, peerRole, peerUserId: chat.conversationID.replace('C2C', '') },
        hello: chat.friendRelationStatus ? 0 : 1,
        nickname: chat.remark,
        unreadCount: chat.unread || 0,
        peerPid: chat.peerPid,
        ...(chat.helloSource === HelloSource.KUOLIE && { helloSource: HelloSource.KUOLIE }),
      })
    }
  })
}
