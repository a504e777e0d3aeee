import { serviceTime } from '@/base/service-clock'
import { events } from '@/host/events'
import { messageRowId } from '@/messages/message'
import type { MessageRow } from '@/messaging/store/tables'
import { database } from '../store/database'
import { signedInAccount } from '../sync/account'
import { refreshLastMessages } from '../sync/last-messages'

/** No chat has so many messages: these count by the time. */
const FIRST = 1e12

/** The number of a message that its sender sees as sent, and nobody gets. */
export const pretendedPlace = () => ({ sequence: Date.now(), time: Math.floor(serviceTime()) })

/** The service doesn't know it. What its sender does to it is done on this device alone, or it would give itself away. */
export const isPretended = <Row extends object>(row: Row & { sequence: unknown }): row is Row & MessageRow =>
  'roleSessionId' in row && Number(row.sequence) >= FIRST

async function change({ id, roleSessionId }: MessageRow, changes: Partial<MessageRow>) {
  await database.updateItemsById({ tableName: 'message', ids: [id], kvs: [changes] })
  await refreshLastMessages(signedInAccount(), [roleSessionId])
  events.emit('TIM_CONVERSATION_LIST_UPDATED', { c2cSids: [roleSessionId] })
}

export const revokePretended = (row: MessageRow) => change(row, { isRevoke: 1 })

/** In or out of character it comes again, as the newest: gives the row that it is then. */
export async function switchPretended<Row extends MessageRow>(row: Row, fromRoleType: number) {
  const place = pretendedPlace()
  const { conversationID, random } = row
  const id = messageRowId({ conversationID, random: Number(random), ...place })
  const changes = { id, time: place.time, sequence: String(place.sequence), fromRoleType: String(fromRoleType) }
  await change(row, changes)
  return { ...row, ...changes, _renderKey: undefined }
}
