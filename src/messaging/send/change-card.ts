import { readExtra, writeExtra } from '@/base/read-extra'
import type { CustomMessageType } from '@/base/enums'
import type { ExtraOf } from '@/messages/kinds'
import { messaging } from '../current-client'
import { database } from '../store/database'
import type { GroupMessageRow, MessageRow } from '../store/tables'

type Field = 'id' | 'conversationID' | 'sequence' | 'time' | 'random' | 'extra'
type Card = Pick<MessageRow, Field> | Pick<GroupMessageRow, Field | 'groupid'>

/**
 * Changes what a sent card tells, at the messaging service for everybody and in the local store. Neither waits for the
 * other to succeed. Answers whether this device has stored it. The type names the card's kind, and with it the fields
 * that may change: `changeCard<typeof CustomMessageType.RED_PACKET>(card, { isClaimed: true })`.
 */
export async function changeCard<Kind extends CustomMessageType = never>(card: Card, changes: Partial<ExtraOf<Kind>>) {
  const { id, conversationID, sequence, time, random, extra } = card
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
    database.updateItemsById({
      tableName: 'groupid' in card ? 'groupmessage' : 'message',
      ids: [id],
      kvs: [{ extra: changed }],
    }),
  ])
  return stored.status === 'fulfilled'
}

/** After the last claim: nobody's card offers the packet any longer. */
export const markRedPacketClaimed = (card: Card) =>
  changeCard<typeof CustomMessageType.RED_PACKET>(card, { isClaimed: true })
