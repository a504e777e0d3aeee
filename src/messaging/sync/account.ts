import { genR2RSid } from '@/base/ids'
import { conversationIdOf, isKept, type Filter } from '@/messages/filing'
import type { ChatMessage } from '@/messages/message'
import { SYSTEM_ACCOUNT } from '@/messages/preview'
import { useUserStore } from '@/stores/user'
import { useUserRoleListStore } from '@/stores/user-role-list'
import { database } from '../store/database'
import { tablesOf } from '../store/user-tables'

/** Ends the work that was begun for one user when another has signed in. */
export class AccountChanged extends Error {
  constructor() {
    super('账号已切换')
  }
}

/** The user for whom a piece of work begins. It then writes to this user's tables alone, whoever signs in meanwhile. */
export function signedInAccount() {
  const store = useUserStore()
  const userId = store.user.id
  const check = () => {
    if (store.user.id !== userId) throw new AccountChanged()
  }
  return {
    userId,
    /** To be called where work goes on that has waited. */
    check,
    roleId: store.userRole.id,
    tables: tablesOf(userId, 'userId 不能为空'),
    database: database.forUser(userId),
    /** Waits for an answer from outside; one that comes after a change of user may be the other account's. */
    async answer<Result>(request: Promise<Result>): Promise<Result> {
      const result = await request
      check()
      return result
    },
  }
}

export type Account = ReturnType<typeof signedInAccount>

async function friendConversations({ database }: Account) {
  const { items } = await database.queryItems({ tableName: 'friend' })
  return new Set(items.map(({ userRoleIdA, userRoleIdB }) => genR2RSid([userRoleIdA, userRoleIdB])))
}

export const isTeenMode = () => useUserStore().user.adolescentStatus === 1

/** Ids that messages name as own roles, but that are none: the list of own roles, read anew, did not have them. */
const foreign = new Set<string>()

/** The account's own roles, as far as they matter to the given messages. Nothing when they can't be had. */
async function ownRoles(messages: ChatMessage[]) {
  const { loadUserRoleIds } = useUserRoleListStore()
  const named = messages
    .filter(message => message.from !== SYSTEM_ACCOUNT && conversationIdOf(message))
    .map(({ mine, meta }) => String(mine ? meta.fromUserRoleId : meta.toUserRoleId))
  try {
    let known = new Set((await loadUserRoleIds()).map(String))
    const isUnknown = (id: string) => !known.has(id) && !foreign.has(id)
    // The account may have gained a role on another device.
    if (named.some(isUnknown)) known = new Set((await loadUserRoleIds({ isNew: true })).map(String))
    for (const id of named.filter(isUnknown)) foreign.add(id)
    return known.size ? known : undefined
  } catch {
    return undefined
  }
}

/** What decides which of the given one-to-one messages the account keeps. */
export async function messageFilter(account: Account, messages: ChatMessage[]): Promise<Filter> {
  return {
    roleIds: await account.answer(ownRoles(messages)),
    blockedConversations: new Set(useUserStore().blackList.sids),
    friendConversations: isTeenMode() ? await friendConversations(account) : undefined,
  }
}

/**
 * Whether a message is left out only because its conversation is closed: with a blocked role or, in teen mode, a
 * stranger. It comes once the conversation is open again, which another device may have done already.
 */
export const isClosed = (message: ChatMessage, filter: Filter) =>
  !isKept(message, filter) &&
  isKept(message, { ...filter, blockedConversations: new Set(), friendConversations: undefined })

/** `id`: of two roles' conversation, or of another chat, which is always open. */
export const isOpen = (id: string, { blockedConversations, friendConversations }: Filter) =>
  !id.startsWith('R2R') || (!blockedConversations.has(id) && (!friendConversations || friendConversations.has(id)))
