/*
 * Builds rows for a group's messages in memory and returns them without storing them. Index 0 is
 * the newest row, and each later one lies a minute further back. Sender fields come from the
 * signed-in user and the current role, read once per call.
 */
import { DAY, SECOND } from '@/base/durations'
import { CustomMessageType } from '@/base/enums'
import { useUserStore } from '@/stores/user'

/** Made-up messages of the current role in a group, a minute apart, the newest so many days old. */
export function oldGroupMessages(groupid: string, count: number, days: number) {
  const { user, userRole } = useUserStore()
  // Taken once, so that the rows of one call share a base time and a key suffix.
  const now = Date.now()
  return Array.from({ length: count }, (_, index) => {
    // In whole seconds. With days = 8 and index = 2 the message is eight days and 120 seconds old.
    const time = Math.floor(now / 1000) - (DAY / SECOND) * days - 60 * index
    const sequence = 100_000 + index
    const random = Math.floor(Math.random() * 999_999_999)
    const text = `[测试消息] 这是${days}天前的第${index + 1}条消息`
    return {
      id: `GROUP${groupid}-${sequence}-${time}-${random}`,
      time,
      sequence,
      random,
      messagekey: `msg-test-${groupid}-${index}-${now}`,
      conversationID: `GROUP${groupid}`,
      groupid,
      conversationType: 'GROUP',
      msgFrom: user.id,
      msgTo: groupid,
      flow: 'out',
      status: 'success',
      timType: 'TIMTextElem',
      fromRoleType: '',
      imMsgZovType: CustomMessageType.C2CGROUP_MESSAGE,
      fromUserHeadIcon: userRole.roleHeadIcon,
      fromUserNum: userRole.userNum,
      fromUserRoleId: userRole.id,
      fromUserRoleName: userRole.roleName || '测试用户',
      fromPid: userRole.pid,
      extra: '',
      aitestr: '',
      payloadText: `${text}，用于测试自动清理`,
      payload: encodeURIComponent(JSON.stringify({ text })),
      isRevoke: 0,
      isAdminRecall: 0,
      isdel: 0,
      iserr: 0,
      isRead: 1,
    }
  })
}
