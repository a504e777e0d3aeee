import type { Account } from '../accounts/accounts'
import type { Database } from '../database'
import { flag } from '../arguments'
import { markNoticesRead, noticesReadAt } from '../notices/readings'

export interface NoticeRow {
  id: string
  userRoleId: string
  content: string
  isPopUpNotice: 0 | 1
  createdAt: number
}

/** The current one first. */
export const noticesOf = (database: Database, groupId: string) =>
  database.all<NoticeRow>('select * from groupNotices where groupId = ? order by createdAt desc, rowid desc', groupId)

const source = (noticeId: string) => `group notice ${noticeId}`

export function newNotice(database: Database, account: Account, groupId: string) {
  const [newest] = noticesOf(database, groupId)
  if (!newest) return null
  const isRead = flag(noticesReadAt(database, account, source(newest.id)) >= newest.createdAt)
  return { msgId: newest.id, content: newest.content, isRead }
}

/** Whoever has written it knows it, too. */
export const markNoticeRead = (database: Database, account: Account, noticeId: string) =>
  markNoticesRead(database, account.id, source(noticeId))

export function readNotice(database: Database, account: Account, noticeId: string) {
  if (database.one('select 1 from groupNotices where id = ?', noticeId)) {
    markNoticeRead(database, account, noticeId)
  }
}
