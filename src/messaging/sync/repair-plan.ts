import { genR2RSid, sameId } from '@/base/ids'
import { friendRoles, mineColumns, peerColumns, receiverColumns, senderColumns, type RoleRef } from '@/messages/roles'
import type { ConversationRow, FriendRow, MessageRow } from '../store/tables'

// One-to-one data is filed by the pair of roles. Older apps wrote some rows that break this: messages with one role on
// both sides, and conversations whose roles are not those of their id. The friend list proves where they belong.

type SkipReason =
  | 'conversation_friend_missing'
  | 'conversation_role_orientation_ambiguous'
  | 'self_account_message_ambiguous'
  | 'physical_user_invalid'
  | 'conversation_id_mismatch'
  | 'friend_not_unique'

export interface MessageRepair {
  messageId: string
  sourceRoleSessionId: string
  targetRoleSessionId: string
  meRole: RoleRef
  peerRole: RoleRef
  updates: Record<string, unknown>
}

interface ConversationRepair {
  conversationId: string
  conversationID: string
  meRole: RoleRef
  peerRole: RoleRef
  updates: Record<string, unknown>
}

type Side = RoleRef & { userId: string }

const sidesOf = (friend: FriendRow): Side[] => Object.values(friendRoles(friend))

const sideOfUser = (friend: FriendRow, userId: string) => sidesOf(friend).find(side => sameId(side.userId, userId))
const sideOfRole = (friend: FriendRow, roleId: string) => sidesOf(friend).find(side => sameId(side.userRoleId, roleId))

export const rolePairId = (a: unknown, b: unknown) => genR2RSid([a, b])

export const parseRolePairId = (id: string) =>
  /^R2R-([^-]+)-([^-]+)$/.exec(id)?.slice(1) as [string, string] | undefined

const isDeleted = ({ isdel }: { isdel: number }) => Number(isdel) === 1

/** The account on the other side of a friendship, as the messaging service names the conversation. */
const conversationWith = (friend: FriendRow, me: string) =>
  `C2C${sameId(friend.userIdA, me) ? friend.userIdB : friend.userIdA}`

function planConversation(
  row: ConversationRow,
  friends: FriendRow[],
  me: string,
): Omit<ConversationRepair, 'conversationId' | 'conversationID'> | SkipReason | undefined {
  const pair = parseRolePairId(row.id)
  if (row.conversationType !== 'C2C' || isDeleted(row) || !pair || pair[0] === pair[1]) return undefined
  const { meUserRoleId, peerUserRoleId } = row
  if (meUserRoleId && peerUserRoleId && rolePairId(meUserRoleId, peerUserRoleId) === row.id) return undefined

  const friend = friends.find(
    candidate =>
      rolePairId(candidate.userRoleIdA, candidate.userRoleIdB) === row.id &&
      conversationWith(candidate, me) === row.conversationID,
  )
  if (!friend) return 'conversation_friend_missing'
  const own = pair.filter(roleId => sameId(sideOfRole(friend, roleId)?.userId, me))
  const mine = pair.find(roleId => roleId === String(meUserRoleId)) ?? (own.length === 1 ? own[0] : undefined)
  if (!mine) return 'conversation_role_orientation_ambiguous'
  const meRole = sideOfRole(friend, mine)
  const peerRole = sideOfRole(friend, pair[0] === mine ? pair[1] : pair[0])
  if (!meRole || !peerRole) return 'conversation_friend_missing'
  return {
    meRole,
    peerRole,
    updates: { ...mineColumns(meRole), ...peerColumns(peerRole), friendRelationStatus: 1 },
  }
}

function planMessage(
  row: MessageRow,
  friends: FriendRow[],
  conversations: Map<string, ConversationRow>,
  me: string,
): Omit<MessageRepair, 'messageId'> | SkipReason | undefined {
  const roleId = row.fromUserRoleId
  if (row.conversationType !== 'C2C' || !roleId || roleId !== row.toUserRoleId) return undefined
  if (row.roleSessionId !== rolePairId(roleId, roleId)) return undefined

  const [sent, received] = [sameId(row.msgFrom, me), sameId(row.msgTo, me)]
  if (sent && received) return 'self_account_message_ambiguous'
  if (!sent && !received) return 'physical_user_invalid'
  const conversationID = `C2C${sent ? row.msgTo : row.msgFrom}`
  if (row.conversationID !== conversationID) return 'conversation_id_mismatch'

  const candidates = friends.flatMap(friend => {
    const [from, to] = [sideOfUser(friend, row.msgFrom), sideOfUser(friend, row.msgTo)]
    if (!from?.userRoleId || !to?.userRoleId || sameId(from.userRoleId, to.userRoleId)) return []
    if (![from.userRoleId, to.userRoleId].some(id => sameId(id, roleId))) return []
    const target = conversations.get(rolePairId(from.userRoleId, to.userRoleId))
    return target && target.conversationID === conversationID && !isDeleted(target) ? [{ from, to, target }] : []
  })
  const [only] = candidates
  if (!only || candidates.length > 1) return 'friend_not_unique'
  const { from, to, target } = only
  return {
    sourceRoleSessionId: row.roleSessionId,
    targetRoleSessionId: target.id,
    meRole: sent ? from : to,
    peerRole: sent ? to : from,
    updates: { roleSessionId: target.id, ...senderColumns(from), ...receiverColumns(to) },
  }
}

/** Decides for every misfiled row where it belongs, or why that can't be proven. Writes nothing. */
export function planInvalidC2CRepairs({
  currentUserId,
  conversations,
  friends,
  messages,
}: {
  currentUserId: string
  conversations: ConversationRow[]
  friends: FriendRow[]
  messages: MessageRow[]
}) {
  const repairs: MessageRepair[] = []
  const skipped: { messageId: string; reason: SkipReason }[] = []
  const conversationRepairs: ConversationRepair[] = []
  const conversationSkipped: { conversationId: string; reason: SkipReason }[] = []

  for (const row of conversations) {
    const plan = planConversation(row, friends, currentUserId)
    if (typeof plan === 'string') conversationSkipped.push({ conversationId: row.id, reason: plan })
    else if (plan) conversationRepairs.push({ conversationId: row.id, conversationID: row.conversationID, ...plan })
  }
  const byId = new Map(conversations.map(row => [row.id, row]))
  for (const row of messages) {
    const plan = planMessage(row, friends, byId, currentUserId)
    if (typeof plan === 'string') skipped.push({ messageId: row.id, reason: plan })
    else if (plan) repairs.push({ messageId: row.id, ...plan })
  }
  return { repairs, skipped, conversationRepairs, conversationSkipped }
}
