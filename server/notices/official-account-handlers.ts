import { messageRows } from '@/api/operations/messages'
import { pageOf, text, whole } from '../arguments'
import { answer, Refusal } from '../handler'
import { countView } from '../tasks/progress'
import { markNoticesRead } from './readings'
import { activities, officialAccounts as accountsFor, officialMessages } from './official-accounts'

const PIN = 1

export const officialAccounts = answer(messageRows, {
  getActivelist(args, call) {
    countView(call, 'viewActivities')
    return pageOf(activities(call.database, call.account).dataList, args)
  },

  queryOfficialAccountList: (_, { database, account }) => accountsFor(database, account),

  /** Opening the account is reading it. */
  queryOfficialAccountDetail(args, { database, account }) {
    const accountId = text(args.accountId, 50)
    const page = pageOf(officialMessages(database, accountId), args)
    if (page.totalNum) markNoticesRead(database, account.id, accountId)
    return { ...page, hasMore: Boolean(page.hasMore) }
  },

  setOfficialAccountPin({ accountId, status }, { database, account }) {
    const id = text(accountId, 50)
    if (!database.one('select 1 from officialAccounts where id = ?', id)) throw new Refusal('该账号不存在')
    const change =
      whole(status) === PIN
        ? 'insert or ignore into officialPins values (?, ?)'
        : 'delete from officialPins where userId = ? and accountId = ?'
    database.run(change, account.id, id)
  },
})
