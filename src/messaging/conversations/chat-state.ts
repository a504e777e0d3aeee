import { chatApi } from '@/api'
import type { ConversationState } from '@/api/records/message'
import { untilAnswered } from '@/api/until-answered'
import { serviceTime } from '@/base/service-clock'
import { events } from '@/host/events'
import { toast } from '@/host/notices'
import { messaging } from '../current-client'
import { forgetUnsentIn } from '../send/unsent'
import { database } from '../store/database'
import { useGroupInfoData } from '../sync/group-states'
import { noteOwnChange } from '../sync/history'

/** A conversation or a group, as a list holds it. */
interface ChatRef {
  id: string
  isgroup: boolean
  istop: number
  /** 1 with a friend, else it is a greeting. */
  friendRelationStatus?: number | null
}

const tableOf = ({ isgroup }: Pick<ChatRef, 'isgroup'>) => (isgroup ? 'group' : 'conversation')

/** Every open list reads the row again, and the unread totals are counted anew. */
const tellChanged = ({ id, isgroup }: Pick<ChatRef, 'id' | 'isgroup'>) =>
  events.emit('TIM_CONVERSATION_LIST_UPDATED', isgroup ? { groupIds: [id] } : { c2cSids: [id] })

async function write(chat: Pick<ChatRef, 'id' | 'isgroup'>, values: Record<string, number>) {
  await database.updateItemsById({ tableName: tableOf(chat), ids: [chat.id], kvs: [values] })
  tellChanged(chat)
}

/**
 * Answers whether the work succeeded. It asks the back end before it changes the device, since only the back end can
 * refuse.
 */
async function succeeds(work: () => Promise<unknown>) {
  try {
    await work()
    return true
  } catch {
    return false
  }
}

async function setState(state: Pick<ConversationState, 'id'> & Partial<ConversationState>) {
  await chatApi.setconversationstate(state)
  noteOwnChange()
}

export const togglePinConversation = (chat: ChatRef, isPinned: boolean) =>
  succeeds(async () => {
    await untilAnswered(() => setState({ id: chat.id, isPinned: isPinned ? 1 : 0, isDelete: 0 }), {
      settings: [`isPinned ${chat.id}`],
    })
    await write(chat, { istop: isPinned ? 1 : 0 })
  })

/** Of a one-to-one conversation: whether its new messages call for attention. */
export const muteConversation = (id: string, isMuted: boolean) =>
  succeeds(async () => {
    const flag = isMuted ? 1 : 0
    await untilAnswered(() => setState({ id, isMuted: flag }), { settings: [`isMuted ${id}`] })
    await write({ id, isgroup: false }, { isMuted: flag })
  })

/**
 * Deletes a conversation's messages and takes it off the lists until a new message comes, even if that is meanwhile.
 */
export async function deleteConversation(chat: ChatRef) {
  const isDone = await succeeds(async () => {
    const last = await database.queryNewestSequence(tableOf(chat), chat.id)
    const deleted = { id: chat.id, isPinned: chat.istop ? 1 : 0, isDelete: 1 } as const
    // Ends the tries to pin the chat that have no answer yet: they would bring it back.
    await untilAnswered(() => setState(deleted), { pauses: [], settings: [`isPinned ${chat.id}`] })
    if (chat.isgroup) await database.clearChatMessagesByGROUPSid(chat.id, last)
    else await database.clearChatMessagesByC2CSid(chat.id, last)
    await forgetUnsentIn(chat.id)
    tellChanged(chat)
    events.emit('CHAT_CLEARED', chat.id)
  })
  if (!isDone) toast('删除失败，请重试')
  return isDone
}

export const markConversationAsRead = (chat: Pick<ChatRef, 'id' | 'isgroup'>) =>
  succeeds(async () => {
    await database.markChatRead(chat.id)
    tellChanged(chat)
    const { items } = await database.queryItemsbykey({ tableName: tableOf(chat), key: 'id', keyvalue: chat.id })
    const [row] = items as ((typeof items)[number] & { conversationID?: string })[]
    if (!row) return
    const { conversationID = `GROUP${chat.id}`, lastReadSequence } = row
    // If the service can't be reached, the next sync tells it.
    messaging.client?.markRead(conversationID, chat.id, Number(lastReadSequence) || 0).catch(() => {})
  })

/** The newest message counts as unread again. A greeting can be marked even when its messages were taken back. */
export const markConversationAsUnread = (chat: ChatRef) =>
  succeeds(async () => {
    const newest = { sid: chat.id, limit: 2 }
    const { items } = chat.isgroup
      ? await database.queryRecentnodelGroupMessageList(newest)
      : await database.queryRecentnodelMessageList(newest)
    const isGreeting = !chat.isgroup && !chat.friendRelationStatus
    if (!items.length && !isGreeting) throw new Error('There is nothing to read')
    const lastReadTime = items[0]?.time ?? Math.floor(serviceTime())
    await write(chat, { lastReadTime, unread: 1, isMarkedUnread: 1 })
  })

/** Whoever leaves a chat has read it. */
async function onLeave({
  sid,
  isGroup,
  readStatePromise,
}: {
  sid: string
  isGroup: boolean
  readStatePromise?: Promise<boolean>
}) {
  const isMarked = await readStatePromise?.catch(() => false)
  if (isGroup) useGroupInfoData().clearOneGroupInfo(sid)
  if (isMarked) tellChanged({ id: sid, isgroup: true })
  else await markConversationAsRead({ id: sid, isgroup: isGroup })
}

/** Once, at launch: a chat may be left while no list is open. */
export const markReadOnLeave = () => events.on('chatDetailLeave', onLeave)
