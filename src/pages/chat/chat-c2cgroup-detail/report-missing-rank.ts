import { chatApi } from '@/api'
import type { GroupMember } from '@/api/records/group'
import { session } from '@/api/session'
import { GroupPermissionType } from '@/base/enums'
import { sameId } from '@/base/ids'

const ranks: number[] = Object.values(GroupPermissionType)

/** Whether the back end tells what the role may do in its group. */
export const hasRank = (members: GroupMember[], userRoleId: string) =>
  members.some(
    ({ groupUser, permissionType }) =>
      sameId(groupUser.id, userRoleId) && ranks.includes(parseInt(String(permissionType))),
  )

/**
 * Tells the operators when it doesn't: the role's player then has the rights of an ordinary member. It is asked once
 * more before, since the role may just have come.
 */
export async function reportMissingRank(groupId: string, userRoleId: string) {
  const reply = await chatApi.getGroupMemberList({ groupId, isMe: 1, pageSize: 20 })
  const { dataList = [], pageNum, totalNum, totalPage } = reply.data ?? {}
  if (hasRank(dataList, userRoleId)) return
  const members = dataList.map(({ id, groupUser, permissionType }) => ({
    groupMemberId: id,
    groupId,
    userRoleId: groupUser.id,
    userId: groupUser.userId,
    permissionType,
  }))
  const { code, message, traceId } = reply as typeof reply & { traceId?: string }
  const error = new Error('后端未返回当前角色的有效群权限')
  await chatApi.saveErrorMsg({
    msgType: 1,
    userId: session.userId(),
    userRoleIdA: userRoleId,
    groupId,
    content: '群聊设置页查询当前角色权限异常',
    errorInfo: JSON.stringify({
      message: error.message,
      response: { code, message, traceId, pageNum, pageSize: 20, totalNum, totalPage, dataList: members },
    }),
    callStack: error.stack,
  })
}
