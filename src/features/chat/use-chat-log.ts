import { computed, onUnmounted, ref, useTemplateRef } from 'vue'
import type { AppEvents } from '@/base/app-events'
import { CustomMessageType as Kind } from '@/base/enums'
import { silenceLostVoices } from '@/features/chat-message/use-shared-audio'
import { network } from '@/host/app'
import { listen } from '@/host/events'
import { DisplayType } from '@/messages/system-line'
import type { Message } from '@/messaging/client/types'
import { createHistoryWindow, type HistorySource } from '@/messaging/history-window'
import type { ChatList } from '@/messaging/send/context'
import type ChatView from './chat-view.vue'
import { isInvisible, type ShownRow } from './shown-row'
import { useStageFilter } from './use-stage-filter'

interface Options {
  source: HistorySource<ShownRow>
  /** Whether a message that has just been stored may belong to this conversation. */
  concerns(message: Message): boolean
  /** Adds the view fields of the page to a row that is being sent. */
  prepare(row: ShownRow): ShownRow
  /** Rows that other ones have taken the place of. */
  isOutdated?(row: ShownRow): boolean
  /** New messages have come while the page was open. */
  onNew?(rows: ShownRow[]): void
}

const WITHDRAWN = 2
const isNews = (row: ShownRow) =>
  row.msgType !== DisplayType.OWN && Number(row.imMsgZovType) !== Kind.IMMERSION_MODE_NOTIFICATION

/**
 * What a chat page shows of its conversation, kept in step with the store. The page's template marks the view:
 * `<chat-view ref="chatView">`.
 */
export function useChatLog({ source, concerns, prepare, isOutdated, onNew }: Options) {
  const view = useTemplateRef<InstanceType<typeof ChatView>>('chatView')
  const history = createHistoryWindow(source)
  const filter = useStageFilter()
  /** Messages below what the reader sees. */
  const unseen = ref(0)

  const isVisible = (row: ShownRow) => filter.shows(row) && !isInvisible(row) && !isOutdated?.(row)
  const rows = computed(() => history.rows.value.filter(isVisible))
  silenceLostVoices(() => rows.value)

  async function goToNewest() {
    unseen.value = 0
    if (!history.reachedNewest.value) await history.open()
    view.value?.scrollToNewest()
  }

  let isReading = false

  async function readNew(messages: Message[] = []) {
    if (!history.reachedNewest.value) {
      unseen.value += messages.filter(({ flow }) => flow === 'in').length
      return
    }
    // The running read takes them in too, and counts them.
    if (isReading) return void history.refresh(messages)
    isReading = true
    try {
      const added = await history.refresh(messages)
      const news = added.filter(isNews)
      filter.countHidden(news)
      const shown = news.filter(filter.shows).length
      if (shown && !view.value?.isAtNewest()) unseen.value += shown
      if (added.length) onNew?.(added)
    } finally {
      isReading = false
    }
  }

  async function open() {
    await history.open()
    readNew().catch(() => {}) // the first rows may have been read before the page was there to hear of newer ones
  }

  function onReceived(messages?: Message[], how?: 'changed') {
    if (how === 'changed' && !history.reachedNewest.value) return // none of them is new
    const concerned = messages?.filter(concerns)
    if (!concerned || concerned.length) readNew(concerned).catch(() => {}) // the next message reads them too
  }

  function onRevoked({ id, isAdminRecall, revokeReason }: AppEvents['MessageRevoked'][0]) {
    const row = history.rows.value.find(({ messagekey }) => messagekey === id)
    if (!row) return
    if ('groupid' in row) row.isAdminRecall = String(isAdminRecall)
    row.isRevoke = revokeReason ? WITHDRAWN : 1
  }

  listen('TIM_MESSAGE_RECEIVED', onReceived)
  listen('MessageRevoked', onRevoked)
  onUnmounted(network.onChange(({ isConnected }) => isConnected && history.missesOlder.value && history.loadOlder()))

  /** Where the senders show what they send. */
  const list: ChatList = {
    add(row) {
      const shown = history.add(prepare(row as ShownRow))
      if (!filter.shows(shown)) filter.choose('all')
      void goToNewest()
      return shown
    },
    settle: (row, stored) => history.settle(row as ShownRow, stored as Partial<ShownRow>),
    remove: row => history.remove(row as ShownRow),
  }

  /** The reader has come down to the newest message. */
  function noteSeen() {
    if (history.reachedNewest.value) unseen.value = 0
  }

  async function loadNewer() {
    const known = history.rows.value
    await history.loadNewer()
    // What was shown last has turned out to be the newest: no scrolling tells.
    if (history.rows.value === known && view.value?.isAtNewest()) noteSeen()
  }

  const showRow = (row?: ShownRow) => row && view.value?.scrollToRow(row)

  return {
    ...history,
    open,
    loadNewer,
    rows,
    allRows: history.rows,
    filter,
    unseen,
    list,
    goToNewest,
    showRow,
    keepInSight: (row?: ShownRow) => view.value?.keepInSight(row),
    noteSeen,
  }
}

export type ChatLog = ReturnType<typeof useChatLog>
