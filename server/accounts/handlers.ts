import { accountRows } from '@/api/operations/account'
import { accountRecord, isNew } from './account-record'
import { answer } from '../handler'
import { talkOf } from '../newbie/talks'
import { realNameInfo } from '../payment/real-name'

export const account = answer(accountRows, {
  queryGuideTalkList: () => ({ dataList: talkOf('first-run') }),

  getUserInfo: (_, call) => accountRecord(call, call.account),

  queryIsNew: (_, { account }) => (isNew(account) ? 1 : 0),

  syncUserInfoAggregate: (_, call) => ({
    userInfo: accountRecord(call, call.account),
    realNameAuthInfo: realNameInfo(call.database, call.account.id),
    isNew: isNew(call.account),
  }),
})
