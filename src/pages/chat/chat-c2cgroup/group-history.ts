import type { ShownRow } from '@/features/chat/shown-row'
import { messagingCodes, type Message, type MessagingError } from '@/messaging/client/types'
import { messaging } from '@/messaging/current-client'
import type { HistorySource } from '@/messaging/history-window'
import { newestMessages } from '@/messaging/newest-messages'
import { database } from '@/messaging/store/database'
import { isMissingBetween } from '@/messaging/sync/fill'
import { MessageSync } from '@/messaging/sync/message-sync'

/** For who has left a group, its history is what the device has. */
function endIfClosed({ code }: MessagingError) {
  if (code === messagingCodes.NOT_ALLOWED || code === messagingCodes.GROUP_GONE) return undefined
  throw new Error(`No history: ${code}`)
}

/** The messages of a group, from the device and from the messaging service. */
export function groupHistory(sid: string, prepare: (row: ShownRow) => ShownRow): HistorySource<ShownRow> {
  const prepared = (rows: object[]) => (rows as ShownRow[]).map(prepare)
  const stored = async (time: number, direction: 1 | -1, limit: number) =>
    prepared((await database.queryGroupMessagesNear({ sid, time, direction, limit })).items)

  /** Read from the store again: what the user has deleted, and what has become of a card, only the device knows. */
  async function file(messages: Message[]) {
    const rows = await MessageSync.syncGroupMessagesFromIM(messages)
    const ids = JSON.stringify(rows.map(({ id }) => id))
    const where = 'id in (select value from json_each(?)) and coalesce(isdel, 0) = 0'
    const { items } = await database.queryItems({ tableName: 'groupmessage', where, args: [ids] })
    return items.sort((one, other) => Number(one.sequence) - Number(other.sequence))
  }

  return {
    newest: async limit => prepared(await newestMessages(sid, limit)),
    hasGap: (older, newer) => isMissingBetween(sid, older, newer),
    before: ({ time }, limit) => stored(time, -1, limit),
    after: ({ time }, limit) => stored(time, 1, limit),

    async fetchBefore(row, count) {
      for (let sequence = row && Number(row.sequence); ;) {
        const query = { groupID: sid, count, ...(sequence && { sequence }) }
        const answer = await messaging.client!.listGroupMessages(query).catch(endIfClosed)
        if (!answer) return { rows: [], end: true }
        const { messageList, isCompleted } = answer.data
        const kept = messaging.keep(messageList)
        // A full phone shows them all the same.
        const rows = prepared(await file(kept).catch(() => kept.map(MessageSync.transformImGroupMsgToDbMsg)))
        if (rows.length || isCompleted) return { rows, end: isCompleted }
        sequence = messageList[0]!.sequence
      }
    },
  }
}
