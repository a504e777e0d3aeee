import { chatApi } from '@/api'
import { session } from '@/api/session'
import { createDebounce } from '@/base/timing'
import { events } from '@/host/events'
import { onUnload, whenShown } from '@/host/pages'
import { markConversationAsRead } from '@/messaging/conversations/chat-state'

const READING = 5000

interface Marker {
  /** A `ReadMarkerType`. */
  msgType: number
  userIdFrom?: string
  groupId?: string
}

/** What the user has seen counts as read: after a while, and at the latest when the page is left. */
export function useReadMarks(sid: string, isGroup: boolean, marker: () => Marker) {
  const later = createDebounce()
  const shown = whenShown()

  const report = () => void chatApi.newReadMessage({ ...marker(), userId: session.userId() }).catch(() => {})

  function markRead() {
    void markConversationAsRead({ id: sid, isgroup: isGroup })
    report()
  }

  onUnload(() => {
    later.cancel()
    report()
    events.emit('chatDetailLeave', { sid, isGroup })
  })
  return { markRead: () => void shown.then(() => later(markRead, READING)) }
}
