import { ref, shallowRef } from 'vue'
import { createChangeReader } from '@/base/change-reader'
import { HelloSource } from '@/base/enums'
import { events, listen } from '@/host/events'
import { onShow } from '@/host/pages'
import type { Conversation } from '@/messaging/conversations/chat-list'
import { readGreetings } from '@/messaging/conversations/greetings'
import { clearStrangerUnread } from '@/messaging/unread-totals'
import { usePageShell } from '@/components/page-shell/use-page-shell'

/** The conversations with roles that are not friends, in step with the device while the page lives. */
export function useGreetingList(helloSource: number = HelloSource.OTHER) {
  const { askConfirm } = usePageShell()
  const greetings = shallowRef<Conversation[]>([])
  const isLoaded = ref(false)

  const read = createChangeReader(async () => {
    try {
      greetings.value = await readGreetings(helloSource)
    } finally {
      isLoaded.value = true
    }
  })
  const refresh = () => void read()
  onShow(refresh)
  listen('TIM_CONVERSATION_LIST_UPDATED', refresh)

  async function clearUnread() {
    const content = '新消息提醒会被清除，但消息不会删除'
    if (!(await askConfirm({ title: '温馨提示', content, confirmText: '清除' }))) return
    await clearStrangerUnread().catch(() => {}) // the lists show what is unread still
    events.emit('TIM_CONVERSATION_LIST_UPDATED')
  }

  return { greetings, isLoaded, clearUnread }
}
