import { genR2RSid } from '@/base/ids'
import { systemConversationId } from '@/messages/filing'
import { groupsOf, joinedAt } from '../groups/groups'
import type { Call } from '../handler'
import { userRoleRow } from '../roles/user-roles'

export const isInGroup = ({ database, account }: Call, groupId: string) =>
  groupsOf(database, account.id).some(({ id }) => id === groupId)

/** A message of a group, for an account that was in it by then. */
export function heardInGroup(call: Call, groupId: string, sequence: number) {
  const entry = isInGroup(call, groupId) && call.messaging.history.inGroup(groupId, sequence)
  return entry && entry.time >= joinedAt(call.database, groupId, call.account.id) ? entry : undefined
}

/** Lists keep the chats of groups that the account has left, or that were dissolved. */
const isGroup = ({ database }: Call, id: string) => Boolean(database.one('select 1 from roleGroups where id = ?', id))

/** Between one of the account's roles and any other, in a group, or the notices to it. */
export function isOwnChat(call: Call, sid: string) {
  const { id: ownId } = call.account
  call.checked(sid)
  const [, ...roleIds] = sid.match(/^R2R-([^-]+)-([^-]+)$/) ?? []
  if (!roleIds.length) return sid === systemConversationId(ownId) || isGroup(call, sid)
  const roles = roleIds.map(id => userRoleRow(call.database, id))
  return (
    sid === genR2RSid(roleIds) &&
    roles.every(role => role !== undefined) &&
    roles.some(({ userId }) => userId === ownId)
  )
}
