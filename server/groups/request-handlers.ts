import { groupRows } from '@/api/operations/groups'
import { CustomMessageType, GroupNotifiStatus, GroupNotifiType, GroupPermissionType } from '@/base/enums'
import { pageOf, text, textUpTo, whole } from '../arguments'
import { groupEvent, groupNotifications, requestToJoin, settleJoinRequest } from './events'
import { addMember, announce, groupFor } from './members'
import { checkRoom } from './places'
import { groupRow, member, selectMembers } from './groups'
import { roleFields } from '../messages/between-roles'
import { checkMayReach, mayReachGroup } from '../friends/teens'
import { userRoleRow } from '../roles/user-roles'
import { answer, Refusal } from '../handler'
import type { Call } from '../handler'
import { checkMaySpeak } from '../moderation/mutes'
import { keepPace } from '../moderation/pace'
import { count } from '../tasks/progress'

const { PENDING, DONE, REFUSED } = GroupNotifiStatus
const { ADMIN } = GroupPermissionType

/** Tells the owner and the admins of a request that came or was refused, and of a refusal whoever asked too. */
function tell({ database, messaging }: Call, groupId: string, userRoleId: string, notifiStatus: number) {
  const applicant = userRoleRow(database, userRoleId)!
  const leaders = selectMembers(database, 'groupId = ? and permissionType > 0', groupId).map(({ userId }) => userId)
  const concerned = new Set(notifiStatus === PENDING ? leaders : [...leaders, applicant.userId])
  const { groupName } = groupRow(database, groupId)
  for (const userID of concerned) {
    messaging.pushNotice({
      userID,
      text: `${applicant.name}(${applicant.pid})申请入群:${groupName}`,
      customData: {
        imMsgZovType: CustomMessageType.GROUP_NOTIFICATION,
        notifiType: GroupNotifiType.addgroup,
        notifiStatus,
        groupId,
        fromUserId: applicant.userId,
        ...roleFields('from', applicant),
      },
    })
  }
}

function join(call: Call, groupId: string, userRoleId: string) {
  addMember(call.database, groupId, userRoleId)
  announce(call, { groupId, type: GroupNotifiType.addgroup, from: userRoleId })
  count(call, userRoleId, 'joinGroup', groupId)
}

/**
 * An open request to a group in which one of the account's roles is the owner or an admin: the current role, which the
 * app names, need not be in it.
 */
function openRequest(call: Call, id: unknown) {
  call.checked(id)
  const event = groupEvent(call.database, text(id))
  const handler = groupFor(call, event?.groupId, ADMIN, []).me.userRoleId
  if (event?.notifiType !== GroupNotifiType.addgroup) throw new Refusal('该入群申请不存在')
  if (event.notifiStatus !== PENDING) throw new Refusal('该入群申请已处理')
  return { event, handler }
}

export const groupRequests = answer(groupRows, {
  /** Who brings another role into a group that one of the own roles runs needs nobody's consent. */
  joingroup({ groupId, addWording }, call) {
    const { database, account, roleId } = call
    const { id } = groupRow(database, text(groupId))
    const wording = textUpTo(50, addWording, '申请理由')
    checkMaySpeak(database, roleId)
    if (member(database, id, roleId)) throw new Refusal('该角色已在群聊中')
    checkRoom(database, id)
    keepPace(call, account.id)
    const runsIt = selectMembers(database, 'groupId = ? and userId = ? and permissionType > 0', id, account.id).length
    if (runsIt) return join(call, id, roleId)
    requestToJoin(database, id, roleId, wording)
    tell(call, id, roleId, PENDING)
  },

  groupApplyAgree({ groupLogId }, call) {
    const { event, handler } = openRequest(call, groupLogId)
    checkMayReach(call.database, handler, event.userRoleIdA)
    if (userRoleRow(call.database, event.userRoleIdA)!.isHide) throw new Refusal('该角色已注销')
    if (!mayReachGroup(call.database, event.userRoleIdA, event.groupId)) throw new Refusal('暂时无法加入该群聊')
    checkRoom(call.database, event.groupId)
    settleJoinRequest(call.database, event, { status: DONE, handler })
    if (!member(call.database, event.groupId, event.userRoleIdA)) join(call, event.groupId, event.userRoleIdA)
  },

  joinGroupRefuse({ groupLogId, rejectReason }, call) {
    const { event, handler } = openRequest(call, groupLogId)
    const reason = textUpTo(30, rejectReason, '拒绝理由')
    settleJoinRequest(call.database, event, { status: REFUSED, handler, reason })
    tell(call, event.groupId, event.userRoleIdA, REFUSED)
  },

  getmyGroupNotificList: (args, { database, account }) => pageOf(groupNotifications(database, account.id), args),

  getmyGroupApplyList: (args, { database, account }) =>
    pageOf(groupNotifications(database, account.id, whole(args.notifiStatus, PENDING)), args),
})
