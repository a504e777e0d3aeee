import type { UserRole } from '@/api/records/role'
import { genR2RSid } from '@/base/ids'
import { database } from '@/messaging/store/database'

const tableName = 'conversation' as const
/** No message has it. */
const lastReadSequence = '12345'

/** Gives the conversation of two roles a place of reading that can't be right. Answers what it has done. */
export async function writeMessyConversation(me: Pick<UserRole, 'id'>, peer: UserRole) {
  const id = genR2RSid([me.id, peer.id])
  const row = { tableName, where: 'id = ?', args: [id] }
  if ((await database.queryItems(row)).count) {
    await database.updateItems({ ...row, updates: { lastReadSequence } })
    return '已更新现有会话的 lastReadSequence'
  }
  const now = Math.floor(Date.now() / 1000)
  const item = {
    id,
    conversationID: `C2C${id}`,
    conversationType: 'C2C',
    meUserRoleId: me.id,
    peerUserRoleId: peer.id,
    peerUserRoleName: peer.roleName,
    peerUserHeadIcon: peer.roleHeadIcon,
    peerPid: peer.pid,
    lastText: '[测试消息] 这是一条测试混乱会话的消息',
    lastTime: now,
    lastReadTime: now - 100,
    lastReadSequence,
    unread: 1,
    istop: 0,
    isdel: 0,
    isRevoke: 0,
    isMyRevoke: 0,
  }
  await database.insertItems({ tableName, items: [item] })
  return '已创建测试混乱会话'
}
