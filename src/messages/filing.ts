import { CustomMessageType as Kind } from '@/base/enums'
import { genR2RSid } from '@/base/ids'
import { stays } from './kinds'
import type { ChatMessage } from './message'
import { SYSTEM_ACCOUNT } from './preview'

export const systemConversationId = (userId: string) => `S2U-${userId}`

/** The conversation that a one-to-one message belongs to, by its two roles; empty for messages that belong to none. */
export function conversationIdOf({ from, to, meta }: ChatMessage): string {
  if (from === SYSTEM_ACCOUNT) return systemConversationId(to)
  if (!meta.fromUserRoleId || !meta.toUserRoleId) return ''
  return genR2RSid([meta.fromUserRoleId, meta.toUserRoleId])
}

/** What decides which one-to-one messages the signed-in user keeps. */
export interface Filter {
  /** The account's own roles; unknown when they could not be loaded. */
  roleIds?: Set<string>
  blockedConversations: Set<string>
  /** In teen mode, the conversations with friends: others are closed. */
  friendConversations?: Set<string>
}

export function isKept(message: ChatMessage, { roleIds, blockedConversations, friendConversations }: Filter) {
  const conversationId = conversationIdOf(message)
  if (!conversationId || !stays(message) || blockedConversations.has(conversationId)) return false
  if (message.from === SYSTEM_ACCOUNT) return true
  const { fromUserRoleId, toUserRoleId } = message.meta
  if (roleIds && !roleIds.has(String(message.mine ? fromUserRoleId : toUserRoleId))) return false
  if (!friendConversations || message.mine || message.kind === Kind.SYSTEM_SAFE_REMIND) return true
  return friendConversations.has(conversationId)
}
