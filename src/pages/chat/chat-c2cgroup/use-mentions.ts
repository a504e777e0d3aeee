import type { UserRole } from '@/api/records/role'
import { session } from '@/api/session'
import { ownKey } from '@/base/storage-keys'
import { storage } from '@/host/storage'

export type Mentioned = Pick<UserRole, 'roleName' | 'pid' | 'userId'>

export const EVERYBODY = 'aiteall'
const CALL = '@所有人'

/** How a mention stands in a text; the composer deletes it as a whole. */
export const mentionOf = ({ roleName, pid }: Mentioned) => `@${roleName}(${pid}) `

/**
 * Who is meant by the names in the text that is being written, which may be another day's. A name that is no longer
 * there means nobody.
 */
export function useMentions(groupId: string) {
  const key = ownKey`chatMentions_${session.userId()}_${groupId}`
  /** Accounts by how they stand in the text. */
  let accounts = storage.record<string>(key)

  function note(named: Record<string, string>) {
    accounts = { ...accounts, ...named }
    storage.set(key, accounts)
  }
  const add = (...roles: Mentioned[]) =>
    note(Object.fromEntries(roles.map(role => [mentionOf(role).trim(), role.userId])))

  return {
    add,

    /** Answers what follows the "@" that the user has typed. */
    write(chosen: typeof EVERYBODY | Mentioned[]) {
      if (chosen === EVERYBODY) note({ [CALL]: EVERYBODY })
      else add(...chosen)
      return (chosen === EVERYBODY ? `${CALL} ` : chosen.map(mentionOf).join('')).slice(1)
    },

    /** In the form in which messages name them. */
    accountsIn(text: string) {
      const named = Object.keys(accounts).filter(name => text.includes(name))
      return named.includes(CALL) ? EVERYBODY : [...new Set(named.map(name => accounts[name]))].join(',')
    },

    clear() {
      accounts = {}
      storage.remove(key)
    },
  }
}
