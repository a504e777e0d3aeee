import { roleApplicationRows } from '@/api/operations/role-applications'
import { whole } from '../arguments'
import { answer } from '../handler'

/** New characters of each kind that an account may bring in a day. */
const DAILY_LIMIT = 3

export const roleApplications = answer(roleApplicationRows, {
  createLimitInfo: ({ type }, { database, account }) => ({
    limitCount: DAILY_LIMIT,
    hasUserLimitCount: database.one<{ count: number }>(
      'select count(*) as count from roles where createrUserId = ? and type = ? and createdAt > ?',
      account.id,
      whole(type, 1),
      Date.now() - 86_400_000,
    )!.count,
  }),
})
