import { genR2RSid } from '@/base/ids'
import type { Filter } from '@/messages/filing'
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

/** The user for whom a piece of work began. It writes to this user's tables alone. */
export function signedInAccount() {
  const store = useUserStore()
  const userId = store.user.id
  return {
    userId,
    roleId: store.userRole.id,
    tables: tablesOf(userId, 'userId 不能为空'),
    database: database.forUser(userId),
    /** Waits for an answer from outside; one that comes after a change of user may be the other account's. */
    async answer<Result>(request: Promise<Result>): Promise<Result> {
      const result = await request
      if (store.user.id !== userId) throw new AccountChanged()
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

export const blockedConversations = () => new Set(useUserStore().blackList.sids)

/** What decides which one-to-one messages the account keeps. */
export async function messageFilter(account: Account): Promise<Filter> {
  const roleIds = await useUserRoleListStore()
    .loadUserRoleIds()
    .catch(() => [])
  return {
    roleIds: roleIds.length ? new Set(roleIds.map(String)) : undefined,
    blockedConversations: blockedConversations(),
    friendConversations: isTeenMode() ? await friendConversations(account) : undefined,
  }
}
