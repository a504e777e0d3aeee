import { chatApi } from '@/api'
import { session } from '@/api/session'
import { createDebounce } from '@/base/timing'
import { events } from '@/host/events'
import { onHide, onShow, onUnload } from '@/host/pages'
import { markConversationAsRead } from '@/messaging/conversations/chat-state'

const READING = 5000

interface Marker {
  /** A `ReadMarkerType`. */
  msgType: number
  userIdFrom?: string
  groupId?: string
}

/**
 * What the user has seen counts as read: after a while, and at the latest when they turn to another page or app. What
 * comes meanwhile nobody has seen.
 */
export function useReadMarks(sid: string, isGroup: boolean, marker: () => Marker) {
  const later = createDebounce()
  let isShown = false
  let hasNew = false

  const report = () => void chatApi.newReadMessage({ ...marker(), userId: session.userId() }).catch(() => {})

  function markRead() {
    void markConversationAsRead({ id: sid, isgroup: isGroup })
    report()
  }

  function markSoon() {
    hasNew = !isShown
    if (isShown) later(markRead, READING)
  }

  onShow(() => {
    isShown = true
    if (hasNew) markSoon()
  })
  onHide(() => {
    isShown = false
    later.flush()
  })
  onUnload(() => {
    later.cancel()
    report()
    events.emit('chatDetailLeave', { sid, isGroup })
  })
  return { markRead: markSoon }
}
