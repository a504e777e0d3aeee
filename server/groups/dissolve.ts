import { DAY } from '@/base/durations'
import { GroupNotifiType, messageTypes } from '@/base/enums'
import { ADMINISTRATOR, groupConversation } from '../messaging/log'
import type { World } from '../world'
import { selectGroups, selectMembers } from './groups'
import { announce } from './members'

/** In a group of so few somebody has to speak once in so many days. */
const patience = [
  { members: 1, days: 7 },
  { members: 2, days: 14 },
]

export function dissolve(world: World, groupId: string, roleId: string) {
  announce(world, { groupId, type: GroupNotifiType.dissolvegroup, from: roleId })
  world.database.run('update roleGroups set dissolvedAt = ? where id = ?', Date.now(), groupId)
}

/** Ends the groups that their founders were left alone with. */
export function dissolveIdle(world: World) {
  const { database } = world
  for (const { members, days } of patience) {
    const since = Date.now() - days * DAY
    const small = selectGroups(database, 'existLimit between 1 and ? and createdAt < ?', members, since)
    for (const { id } of small) {
      const isAlive = database.one(
        'select 1 from chatMessages where conversation = ? and time >= ? and sender <> ? and type <> ?',
        ...[groupConversation(id), Math.floor(since / 1000), ADMINISTRATOR, messageTypes.MSG_GROUP_TIP],
      )
      const [owner] = selectMembers(database, 'groupId = ? order by permissionType desc', id)
      if (!isAlive) dissolve(world, id, owner!.userRoleId)
    }
  }
}
