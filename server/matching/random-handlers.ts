import { friendRows } from '@/api/operations/friends'
import { userRoleRows } from '@/api/operations/user-roles'
import { answer } from '../handler'
import { drawMatch, matchesLeft } from './random-matches'

export const randomMatches = answer(friendRows, {
  getOneMatchUserRole: (_, { database, messaging, account, roleId }) => ({
    id: drawMatch(database, account.id, roleId, messaging.online())?.id,
  }),
})

export const matchQuota = answer(userRoleRows, {
  queryRandomNum: (_, { database, account }) => matchesLeft(database, account.id),
})
