import type { GroupNotification } from '@/api/records/group'
import { CustomMessageType, GroupNotifiStatus, GroupNotifiType, GroupPermissionType } from '@/base/enums'
import { getGroupWord } from '@/messages/group-notice'
import { roleFields } from '../messages/between-roles'
import { groupRow, member, selectMembers, type MemberRow } from './groups'
import { Refusal, type Call } from '../handler'
import { text } from '../arguments'
import { recordEvent, type NewEvent } from './events'
import type { GroupMember } from '../messaging/back-end'
import { checkMayReachGroup } from '../friends/teens'
import { levelAt } from '../roles/levels'
import type { Database } from '../database'
import { maySpeak } from '../moderation/mutes'
import { userRoleRow } from '../roles/user-roles'
import type { World } from '../world'

const { MEMBER, OWNER } = GroupPermissionType

/**
 * The group, for whoever has at least this permission in it. `me` is the member that acts: the acting role, or the
 * highest of the account's where the operation names none.
 */
export function groupFor(call: Call, id: unknown, permission: number = MEMBER, roleIds = call.roleIds) {
  const { database, account } = call
  call.checked(id)
  const group = groupRow(database, text(id))
  const [me] = selectMembers(
    database,
    `groupId = ?1 and userId = ?2 and permissionType >= ?3 and (?4 = '[]' or userRoleId in (select value from json_each(?4)))
     order by permissionType desc, isSelect desc`,
    group.id,
    account.id,
    permission,
    JSON.stringify(roleIds),
  )
  if (!me) throw new Refusal(permission ? '您没有权限' : '该角色不在群聊中')
  return { ...group, me }
}

export function addMember(
  database: Database,
  groupId: string,
  userRoleId: string,
  permissionType = 0,
  now = Date.now(),
) {
  const { userId } = userRoleRow(database, userRoleId)!
  const isFirst = !selectMembers(database, 'groupId = ? and userId = ?', groupId, userId).length
  database.insert('groupMembers', { groupId, userRoleId, permissionType, isSelect: isFirst, joinedAt: now })
}

/** Another of the account's roles acts from now on, if there is one. */
export function removeMember(database: Database, { groupId, userRoleId, userId, isSelect }: MemberRow) {
  database.run('delete from groupMembers where groupId = ? and userRoleId = ?', groupId, userRoleId)
  const [next] = selectMembers(database, 'groupId = ? and userId = ? order by joinedAt', groupId, userId)
  if (isSelect && next) selectMember(database, next)
}

export const selectMember = (database: Database, { groupId, userRoleId, userId }: MemberRow) =>
  void database.run(
    `update groupMembers set isSelect = userRoleId = ?
     where groupId = ? and userRoleId in (select id from userRoles where userId = ?)`,
    userRoleId,
    groupId,
    userId,
  )

/** The account's part of the group, whatever the number of its roles in it. */
export function accountsInGroup(database: Database, groupId: string): GroupMember[] {
  const accounts = new Map<string, MemberRow[]>()
  const members = selectMembers(
    database,
    'groupId = ? and groupId in (select id from roleGroups where dissolvedAt is null)',
    groupId,
  )
  for (const one of members) accounts.set(one.userId, [...(accounts.get(one.userId) ?? []), one])
  return [...accounts].map(([userID, roles]) => {
    const permission = Math.max(...roles.map(({ permissionType }) => permissionType))
    return {
      userID,
      role: permission === GroupPermissionType.OWNER ? 'Owner' : permission ? 'Admin' : 'Member',
      joinTime: Math.floor(Math.min(...roles.map(({ joinedAt }) => joinedAt)) / 1000),
      muteUntil: Math.ceil(Math.min(...roles.map(({ mutedUntil }) => mutedUntil ?? 0)) / 1000),
    }
  })
}

/** Also true for a role that is not in the group. */
export function isMutedInGroup(database: Database, groupId: string, userRoleId: string) {
  const found = member(database, groupId, userRoleId)
  if (!found || !maySpeak(database, userRoleId)) return true
  if ((found.mutedUntil ?? 0) > Date.now()) return true
  const { muteAllMember, talkLevel } = groupRow(database, groupId)
  if (muteAllMember && !found.permissionType) return true
  return found.permissionType !== OWNER && levelAt(userRoleRow(database, userRoleId)!.experience) < talkLevel
}

/** Refuses what a role would say in a group, or have said there in its name. */
export function checkMaySpeakIn(database: Database, groupId: string, userRoleId: string) {
  checkMayReachGroup(database, userRoleId, groupId)
  if (isMutedInGroup(database, groupId, userRoleId)) throw new Refusal('您已被禁言')
}

/** Of these the role's own account hears too, wherever it is. */
const personal: number[] = [
  GroupNotifiType.addgroup,
  GroupNotifiType.delgroupmember,
  GroupNotifiType.mute,
  GroupNotifiType.setgroupadmin,
  GroupNotifiType.cancelgroupadmin,
  GroupNotifiType.cancelmute,
]

/** Tells a group what has been done in it, and keeps it for the list of group notices. */
export function announce({ database, messaging }: World, event: NewEvent, line?: string) {
  const { groupId, type, from, to = from } = event
  const { groupName } = groupRow(database, groupId)
  // The request to join is in that list already.
  if (type !== GroupNotifiType.addgroup) recordEvent(database, event)
  const [actor, target] = [userRoleRow(database, from)!, userRoleRow(database, to)!]
  const notice = { notifiType: type, notifiStatus: GroupNotifiStatus.DONE, groupId }
  const words = {
    ...notice,
    groupName,
    roleNameA: actor.name,
    pidA: actor.pid,
    roleNameB: target.name,
    pidB: target.pid,
  }
  const joins = type === GroupNotifiType.addgroup
  const text = line ?? (joins ? `${target.name}(${target.pid})加入群聊` : getGroupWord(words as GroupNotification))
  messaging.pushNotice({ groupID: groupId, text, customData: { ...notice, fromUserId: actor.userId } })
  if (!personal.includes(type)) return
  const mutedUntil = type === GroupNotifiType.mute && member(database, groupId, to)?.mutedUntil
  messaging.pushNotice({
    userID: target.userId,
    text,
    customData: {
      ...notice,
      imMsgZovType: CustomMessageType.GROUP_NOTIFICATION,
      fromUserId: actor.userId,
      ...(mutedUntil && { shutupEndTime: new Date(mutedUntil).toISOString() }),
      ...roleFields(joins ? 'from' : 'to', target),
    },
  })
}
