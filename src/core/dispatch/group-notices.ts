import { GroupNotifiType as Type } from '@/base/enums'
import { sameId } from '@/base/ids'
import { tableOf } from '@/base/table-of'
import { events } from '@/host/events'
import type { Message } from '@/messaging/client/types'
import { database } from '@/messaging/store/database'
import { chatDraftKey, dropDraft } from '@/messaging/store/drafts'
import { syncOwnRoles } from '@/messaging/sync/group-list'
import { isDone, type Incoming } from './incoming'

/** Notices are stored under this sender: those of "administrator" would not count as unread. */
const ANNOUNCER = 'administrator1'

const toldAsItIs: number[] = [
  Type.addgroup,
  Type.delgroupmember,
  Type.dissolvegroup,
  Type.mute,
  Type.transferowner,
  Type.setgroupadmin,
  Type.cancelgroupadmin,
  Type.cancelmute,
  Type.muteAllMembers,
  Type.cancelmuteAllMembers,
  Type.updategroupname,
]

const typeOf = ({ meta }: Incoming) => Number(meta.notifiType)
const isOwnLeaving = (message: Incoming) =>
  typeOf(message) === Type.quitgroup && sameId(message.meta.fromUserId, message.me)

/** The line that a notice leaves in its group. */
export function noticeToStore(message: Incoming): Message | null {
  if (!isDone(message)) return null
  const type = typeOf(message)
  if (type === Type.notice || isOwnLeaving(message)) return { ...message.source, from: ANNOUNCER }
  return toldAsItIs.includes(type) ? message.source : null
}

async function muteAll(groupId: string, muteAllMembers: 0 | 1) {
  await database.updateItemsById({ tableName: 'group', ids: [groupId], kvs: [{ muteAllMembers }] })
  events.emit('muteAllMembers', { id: groupId, val: muteAllMembers })
}

const changes: Record<number, (groupId: string) => unknown> = tableOf({
  [Type.muteAllMembers]: groupId => muteAll(groupId, 1),
  [Type.cancelmuteAllMembers]: groupId => muteAll(groupId, 0),
  [Type.mute]: () => events.emit('muteOneRoleInGroup'),
  [Type.cancelmute]: () => events.emit('muteOneRoleInGroup'),
  [Type.notice]() {
    events.emit('TIM_CONVERSATION_LIST_UPDATED', { needGroupAPI: true })
    events.emit('c2cGrouprequest')
  },
})

/** What a notice to all members of a group changes. */
export async function applyGroupNotice(message: Incoming) {
  if (!isDone(message)) return
  const groupId = String(message.meta.groupId ?? message.to)
  // A role that left on another device of the user's.
  const isOut = isOwnLeaving(message) && !(await syncOwnRoles(groupId)).length
  // The list would show the draft in place of the line that tells why the group is closed.
  if (isOut || typeOf(message) === Type.dissolvegroup) await dropDraft(message.me, chatDraftKey(groupId))
  await changes[typeOf(message)]?.(groupId)
  events.emit('Groupupdate', { groupId })
}
