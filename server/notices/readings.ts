import type { Account } from '../accounts/accounts'
import type { Database } from '../database'

/** "activities", "groups" or the id of an official account. */
export const markNoticesRead = (database: Database, userId: string, source: string) =>
  void database.run('insert or replace into noticeReadings values (?, ?, ?)', userId, source, Date.now())

/** What is newer waits for the account; what is older than the account itself does not. */
export const noticesReadAt = (database: Database, { id, createdAt }: Account, source: string) =>
  database.one<{ readAt: number }>('select readAt from noticeReadings where userId = ? and source = ?', id, source)
    ?.readAt ?? createdAt
