import { accountRows } from '@/api/operations/account'
import { accountRecord, isNew } from './account-record'
import { answer } from '../handler'
import { realNameInfo } from '../payment/real-name'

export const account = answer(accountRows, {
  getUserInfo: (_, call) => accountRecord(call, call.account),

  queryIsNew: (_, { account }) => (isNew(account) ? 1 : 0),

  syncUserInfoAggregate: (_, call) => ({
    userInfo: accountRecord(call, call.account),
    realNameAuthInfo: realNameInfo(call.database, call.account.id),
    isNew: isNew(call.account),
  }),
})
