import type { GroupNotification } from '@/api/records/group'
import { GroupNotifiStatus as Status, GroupNotifiType as Type } from '@/base/enums'
import { tableOf } from '@/base/table-of'

type Notice = GroupNotification

const group = ({ groupName, groupId }: Notice) => `${groupName}(${groupId})`
const member = ({ roleNameB, pidB }: Notice) => `${roleNameB}(${pidB})`
const actor = ({ roleNameA, pidA }: Notice) => `${roleNameA}(${pidA})`

const joining: Record<number, (notice: Notice) => string> = tableOf({
  [Status.PENDING]: notice => `申请入群:${notice.groupName}`,
  [Status.DONE]: notice => `申请入群:${group(notice)}已通过`,
  [Status.REFUSED]: notice => `申请入群:${group(notice)}不通过`,
  [Status.CANCELLED]: notice => `申请入群:${group(notice)}已取消`,
  [Status.EXPIRED]: notice => `申请入群:${group(notice)}已过期`,
})

const done: Record<number, (notice: Notice) => string> = tableOf({
  [Type.delgroupmember]: notice => `${member(notice)}被移出群聊`,
  [Type.dissolvegroup]: notice => `群聊:${group(notice)}已解散`,
  [Type.quitgroup]: notice => `${member(notice)}已退出群聊`,
  [Type.mute]: notice => `${member(notice)}被禁言`,
  [Type.transferowner]: notice =>
    `【${actor(notice)}】已将群【${group(notice)}】转让给【${member(notice)}】，群主权限同步移交`,
  [Type.setgroupadmin]: notice => `${member(notice)}被设置为管理员`,
  [Type.cancelgroupadmin]: notice => `${member(notice)}被解除管理员`,
  [Type.cancelmute]: notice => `${member(notice)}被解除禁言`,
  [Type.muteAllMembers]: notice => `${notice.groupName}开启了全体禁言`,
  [Type.cancelmuteAllMembers]: notice => `${notice.groupName}解除了全体禁言`,
  [Type.updategroupname]: notice => `群名称已修改为:${notice.groupName}`,
  [Type.notice]: notice => `${notice.groupName}发布了新公告`,
  [Type.cancelmuteAll]: notice => `${notice.groupName}已解除全体禁言`,
})

/** The line that tells a group notice; empty for what is not told. */
export function getGroupWord(notice?: Notice | null) {
  if (!notice) return ''
  if (notice.notifiType === Type.addgroup) return joining[notice.notifiStatus]?.(notice) ?? ''
  return notice.notifiStatus === Status.DONE ? (done[notice.notifiType]?.(notice) ?? '') : ''
}
