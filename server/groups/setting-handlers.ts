import { groupRows } from '@/api/operations/groups'
import { GroupNotifiType, GroupPermissionType } from '@/base/enums'
import { flag, text, textUpTo, whole } from '../arguments'
import { dateText } from '../date-text'
import { dissolve } from './dissolve'
import { announce, groupFor } from './members'
import type { GroupRow } from './groups'
import { markNoticeRead, newNotice, noticesOf, readNotice } from './notices'
import { answer, Refusal } from '../handler'
import type { Call } from '../handler'
import { recordId } from '../ids'
import { picture } from '../media/pictures'
import { keepPace } from '../moderation/pace'
import { userRoleRow } from '../roles/user-roles'

const { ADMIN, OWNER } = GroupPermissionType

export const groupSettings = answer(groupRows, {
  updategroupdetail(args, call) {
    const { database, messaging, roleId } = call
    const group = groupFor(call, args.groupId, ADMIN)
    const groupId = group.id
    keepPace(call, call.account.id)
    const given = (value: unknown) => value !== undefined && value !== null
    const changed = {
      groupName: given(args.groupName) ? textUpTo(20, args.groupName, '群名称') : group.groupName,
      groupHead: picture(call.settings, args.groupHead) || group.groupHead,
      groupDesc: given(args.groupDesc) ? textUpTo(200, args.groupDesc, '群简介') : group.groupDesc,
      muteAllMember: given(args.muteAllMember) ? flag(args.muteAllMember) : group.muteAllMember,
    }
    if (!changed.groupName) throw new Refusal('请输入群名称')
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
    set(call, 'openStageSwitch', flag(openStageSwitch), groupFor(call, groupId, ADMIN)),
  setShowGroupLevel: ({ groupId, showLevel }, call) =>
    set(call, 'showLevel', flag(showLevel), groupFor(call, groupId, OWNER)),
  setShowGroupRank: ({ groupId, showRank }, call) =>
    set(call, 'showRank', flag(showRank), groupFor(call, groupId, OWNER)),
  setGroupChatTalkLevelLimit: ({ groupId, talkLevel }, call) =>
    set(call, 'talkLevel', whole(talkLevel, 0, 0, 40), groupFor(call, groupId, OWNER)),

  securedestroyGroup({ groupId }, call) {
    dissolve(call, groupFor(call, groupId, OWNER).id, call.roleId)
  },

  /** Who has found it here needs no dialog about it. */
  findGroupNoticeList({ groupId }, call) {
    const { database, account } = call
    const notices = noticesOf(database, groupFor(call, groupId).id)
    if (notices[0]) markNoticeRead(database, account, notices[0].id)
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

type Setting = 'openStageSwitch' | 'showLevel' | 'showRank' | 'talkLevel'

function set(call: Call, column: Setting, value: number, { id }: GroupRow) {
  const { database, messaging, account } = call
  keepPace(call, account.id)
  database.run(`update roleGroups set ${column} = ? where id = ?`, value, id)
  messaging.changeGroup(id, {}) // every open page reads the group anew
}

interface NoticeArguments {
  notification?: unknown
  notificationId?: unknown
  isPopUpNotice?: unknown
}

/** With an id the notice takes the place of that one. */
function publishNotice(args: NoticeArguments, call: Call, groupId: string) {
  const content = textUpTo(600, args.notification, '群公告')
  if (!content) throw new Refusal('请填写群公告')
  const id = recordId()
  call.database.transaction(() => {
    call.database.run('delete from groupNotices where id = ? and groupId = ?', text(args.notificationId), groupId)
    call.database.insert('groupNotices', {
      id,
      groupId,
      userRoleId: call.roleId,
      content,
      isPopUpNotice: flag(args.isPopUpNotice),
      createdAt: Date.now(),
    })
    markNoticeRead(call.database, call.account, id)
  })
  announce(call, { groupId, type: GroupNotifiType.notice, from: call.roleId }, content)
}
