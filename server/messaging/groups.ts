import {
  MessagingError,
  messagingCodes,
  type Group,
  type GroupTipPayload,
  type NewGroup,
} from '@/messaging/client/types'
import type { Database } from '../database'
import type { BackEnd, GroupMember } from './back-end'
import { lastMessageOf } from './conversations'
import { groupConversation, seconds, type LogEntry, type MessageLog } from './log'

interface GroupRow {
  groupID: string
  name: string
  avatar: string
  introduction: string
  notification: string
  maxMemberCount: number
  createTime: number
  lastInfoTime: number
}

export type GroupProfile = GroupTipPayload['newGroupProfile']

const DEFAULT_MEMBER_LIMIT = 2000

export type Groups = ReturnType<typeof openGroups>

/** The groups' profiles. Who is in a group, and who owns it, the back end knows. */
export function openGroups(database: Database, log: MessageLog, backEnd: BackEnd) {
  const find = (groupID: string) => database.one<GroupRow>('select * from chatGroups where groupID = ?', groupID)
  const gone = (groupID: string) => new MessagingError(messagingCodes.GROUP_GONE, `No group ${groupID}`)

  /** Whoever does something in a group asks for its members first: a group without any is gone. */
  const members = (groupID: string) => {
    const found = find(groupID) ? backEnd.groupMembers(groupID) : []
    if (!found.length) throw gone(groupID)
    return found
  }

  /** All who are told of a group's change are told at once: who is in it is looked up for them together. */
  const listed = new Map<string, GroupMember[]>()
  function membersNow(groupID: string) {
    if (!listed.size) queueMicrotask(() => listed.clear())
    const found = listed.get(groupID) ?? backEnd.groupMembers(groupID)
    listed.set(groupID, found)
    return found
  }

  return {
    members,
    name: (groupID: string) => find(groupID)?.name ?? '',
    exists: (groupID: string) => Boolean(find(groupID)),

    create({ groupID, name, avatar = '', introduction = '', maxMemberCount = DEFAULT_MEMBER_LIMIT }: NewGroup) {
      const now = seconds()
      const times = { createTime: now, lastInfoTime: now }
      database.insert('chatGroups', { groupID, name, avatar, introduction, notification: '', maxMemberCount, ...times })
    },

    /** What is not given stays as it is. */
    change: (groupID: string, { groupName, avatar, introduction, notification }: GroupProfile) =>
      void database.run(
        `update chatGroups set name = ifnull(?, name), avatar = ifnull(?, avatar),
           introduction = ifnull(?, introduction), notification = ifnull(?, notification), lastInfoTime = ?
         where groupID = ?`,
        groupName,
        avatar,
        introduction,
        notification,
        seconds(),
        groupID,
      ),

    member(groupID: string, userID: string) {
      const member = members(groupID).find(one => one.userID === userID)
      if (!member) throw new MessagingError(messagingCodes.NOT_ALLOWED, `${userID} is not in group ${groupID}`)
      return member
    },

    /** The group as one account sees it; the last message is the newest, unless another is to be shown. */
    view(groupID: string, userID: string, message?: LogEntry): Group {
      const group = find(groupID)!
      const all = membersNow(groupID)
      const self = all.find(member => member.userID === userID)
      const last = message ?? log.newestShown(groupConversation(groupID), self?.joinTime)
      return {
        ...group,
        ownerID: all.find(member => member.role === 'Owner')?.userID ?? '',
        selfInfo: { role: self?.role ?? '' },
        memberCount: all.length,
        joinOption: 'NeedPermission',
        inviteOption: 'NeedPermission',
        ...(last && { lastMessage: lastMessageOf(userID, last) }),
      }
    },
  }
}
