import { GroupNotifiType as Type } from '@/base/enums'
import { sameId } from '@/base/ids'
import { events } from '@/host/events'
import type { Message } from '@/messaging/client/types'
import { database } from '@/messaging/store/database'
import { isDone, type Incoming } from './incoming'

/** Counts as unread, unlike what "administrator" says. */
const ANNOUNCER = 'administrator1'

const toldAsItIs: number[] = [
  Type.addgroup,
  Type.delgroupmember,
  Type.dissolvegroup,
  Type.mute,
  Type.setgroupadmin,
  Type.cancelgroupadmin,
  Type.cancelmute,
  Type.muteAllMembers,
  Type.cancelmuteAllMembers,
  Type.updategroupname,
]

const typeOf = ({ meta }: Incoming) => Number(meta.notifiType)

/** The line that a notice leaves in its group. */
export function noticeToStore(message: Incoming): Message | null {
  if (!isDone(message)) return null
  const type = typeOf(message)
  const isOwnLeaving = type === Type.quitgroup && sameId(message.meta.fromUserId, message.me)
  if (type === Type.notice || isOwnLeaving) return { ...message.source, from: ANNOUNCER }
  return toldAsItIs.includes(type) ? message.source : null
}

async function muteAll(groupId: string, muteAllMembers: 0 | 1) {
  await database.updateItemsById({ tableName: 'group', ids: [groupId], kvs: [{ muteAllMembers }] })
  events.emit('muteAllMembers', { id: groupId, val: muteAllMembers })
}

const changes: Record<number, (groupId: string) => unknown> = {
  [Type.muteAllMembers]: groupId => muteAll(groupId, 1),
  [Type.cancelmuteAllMembers]: groupId => muteAll(groupId, 0),
  [Type.mute]: () => events.emit('muteOneRoleInGroup'),
  [Type.cancelmute]: () => events.emit('muteOneRoleInGroup'),
  [Type.notice]() {
    events.emit('TIM_CONVERSATION_LIST_UPDATED', { needGroupAPI: true })
    events.emit('c2cGrouprequest')
  },
}

/** What a notice to all members of a group changes. */
export const applyGroupNotice = (message: Incoming) =>
  isDone(message) && changes[typeOf(message)]?.(String(message.meta.groupId ?? message.to))
