import { toRaw } from 'vue'
import { commonApi } from '@/api'
import { session } from '@/api/session'
import { CustomMessageType as Kind, FromRoleType, messageTypes } from '@/base/enums'
import { Msg } from '@/base/event-names'
import { uniqueId } from '@/base/ids'
import { events } from '@/host/events'
import { toast } from '@/host/notices'
import { fromClient } from '@/messages/message'
import { groupMessageRow, messageRow } from '@/messages/rows'
import type { Message, NewMessage, Payload, SendOptions } from '../client/types'
import { messaging } from '../current-client'
import { decodeDisplayFields } from '../store/display-fields'
import { MessageSync } from '../sync/message-sync'
import { checkContent, Refused, type CheckedContent } from './content-check'
import type { SendContext, SentRow } from './context'
import { buildCloudCustomData, speakerRole } from './custom-data'
import { awaitImSdkReady } from './ready'
import { reportSendError, toastSendError } from './send-error'
import { useShieldStatus } from './shield-status'

/** Who a notification names: the sending role, and in groups the group. */
export interface PushNames {
  sender: string
  group?: string
}

/** What one kind of message sends. */
export interface Draft {
  /** Absent: a plain message of the conversation. */
  kind?: number
  /** Where the caller does not tell it. */
  roleType?: number
  element: 'Text' | 'Image' | 'Video' | 'Audio' | 'Custom'
  payload: Record<string, unknown>
  /** What the row shows while the message's file is still on the device. */
  localPayload?: Payload
  /** JSON text. */
  extra?: string
  push(names: PushNames): { title: string; description: string }
  check?: CheckedContent
  /** The messaging service leaves it to the back end's check. */
  skipsModeration?: boolean
  usageEvent?: string
  /** The text of a failure in place of the reason's; with an empty one the page tells it. */
  failure?: string
  /** For what may be sent only once, however often it is tried. */
  ID?: string
}

type Options = SendContext & { roleType?: number }

/** A message from the moment it was written. */
interface Delivery {
  draft: Draft
  context: SendContext
  ID: string
  cloudCustomData: string
  callStack?: string
}

const conversationType = ({ group }: SendContext) => (group ? messageTypes.GROUP : messageTypes.C2C)

function createMessage({ draft, context, ID, cloudCustomData }: Delivery, payload = draft.payload) {
  const create = messaging.client![`create${draft.element}Message`] as (message: NewMessage<any>) => Message
  return create({ to: context.toId, conversationType: conversationType(context), payload, cloudCustomData, ID })
}

function rowOf(message: Message) {
  const read = fromClient(message)
  return (read.inGroup ? groupMessageRow(read) : decodeDisplayFields('message', messageRow(read))) as SentRow
}

function sendingRow(delivery: Delivery): SentRow {
  const message = createMessage(delivery, delivery.draft.localPayload as Draft['payload'] | undefined)
  const id = `temp_${delivery.ID}`
  return { ...rowOf(message), id, _tempId: id, _renderKey: id, status: 'sending' }
}

const last = new Map<string, Promise<unknown>>()

/** Messages of one conversation go out in the order in which they were written, however long each takes to prepare. */
async function inTurn<Result>(conversation: string, preparation: Promise<Result>) {
  const mine = Promise.allSettled([last.get(conversation), preparation])
  last.set(conversation, mine)
  await mine
  if (last.get(conversation) === mine) last.delete(conversation)
  return preparation
}

async function prepare({ draft, context }: Delivery) {
  await awaitImSdkReady()
  return checkContent(draft.check, context)
}

export function buildOfflinePushInfo({ title, description }: { title?: string; description?: string }): SendOptions {
  return {
    offlinePushInfo: {
      title: title || '云栖屿',
      description: description || '发送了一条消息',
      androidOPPOChannelID: 'IM',
      androidHonorImportance: 'NORMAL',
      extension: JSON.stringify({ entity: {} }),
    },
  }
}

function sendOptions({ draft, context: { fromRole, group } }: Delivery): SendOptions {
  const sender = speakerRole(fromRole).userRoleName ?? ''
  const names = { sender, group: group && (group.name ?? group.groupName ?? '') }
  return {
    ...buildOfflinePushInfo(draft.push(names)),
    ...(draft.skipsModeration && { messageControlInfo: { excludedFromContentModeration: true } }),
  }
}

/** The same as from the service, but nobody else gets it. */
const pretendSent = (message: Message): Message => ({
  ...message,
  sequence: Date.now(),
  time: Math.floor(Date.now() / 1000),
})

/** The message is out: whatever goes wrong from here on must not look like a failed send. */
async function store(message: Message, delivery: Delivery) {
  // The account may have changed since; its next login brings the message.
  if (delivery.context.skipDbSync || message.from !== session.userId()) return
  try {
    if (delivery.context.group) await MessageSync.syncGroupMessagesFromIM([message])
    else await MessageSync.syncMessagesFromIM([message])
  } catch (error) {
    reportSendError({ ...delivery, message, error: error as Error })
  }
}

async function transmit(delivery: Delivery): Promise<Message> {
  const verdict = await inTurn(delivery.context.toId, prepare(delivery))
  const message = createMessage(delivery)
  if (verdict === 'pretend') return pretendSent(message)
  const answer = await messaging.client!.sendMessage(message, sendOptions(delivery))
  const { usageEvent } = delivery.draft
  if (usageEvent) commonApi.eventInfo({ event: usageEvent }).catch(() => {})
  return answer.data.message
}

function fail(row: SentRow, delivery: Delivery, error: Error) {
  row.status = 'failed'
  if (row.showTouziMoving) row.showTouziMoving = false
  if (error instanceof Refused) return
  const { failure } = delivery.draft
  if (failure === undefined) toastSendError(error as { code?: number })
  else if (failure) toast(failure)
  reportSendError({ ...delivery, message: createMessage(delivery), error })
}

async function deliver(row: SentRow, delivery: Delivery): Promise<SentRow> {
  const { list, skipDbSync } = delivery.context
  let message: Message
  try {
    message = await transmit(delivery)
  } catch (error) {
    fail(row, delivery, error as Error)
    throw error
  }
  await store(message, delivery)
  if (list) list.settle(row, rowOf(message))
  else if (!skipDbSync) events.emit(Msg.TIM_MESSAGE_RECEIVED)
  return row
}

/** What a failed row sends again. */
const deliveries = new WeakMap<object, Delivery>()

function start(row: SentRow, delivery: Delivery) {
  const shown = delivery.context.list?.add(row) ?? row
  deliveries.set(toRaw(shown), delivery)
  const sent = deliver(shown, delivery)
  sent.catch(() => {}) // the row shows it, also to callers that do not wait
  return sent
}

/**
 * Makes the sender of one kind. It shows the message at once, and resolves with its row when the service has it; after a
 * failure, which the row and a toast tell, it rejects.
 */
export const createSender =
  <Content extends object>(describe: (content: Content & Options) => Draft) =>
  (message: Content & Options): Promise<SentRow> => {
    const draft = describe(message)
    const { fromRole, toRole, group, genCustomDataFn = buildCloudCustomData } = message
    const delivery: Delivery = {
      draft,
      context: message,
      ID: draft.ID ?? uniqueId(),
      cloudCustomData: genCustomDataFn({
        roleType: message.roleType ?? draft.roleType ?? FromRoleType.SKIN_ON,
        imMsgZovType: draft.kind ?? (group ? Kind.C2CGROUP_MESSAGE : Kind.C2C_MESSAGE),
        fromRole,
        toRole,
        extraStr: draft.extra,
      }),
      callStack: new Error().stack?.split('\n').slice(2, 7).join('\n'),
    }
    return start(sendingRow(delivery), delivery)
  }

/** Sends a failed message again. The service knows it by its id, so it can't arrive twice. */
export async function retryFailedMessage(row: SentRow) {
  const delivery = deliveries.get(toRaw(row))
  if (!delivery || row.status !== 'failed') return
  const { list, fromRole, toRole } = delivery.context
  row.status = 'sending'
  const isBlocked = await useShieldStatus()
    .interceptShieldedUser({
      sourceUserRoleId: speakerRole(fromRole).userRoleId,
      targetUserRoleId: toRole?.userRoleId,
      action: '发送',
    })
    .catch(() => false) // the service refuses it then
  if (isBlocked) return void (row.status = 'failed')
  list?.remove(row)
  await start(row, delivery).catch(() => {})
}
