import { GroupPermissionType } from '@/base/enums'
import type { Database } from '../database'
import { startOf } from '../date-text'
import { groupConversation } from '../messaging/log'
import { member } from './groups'

/** How often a day a role may call everybody in a group. */
const A_DAY = 10

/** Counted in the messages themselves, so that nobody can call without being counted. */
export function countCalls(database: Database, groupId: string, userRoleId: string) {
  return database.one<{ count: number }>(
    `select count(*) as count from chatMessages where conversation = ? and time >= ?
       and customData like '%aiteall%' and instr(',' || (customData ->> 'aitestr') || ',', ',aiteall,') and customData ->> 'fromUserRoleId' = ?`,
    groupConversation(groupId),
    startOf('day') / 1000,
    userRoleId,
  )!.count
}

export const mayCallAll = (database: Database, groupId: string, userRoleId: string) =>
  (member(database, groupId, userRoleId)?.permissionType ?? 0) >= GroupPermissionType.ADMIN &&
  countCalls(database, groupId, userRoleId) < A_DAY
