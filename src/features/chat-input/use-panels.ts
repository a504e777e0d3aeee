import { computed, onBeforeUnmount } from 'vue'
import { onBackRequest } from '@/host/pages'
import { useChatStore } from '@/stores/chat'

export type Panel = 'emoji' | 'extensions'

/** The panel that is open under the composer. Going back closes it before the page. */
export function usePanels() {
  const { chatReplyData, setChatReplyData } = useChatStore()

  const panel = computed<Panel | undefined>(() => {
    if (chatReplyData.showEmojis) return 'emoji'
    return chatReplyData.showExtensions ? 'extensions' : undefined
  })

  const show = (name?: Panel) =>
    setChatReplyData({ showEmojis: name === 'emoji', showExtensions: name === 'extensions' })
  const close = () => show()

  onBackRequest(source => {
    if (source !== 'backbutton' || !panel.value) return false
    close()
    return true
  })
  onBeforeUnmount(close)

  return { panel, show, close }
}
