import { friendRows } from '@/api/operations/friends'
import { userRoleRows } from '@/api/operations/user-roles'
import { answer } from '../handler'
import { count } from '../tasks/progress'
import { drawMatch, matchesLeft } from './random-matches'

export const randomMatches = answer(friendRows, {
  getOneMatchUserRole(_, call) {
    const { database, messaging, account, roleId } = call
    const id = drawMatch(database, account.id, roleId, messaging.online())?.id
    if (id) count(call, roleId, 'match', id)
    return { id }
  },
})

export const matchQuota = answer(userRoleRows, {
  queryRandomNum: (_, { database, account }) => matchesLeft(database, account.id),
})
