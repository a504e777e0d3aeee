import type { GroupNotification } from '@/api/records/group'
import { GroupNotifiStatus as Status, GroupNotifiType as Type } from '@/base/enums'

type Notice = GroupNotification

const group = ({ groupName, groupId }: Notice) => `${groupName}(${groupId})`
const actor = ({ roleNameA, pidA }: Notice) => `${roleNameA}(${pidA})`
const target = ({ roleNameB, pidB }: Notice) => `${roleNameB}(${pidB})`

/** What was done; where this is told, also by whom. */
const done: Record<number, (notice: Notice) => string> = {
  [Type.quitgroup]: notice => `${target(notice)}已退出${group(notice)}`,
  [Type.mute]: notice => `${target(notice)}被禁言`,
  [Type.setgroupadmin]: notice => `${target(notice)}被设置为管理员`,
  [Type.cancelgroupadmin]: notice => `${target(notice)}被解除管理员`,
  [Type.cancelmute]: notice => `${target(notice)}被解除禁言`,
  [Type.muteAllMembers]: notice => `${group(notice)}开启了全体禁言`,
  [Type.cancelmuteAllMembers]: notice => `${group(notice)}已解除全体禁言`,
  [Type.cancelmuteAll]: notice => `${group(notice)}已解除全体禁言`,
  [Type.updategroupname]: notice => `群名称已修改为:${group(notice)}`,
  [Type.notice]: notice => `${group(notice)}发布了新公告`,
}
const doneByNobody: Record<number, (notice: Notice) => string> = {
  [Type.delgroupmember]: notice => `${target(notice)}被移出${group(notice)}`,
  [Type.dissolvegroup]: notice => `群聊:${group(notice)}已被解散`,
  [Type.transferowner]: notice =>
    `【${actor(notice)}】已将群【${group(notice)}】转让给【${target(notice)}】，群主权限同步移交`,
}

function requestLines(notice: Notice) {
  const isOpen = notice.notifiStatus === Status.PENDING
  const isRefused = notice.notifiStatus === Status.REFUSED
  return [
    `申请入群:${isOpen ? notice.groupName : group(notice)}`,
    isRefused ? `拒绝原因: ${notice.rejectReason}` : notice.addWording,
  ]
}

/** What a notice tells below its title. */
export function linesOf(notice: Notice) {
  const { notifiType, notifiStatus } = notice
  if (notifiType === Type.addgroup) return requestLines(notice)
  if (notifiStatus !== Status.DONE) return []
  const line = doneByNobody[notifiType]?.(notice)
  if (line) return [line]
  const told = done[notifiType]?.(notice)
  return told ? [told, `处理人:${actor(notice)}`] : []
}
