import { onUnmounted } from 'vue'
import { chatApi } from '@/api'
import { session } from '@/api/session'
import { ReadMarkerType } from '@/base/enums'
import { createDebounce } from '@/base/timing'
import { events } from '@/host/events'
import { markConversationAsRead } from '@/messaging/conversations/chat-state'
import type { usePartners } from './use-partners'

const READING = 5000

/** What the user has seen counts as read: after a while, and at the latest when the page is left. */
export function useReadMarks(sid: string, { partners }: ReturnType<typeof usePartners>) {
  const later = createDebounce()

  function report() {
    const { isFriend, peerUserId } = partners
    const msgType = isFriend ? ReadMarkerType.C2C_CHAT : ReadMarkerType.C2C_GREETING
    chatApi.newReadMessage({ msgType, userId: session.userId(), userIdFrom: peerUserId }).catch(() => {})
  }

  function markRead() {
    void markConversationAsRead({ id: sid, isgroup: false })
    report()
  }

  onUnmounted(() => {
    later.cancel()
    report()
    events.emit('chatDetailLeave', { sid, isGroup: false })
  })
  return { markRead: () => later(markRead, READING) }
}
