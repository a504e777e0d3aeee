import { groupRows } from '@/api/operations/groups'
import { GroupNotifiType, GroupPermissionType } from '@/base/enums'
import { flag, picture, text, textUpTo, whole } from '../arguments'
import { dateText } from '../date-text'
import { announce, groupFor } from './members'
import { newNotice, noticesOf, readNotice } from './notices'
import { answer, Refusal } from '../handler'
import type { Call } from '../handler'
import { recordId } from '../ids'
import { userRoleRow } from '../roles/user-roles'

const { ADMIN, OWNER } = GroupPermissionType

export const groupSettings = answer(groupRows, {
  updategroupdetail(args, call) {
    const { database, messaging, roleId } = call
    const group = groupFor(call, args.groupId, ADMIN)
    const groupId = group.id
    const given = (value: unknown) => value !== undefined && value !== null
    const changed = {
      groupName: given(args.groupName) ? textUpTo(20, args.groupName, '群名称') || group.groupName : group.groupName,
      groupHead: picture(args.groupHead) || group.groupHead,
      groupDesc: given(args.groupDesc) ? textUpTo(200, args.groupDesc, '群简介') : group.groupDesc,
      muteAllMember: given(args.muteAllMember) ? flag(args.muteAllMember) : group.muteAllMember,
    }
    database.run(
      'update roleGroups set groupName = ?, groupHead = ?, groupDesc = ?, muteAllMember = ? where id = ?',
      ...Object.values(changed),
      groupId,
    )
    const { groupName, groupHead: avatar, groupDesc: introduction } = changed
    if (groupName !== group.groupName || avatar !== group.groupHead || introduction !== group.groupDesc) {
      messaging.changeGroup(groupId, { groupName, avatar, introduction })
    }
    const event = { groupId, from: roleId }
    if (groupName !== group.groupName) announce(call, { ...event, type: GroupNotifiType.updategroupname })
    if (changed.muteAllMember !== group.muteAllMember) {
      const { muteAllMembers, cancelmuteAllMembers } = GroupNotifiType
      announce(call, { ...event, type: changed.muteAllMember ? muteAllMembers : cancelmuteAllMembers })
    }
    if (given(args.notification)) publishNotice(args, call, groupId)
  },

  setGroupStageSwitch: ({ groupId, openStageSwitch }, call) =>
    setting('openStageSwitch', flag(openStageSwitch), groupId, call),
  setShowGroupLevel: ({ groupId, showLevel }, call) => setting('showLevel', flag(showLevel), groupId, call),
  setShowGroupRank: ({ groupId, showRank }, call) => setting('showRank', flag(showRank), groupId, call),

  setGroupChatTalkLevelLimit({ groupId, talkLevel }, call) {
    const { id } = groupFor(call, groupId, ADMIN)
    call.database.run('update roleGroups set talkLevel = ? where id = ?', whole(talkLevel, 0, 0, 40), id)
  },

  securedestroyGroup({ groupId }, call) {
    const { database, roleId } = call
    const { id } = groupFor(call, groupId, OWNER)
    announce(call, { groupId: id, type: GroupNotifiType.dissolvegroup, from: roleId })
    database.run('update roleGroups set dissolvedAt = ? where id = ?', Date.now(), id)
  },

  findGroupNoticeList({ groupId }, call) {
    const { database } = call
    const notices = noticesOf(database, groupFor(call, groupId).id)
    return {
      dataList: notices.map(({ id, userRoleId, content, isPopUpNotice, createdAt }) => {
        const { roleHeadIcon, name, pid } = userRoleRow(database, userRoleId)!
        const userRoleInfo = { roleHeadIcon, roleName: name, pid }
        return { id, content, isPopUpNotice, createdAt: dateText(createdAt), userRoleInfo }
      }),
    }
  },
  findNewGroupNotice: ({ groupId }, call) => newNotice(call.database, call.account, groupFor(call, groupId).id),
  groupNoticeRead: ({ msgId }, { database, account }) => readNotice(database, account, text(msgId, 50)),
})

function setting(column: 'openStageSwitch' | 'showLevel' | 'showRank', value: 0 | 1, groupId: unknown, call: Call) {
  const { id } = groupFor(call, groupId, ADMIN)
  call.database.run(`update roleGroups set ${column} = ? where id = ?`, value, id)
}

interface NoticeArguments {
  notification?: unknown
  notificationId?: unknown
  isPopUpNotice?: unknown
}

/** With an id the notice takes the place of that one. */
function publishNotice(args: NoticeArguments, call: Call, groupId: string) {
  const content = textUpTo(500, args.notification, '群公告')
  if (!content) throw new Refusal('请填写群公告')
  call.database.transaction(() => {
    call.database.run('delete from groupNotices where id = ? and groupId = ?', text(args.notificationId), groupId)
    call.database.insert('groupNotices', {
      id: recordId(),
      groupId,
      userRoleId: call.roleId,
      content,
      isPopUpNotice: flag(args.isPopUpNotice),
      createdAt: Date.now(),
    })
  })
  announce(call, { groupId, type: GroupNotifiType.notice, from: call.roleId }, content)
}
