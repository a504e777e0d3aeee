import { throttle } from '@/base/timing'
import { pages } from '@/host/pages'
import { chatRows } from '@/messaging/store/unread'

/** In which table a chat stands, by its id: a pair of roles or a group. */
export const tableOfChat = (id: string): keyof typeof chatRows => (id.startsWith('R2R-') ? 'conversation' : 'group')

/** Opens a chat at a message, or at the first one from a time on, in seconds. */
export function openFound(sid: string, { time, id }: { time: number; id?: string }) {
  const place = { sid, pagefrom: 'search-history-msg', searchtime: time, searchid: id } as const
  throttle(() =>
    tableOfChat(sid) === 'group'
      ? pages.open('pages/chat/chat-c2cgroup', place)
      : pages.open('pages/chat/chat-c2c', place),
  )
}
