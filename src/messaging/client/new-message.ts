import { uniqueId } from '@/base/random-ids'
import { serviceTime } from '@/base/service-clock'
import { randomBytes } from '@/host/app'
import type { Message, NewMessage, Payload } from './types'
import type { LocalFile } from './uploads'

/** A message as it stands before the service has given it its place and time. */
export function newMessage(
  from: string,
  type: string,
  { to, conversationType, payload, cloudCustomData, ID = uniqueId() }: NewMessage<Payload | LocalFile>,
): Message {
  return {
    ID,
    conversationID: conversationType + to,
    conversationType,
    from,
    to,
    flow: 'out',
    status: 'success',
    type,
    payload: payload as Payload,
    cloudCustomData,
    sequence: 0,
    random: new DataView(randomBytes(4).buffer).getUint32(0),
    time: Math.floor(serviceTime()),
    isRevoked: false,
    fromServer: false,
  }
}
