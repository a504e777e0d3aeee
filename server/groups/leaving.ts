import { GroupNotifiType, GroupPermissionType } from '@/base/enums'
import type { World } from '../world'
import { dissolve } from './dissolve'
import { selectMembers, type MemberRow } from './groups'
import { announce, removeMember } from './members'

const { OWNER } = GroupPermissionType

/** The next in rank, then in time, owns the group from now on. Answers false where nobody is left. */
function handOn(world: World, { groupId, userId, userRoleId: from }: MemberRow) {
  const { database, messaging } = world
  const [heir] = selectMembers(
    database,
    'groupId = ? and userId <> ? and not isHide order by permissionType desc, joinedAt',
    ...[groupId, userId],
  )
  if (!heir) return false
  const { userRoleId: to, userId: ownerID } = heir
  database.run(
    'update groupMembers set permissionType = ? where groupId = ? and userRoleId = ?',
    ...[OWNER, groupId, to],
  )
  announce(world, { groupId, type: GroupNotifiType.transferowner, from, to })
  messaging.changeGroup(groupId, { ownerID })
  return true
}

/** Takes an account that is no more out of its groups, which go on without it. */
export function leaveAllGroups(world: World, userId: string) {
  const { database } = world
  const places = selectMembers(
    database,
    `userId = ? and groupId in (select id from roleGroups where dissolvedAt is null) order by permissionType`,
    userId,
  )
  for (const me of places) {
    const { groupId, userRoleId: from } = me
    if (me.permissionType === OWNER && !handOn(world, me)) {
      dissolve(world, groupId, from)
      continue
    }
    announce(world, { groupId, type: GroupNotifiType.quitgroup, from })
    removeMember(database, me)
  }
}
