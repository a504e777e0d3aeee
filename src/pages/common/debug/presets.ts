/*
 * Gives ready SQL for the tables of one user, keyed by the label that describes each statement. It
 * only builds strings and runs nothing. Table names come from tablesOf, and the two statements
 * about conversations without a friendship share one FROM and WHERE part.
 */
import { SYSTEM_ACCOUNT } from '@/messages/preview'
import { tablesOf } from '@/messaging/store/user-tables'

/**
 * Doubles single quotes, so a quote inside the value can't end the SQL literal: O'Neil becomes
 * 'O''Neil'.
 */
const textOf = (value: string) => `'${value.replaceAll("'", "''")}'`

/** Statements that developers often need, by what they show. */
export function presetsFor(userId: string, roleId: string): Record<string, string> {
  const { table } = tablesOf(userId)
  // The order has to bring its own leading space, as it is joined straight to the table name.
  const first = (rows: number, name: Parameters<typeof table>[0], order = '') =>
    `SELECT * FROM ${table(name)}${order} LIMIT ${rows}`

  // Begins at FROM, so each user puts its own column list in front. A friend row counts whichever
  // of the two roles stands in A.
  const withStrangers = `FROM ${table('conversation')} c
WHERE c.isdel = 0
  AND c.conversationID != ${textOf(`C2C${SYSTEM_ACCOUNT}`)}
  AND c.peerUserRoleId != ${textOf(roleId)}
  AND NOT EXISTS (
    SELECT 1 FROM ${table('friend')} f
    WHERE (f.userRoleIdA = c.meUserRoleId AND f.userRoleIdB = c.peerUserRoleId)
       OR (f.userRoleIdA = c.peerUserRoleId AND f.userRoleIdB = c.meUserRoleId)
  )`

  return {
    会话列表: first(20, 'conversation'),
    消息列表: first(20, 'message', ' ORDER BY time DESC'),
    群聊消息: first(50, 'groupmessage', ' ORDER BY time DESC'),
    群聊列表: first(20, 'group'),
    好友列表: first(20, 'friend'),
    群成员: first(20, 'groupmember'),
    '临时消息-最新一条': `SELECT c.* ${withStrangers}\nORDER BY c.lastTime DESC\nLIMIT 1`,
    '临时消息-未读总数': `SELECT COALESCE(SUM(c.unread), 0) AS totalUnread ${withStrangers}`,
    查看所有表: "SELECT name AS 表名, type AS 类型 FROM sqlite_master WHERE type = 'table' ORDER BY name",
    表字段信息: `PRAGMA table_info(${table('conversation')})`,
  }
}
