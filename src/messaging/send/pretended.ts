import { serviceTime } from '@/base/service-clock'
import { events } from '@/host/events'
import { messageRowId } from '@/messages/message'
import type { MessageRow } from '@/messaging/store/tables'
import { database } from '../store/database'
import { signedInAccount } from '../sync/account'
import { refreshLastMessages } from '../sync/last-messages'

/** Sequences from here on are pretended: they are times in ms. No real chat has so many messages. */
const FIRST = 1e12

/** Sequence and time of a message that its sender, a fraudster, sees as sent, though nobody gets it. */
export const pretendedPlace = () => ({ sequence: Date.now(), time: Math.floor(serviceTime()) })

/**
 * The service doesn't know such a message: its sender revokes and changes it on this device alone, and notices nothing.
 */
export const isPretended = <Row extends object>(row: Row & { sequence: unknown }): row is Row & MessageRow =>
  'roleSessionId' in row && Number(row.sequence) >= FIRST

async function change({ id, roleSessionId }: MessageRow, changes: Partial<MessageRow>) {
  await database.updateItemsById({ tableName: 'message', ids: [id], kvs: [changes] })
  await refreshLastMessages(signedInAccount(), [roleSessionId])
  events.emit('TIM_CONVERSATION_LIST_UPDATED', { c2cSids: [roleSessionId] })
}

export const revokePretended = (row: MessageRow) => change(row, { isRevoke: 1 })

/** Switching a message in or out of character sends it anew, as the newest. Answers its new row. */
export async function switchPretended<Row extends MessageRow>(row: Row, fromRoleType: number) {
  const place = pretendedPlace()
  const { conversationID, random } = row
  const id = messageRowId({ conversationID, random: Number(random), ...place })
  const changes = { id, time: place.time, sequence: String(place.sequence), fromRoleType: String(fromRoleType) }
  await change(row, changes)
  return { ...row, ...changes, _renderKey: undefined }
}
