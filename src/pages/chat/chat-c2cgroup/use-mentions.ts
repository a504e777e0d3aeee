import type { UserRole } from '@/api/records/role'

export type Mentioned = Pick<UserRole, 'roleName' | 'pid' | 'userId'>

export const EVERYBODY = 'aiteall'
const CALL = '@所有人'

/** How a mention stands in a text; the composer deletes it as a whole. */
export const mentionOf = ({ roleName, pid }: Mentioned) => `@${roleName}(${pid}) `

/** Who is meant by the names in the text that is being written. A name that is no longer there means nobody. */
export function createMentions() {
  const accounts = new Map<string, string>()
  let isForAll = false

  return {
    add: (role: Mentioned) => void accounts.set(mentionOf(role).trim(), role.userId),

    /** Answers what follows the "@" that the user has typed. */
    write(chosen: typeof EVERYBODY | Mentioned[]) {
      if (chosen === EVERYBODY) {
        isForAll = true
        return `${CALL} `.slice(1)
      }
      chosen.forEach(this.add)
      return chosen.map(mentionOf).join('').slice(1)
    },

    /** In the form in which messages name them. */
    accountsIn(text: string) {
      if (isForAll && text.includes(CALL)) return EVERYBODY
      const named = [...accounts].filter(([name]) => text.includes(name)).map(([, account]) => account)
      return [...new Set(named)].join(',')
    },

    clear() {
      accounts.clear()
      isForAll = false
    },
  }
}
