import { GroupNotifiType, GroupPermissionType } from '@/base/enums'
import type { World } from '../world'
import { dissolve } from './dissolve'
import { selectMembers, type MemberRow } from './groups'
import { announce, removeMember } from './members'

const { OWNER } = GroupPermissionType

/**
 * Another role of the owner's account that stays in the group owns it from now on, else the next in rank, then in time.
 * Answers false where nobody is left.
 */
function handOn(world: World, { groupId, userId, userRoleId: from }: MemberRow, leaving: string) {
  const { database, messaging } = world
  const [heir] = selectMembers(
    database,
    `groupId = ? and userRoleId not in (select value from json_each(?)) and not isHide
     order by userId = ? desc, permissionType desc, joinedAt`,
    ...[groupId, leaving, userId],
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

/** Takes roles that are no more out of their groups, which go on without them. */
export function leaveAllGroups(world: World, roleIds: string[]) {
  const { database } = world
  const leaving = JSON.stringify(roleIds)
  const places = selectMembers(
    database,
    `userRoleId in (select value from json_each(?))
       and groupId in (select id from roleGroups where dissolvedAt is null) order by permissionType`,
    leaving,
  )
  for (const me of places) {
    const { groupId, userRoleId: from } = me
    if (me.permissionType === OWNER && !handOn(world, me, leaving)) {
      dissolve(world, groupId, from)
      continue
    }
    announce(world, { groupId, type: GroupNotifiType.quitgroup, from })
    removeMember(database, me)
  }
}

/** Those that were deleted when their groups still kept them: nobody could let anybody in where they are the owners. */
export function leaveForDeletedRoles(world: World) {
  const { database } = world
  const deleted = selectMembers(
    database,
    'isHide and groupId in (select id from roleGroups where dissolvedAt is null)',
  ).map(({ userRoleId }) => userRoleId)
  database.transaction(() => leaveAllGroups(world, deleted))
}
