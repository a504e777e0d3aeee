import type { GroupDialogue } from '@/api/records/group'
import { GroupNotifiType } from '@/base/enums'
import { readExtra } from '@/base/read-extra'
import { messageKind } from '@/messages/kinds'
import type { Account } from '../accounts/accounts'
import { joinedAt } from './groups'
import type { World } from '../world'

type Tag = Exclude<keyof GroupDialogue, 'id' | 'isDelete' | 'isPinned'>

function tagOf(customData: string, userId: string): Tag | undefined {
  const { notifiType, imMsgZovType, aitestr = '', extra } = readExtra(customData)
  const mentioned = String(aitestr).split(',')
  if (notifiType === GroupNotifiType.notice) return 'noticeMsgList'
  if (mentioned.includes(userId) || mentioned.includes('aiteall')) return 'atMsgList'
  const { designatedUserId = userId } = readExtra(extra)
  return designatedUserId === userId ? (messageKind(imMsgZovType).groupList ?? undefined) : undefined
}

/** The sequences of the unread messages that give a group its tag in the chat home. */
export function groupDialogue({ database, messaging }: World, { id: userId }: Account, groupId: string): GroupDialogue {
  const lists: Record<Tag, number[]> = {
    noticeMsgList: [],
    atMsgList: [],
    giftMsgList: [],
    redPacketMsgList: [],
    exclusiveredPacketMsgList: [],
  }
  const since = joinedAt(database, groupId, userId)
  for (const { sequence, customData } of messaging.history.unreadInGroup(userId, groupId, since)) {
    const tag = tagOf(customData, userId)
    if (tag) lists[tag].push(sequence)
  }
  const state = messaging.sessionStates(userId).find(({ id }) => id === groupId)
  return { id: groupId, ...lists, ...(state && { isDelete: state.isDelete, isPinned: state.isPinned }) }
}
