import type { Activity, OfficialAccount, OfficialMessage } from '@/api/records/message'
import type { Account } from '../accounts/accounts'
import type { Database } from '../database'
import { dateText } from '../date-text'
import { noticesReadAt } from './readings'

interface AccountRow {
  id: string
  name: string
  avatar: string
  isPinned: 0 | 1
}

interface MessageRow extends Omit<OfficialMessage, 'taskName'> {
  publishedAt: number
}

const messagesOf = (database: Database, accountId: string) =>
  database.all<MessageRow>(
    'select * from officialMessages where accountId = ? order by publishedAt desc, id',
    accountId,
  )

/** The operators' accounts, pinned ones first, with what waits in them. */
export function officialAccounts(database: Database, account: Account): OfficialAccount[] {
  const rows = database.all<AccountRow>(
    `select officialAccounts.*, userId is not null as isPinned from officialAccounts
     left join officialPins on accountId = id and userId = ? order by isPinned desc, position`,
    account.id,
  )
  return rows.map(({ id, name, avatar, isPinned }) => {
    const messages = messagesOf(database, id)
    const readAt = noticesReadAt(database, account, id)
    return {
      accountId: id,
      accountName: name,
      accountAvatar: avatar,
      accountType: 1,
      latestTaskName: messages[0]?.title ?? '',
      publishTime: messages[0] ? dateText(messages[0].publishedAt) : '',
      unreadCount: messages.filter(({ publishedAt }) => publishedAt > readAt).length,
      pinStatus: isPinned ? 1 : 2,
    }
  })
}

export const officialMessages = (database: Database, accountId: string): OfficialMessage[] =>
  messagesOf(database, accountId).map(({ publishedAt: _, ...message }) => ({ ...message, taskName: message.title }))

type ActivityRow = Omit<Activity, 'startTime' | 'eventClick' | 'eventPageload'> & { startTime: number }

/** What the operators announce, newest first. */
export function activities(database: Database, account: Account): { dataList: Activity[]; unreadCount: number } {
  const rows = database.all<ActivityRow>(
    'select * from activities where startTime <= ? order by startTime desc',
    Date.now(),
  )
  const readAt = noticesReadAt(database, account, 'activities')
  return {
    dataList: rows.map(row => ({ ...row, startTime: dateText(row.startTime), eventClick: '', eventPageload: '' })),
    unreadCount: rows.filter(({ startTime }) => startTime > readAt).length,
  }
}
