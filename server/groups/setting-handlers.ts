import { groupRows } from '@/api/operations/groups'
import { GroupNotifiType, GroupPermissionType } from '@/base/enums'
import { flag, text, whole } from '../arguments'
import { dateText } from '../date-text'
import { actingMember, announce, adminRole } from './members'
import { newNotice, noticesOf, readNotice } from './notices'
import { groupRow } from './groups'
import { answer, Refusal } from '../handler'
import type { Call } from '../handler'
import { recordId } from '../ids'
import { checkedText } from '../moderation/moderation'
import { userRoleRow } from '../roles/user-roles'

const { ADMIN, OWNER } = GroupPermissionType

export const groupSettings = answer(groupRows, {
  updategroupdetail(args, call) {
    const { database, messaging, roleId } = call
    const groupId = text(args.groupId)
    const group = groupRow(database, groupId)
    actingMember(database, groupId, roleId, ADMIN)
    const given = (value: unknown) => value !== undefined && value !== null
    const changed = {
      groupName: given(args.groupName) ? checkedText(args.groupName, '群名称', 20) || group.groupName : group.groupName,
      groupHead: text(args.groupHead) || group.groupHead,
      groupDesc: given(args.groupDesc) ? checkedText(args.groupDesc, '群简介', 200) : group.groupDesc,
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
    setting('openStageSwitch', flag(openStageSwitch), text(groupId), call),
  setShowGroupLevel: ({ groupId, showLevel }, call) => setting('showLevel', flag(showLevel), text(groupId), call),
  setShowGroupRank: ({ groupId, showRank }, call) => setting('showRank', flag(showRank), text(groupId), call),

  setGroupChatTalkLevelLimit({ groupId, talkLevel }, { database, account }) {
    const id = text(groupId)
    adminRole(database, id, account.id)
    database.run('update roleGroups set talkLevel = ? where id = ?', whole(talkLevel, 0, 0, 40), id)
  },

  securedestroyGroup({ groupId }, call) {
    const { database, roleId } = call
    const id = text(groupId)
    actingMember(database, id, roleId, OWNER)
    announce(call, { groupId: id, type: GroupNotifiType.dissolvegroup, from: roleId })
    database.run('update roleGroups set dissolvedAt = ? where id = ?', Date.now(), id)
  },

  findGroupNoticeList({ groupId }, { database }) {
    const notices = noticesOf(database, text(groupId))
    return {
      dataList: notices.map(({ id, userRoleId, content, isPopUpNotice, createdAt }) => {
        const { roleHeadIcon, name, pid } = userRoleRow(database, userRoleId)!
        const userRoleInfo = { roleHeadIcon, roleName: name, pid }
        return { id, content, isPopUpNotice, createdAt: dateText(createdAt), userRoleInfo }
      }),
    }
  },
  findNewGroupNotice: ({ groupId }, { database, account }) => newNotice(database, account, text(groupId)),
  groupNoticeRead: ({ msgId }, { database, account }) => readNotice(database, account, text(msgId, 50)),
})

function setting(
  column: 'openStageSwitch' | 'showLevel' | 'showRank',
  value: 0 | 1,
  groupId: string,
  { database, roleId }: Call,
) {
  actingMember(database, groupId, roleId, ADMIN)
  database.run(`update roleGroups set ${column} = ? where id = ?`, value, groupId)
}

interface NoticeArguments {
  notification?: unknown
  notificationId?: unknown
  isPopUpNotice?: unknown
}

/** With an id the notice takes the place of that one. */
function publishNotice(args: NoticeArguments, call: Call, groupId: string) {
  const content = checkedText(args.notification, '群公告', 500)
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
