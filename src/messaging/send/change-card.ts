import { readExtra, writeExtra } from '@/base/read-extra'
import { messaging } from '../current-client'
import { database } from '../store/database'
import type { MessageRow } from '../store/tables'

type Card = Pick<MessageRow, 'id' | 'conversationID' | 'sequence' | 'time' | 'random' | 'extra'>

/**
 * Changes what a sent card tells, at the messaging service for everybody and in the local store. Neither waits for the
 * other to succeed. Answers whether this device has it.
 */
export async function changeCard({ id, conversationID, sequence, time, random, extra }: Card, changes: object) {
  const told = readExtra(extra)
  // What can't be read would be lost by writing it anew.
  if (!Object.keys(told).length) return false
  const changed = writeExtra({ ...told, ...changes })
  const [, stored] = await Promise.allSettled([
    messaging.client?.modifyMessage({
      conversationID,
      sequence: Number(sequence),
      time,
      random: Number(random),
      cloudCustomData: JSON.stringify({ extra: changed }),
    }),
    database.updateItemsById({ tableName: 'message', ids: [id], kvs: [{ extra: changed }] }),
  ])
  return stored.status === 'fulfilled'
}
