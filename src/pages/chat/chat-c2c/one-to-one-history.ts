import { chatApi } from '@/api'
import type { HistoryMessage } from '@/api/records/message'
import { session } from '@/api/session'
import type { ShownRow } from '@/features/chat/shown-row'
import type { HistorySource } from '@/messaging/history-window'
import { newestMessages } from '@/messaging/newest-messages'
import { decodeDisplayFields } from '@/messaging/store/display-fields'
import { database } from '@/messaging/store/database'
import { isMissingBetween } from '@/messaging/sync/fill'
import { MessageSync } from '@/messaging/sync/message-sync'

interface Options {
  sid: string
  /** Adds the view fields. */
  prepare(row: ShownRow): ShownRow
  /** Resolves once it is known who speaks on which side. */
  ready: Promise<unknown>
}

/** The back end's place of a row in its history. */
const cursorOf = ({ sequence, random, time }: ShownRow) => `${sequence}_${random}_${time}`

/** The messages of two roles, from the device and from the back end. */
export function oneToOneHistory({ sid, prepare, ready }: Options): HistorySource<ShownRow> {
  async function stored(time: number, direction: 1 | -1, limit: number) {
    const [{ items }] = await Promise.all([database.queryMessageListByTime({ sid, time, direction, limit }), ready])
    return (items as ShownRow[]).map(prepare)
  }

  function take(messages: HistoryMessage[]) {
    // What fails to be stored now comes again with the next look at this part of the history.
    MessageSync.syncMessagesFromZovServer(messages).catch(() => {})
    const rows = MessageSync.transformSrvMsgListToViewList(messages, session.userId())
    return rows.map(row => prepare(decodeDisplayFields('message', row) as unknown as ShownRow)).reverse()
  }

  return {
    async newest(limit) {
      const [rows] = await Promise.all([newestMessages(sid, limit), ready])
      return (rows as ShownRow[]).map(prepare)
    },
    hasGap: (older, newer) => isMissingBetween(sid, older, newer),
    before: ({ time }, limit) => stored(time, -1, limit),
    after: ({ time }, limit) => stored(time, 1, limit),

    async fetchBefore(row, pageSize) {
      await ready
      const [, userRoleIdA, userRoleIdB] = sid.split('-')
      for (let lastSortKey = row ? cursorOf(row) : ''; ;) {
        const { data } = await chatApi.getHistoryMsgListSingleFriend({
          direction: 0,
          lastSortKey,
          pageSize,
          userRoleIdA,
          userRoleIdB,
        })
        const list = data?.dataList ?? []
        const rows = take(list.filter(({ errorInfo }) => !errorInfo?.includes('dirty')))
        const next = data?.extData?.lastSortKey
        const end = list.length < pageSize || !next || next === lastSortKey
        if (rows.length || end) return { rows, end }
        lastSortKey = next
      }
    },
  }
}
