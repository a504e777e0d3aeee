import type { GroupInfo, GroupMember } from '@/api/records/group'
import { messageTypes } from '@/base/enums'
import type { Account } from '../accounts/accounts'
import { flag } from '../arguments'
import type { Database, SqlValue } from '../database'
import { Refusal } from '../handler'
import { groupHistoryMessage } from '../messaging/history'
import type { World } from '../world'
import { userRoleRecordsById } from '../roles/user-roles'
import { titleAt, titleStages } from './titles'

export interface GroupRow {
  id: string
  groupName: string
  groupHead: string
  groupDesc: string
  upperLimit: number
  muteAllMember: 0 | 1
  openStageSwitch: 0 | 1
  showLevel: 0 | 1
  showRank: 0 | 1
  talkLevel: number
  hasAssistant: 0 | 1
  existLimit: number
}

export interface MemberRow {
  groupId: string
  userRoleId: string
  userId: string
  permissionType: number
  isSelect: 0 | 1
  mutedUntil: number | null
  joinedAt: number
}

/** How many messages a group's entry in the sync brings along. */
const MESSAGES_WITH_GROUP = 30

/** Groups that exist, by a condition on `roleGroups`. */
export const selectGroups = (database: Database, rest: string, ...values: SqlValue[]) =>
  database.all<GroupRow>(
    `select roleGroups.*, (select count(*) from groupMembers where groupId = roleGroups.id) as existLimit
     from roleGroups where dissolvedAt is null and ${rest}`,
    ...values,
  )

export function groupRow(database: Database, id: string) {
  const [group] = selectGroups(database, 'id = ?', id)
  if (!group) throw new Refusal('群聊不存在或已被解散')
  return group
}

export const isGroupOf = `id in (
  select groupId from groupMembers join userRoles on userRoles.id = userRoleId where userId = ?)`

/** The groups that an account is in with any of its roles, always in the same order. */
export const groupsOf = (database: Database, userId: string) =>
  selectGroups(database, `${isGroupOf} order by id`, userId)

export const selectMembers = (database: Database, rest: string, ...values: SqlValue[]) =>
  database.all<MemberRow>(
    `select groupMembers.*, userId from groupMembers join userRoles on userRoles.id = userRoleId where ${rest}`,
    ...values,
  )

export const member = (database: Database, groupId: string, userRoleId: string) =>
  selectMembers(database, 'groupId = ? and userRoleId = ?', groupId, userRoleId)[0]

export function memberRecords(database: Database, members: MemberRow[], notifyLevel: 0 | 1 = 0): GroupMember[] {
  const roles = userRoleRecordsById(
    database,
    members.map(({ userRoleId }) => userRoleId),
  )
  const titles = new Map([...new Set(members.map(({ groupId }) => groupId))].map(id => [id, titleStages(database, id)]))
  return members.map(({ groupId, userRoleId, permissionType, isSelect, mutedUntil }) => {
    const groupUser = roles.get(userRoleId)!
    const isMuted = mutedUntil !== null && mutedUntil > Date.now()
    return {
      id: `${groupId}-${userRoleId}`,
      groupId,
      groupUser,
      permissionType,
      isSelect,
      shutupEndTime: isMuted ? new Date(mutedUntil).toISOString() : null,
      notifyLevel,
      groupLevel: groupUser.level,
      groupRank: titleAt(titles.get(groupId)!, groupUser.level),
      itemMap: groupUser.itemMap,
    }
  })
}

const ownMembers = (database: Database, groupId: string, userId: string) =>
  selectMembers(database, 'groupId = ? and userId = ? order by joinedAt, userRoleId', groupId, userId)

/** What a group shows to anybody. */
export const groupProfile = ({ hasAssistant: _, ...group }: GroupRow): Partial<GroupInfo> & { id: string } => group

/** Seconds: when the account's first role joined. */
export const joinedAt = (database: Database, groupId: string, userId: string) =>
  Math.floor(Math.min(...ownMembers(database, groupId, userId).map(one => one.joinedAt)) / 1000)

/** The group as one of its accounts sees it. */
export function groupInfo({ database, messaging }: World, { id: userId }: Account, group: GroupRow) {
  const members = ownMembers(database, group.id, userId)
  const last = members.length ? messaging.history.lastOfGroup(group.id) : undefined
  return {
    ...groupProfile(group),
    isAdmin: flag(members.some(({ permissionType }) => permissionType)),
    myGroupMember: memberRecords(database, members, flag(messaging.isSilent(userId, group.id))),
    lastImGroupMsg: last ? groupHistoryMessage(userId, last) : null,
    lastReadTime: messaging.history.groupReadTo(userId, group.id),
  }
}

/** With its messages since a time in seconds, oldest first. */
export function groupWithMessages(world: World, account: Account, group: GroupRow, since: number) {
  const { database, messaging } = world
  const start = Math.max(since, joinedAt(database, group.id, account.id))
  const messages = messaging.history
    .ofSession(account.id, group.id, { since: start, limit: MESSAGES_WITH_GROUP })
    .filter(({ type, attention }) => attention && type !== messageTypes.MSG_GROUP_TIP)
  return {
    ...groupInfo(world, account, group),
    msgVos: { dataList: messages.map(entry => groupHistoryMessage(account.id, entry)).reverse() },
  }
}
